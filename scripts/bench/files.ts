/*
 * Times the gateway's work on stored files, from the request until the whole body is in. For PDFs
 * it sets page 100 against page 1, with a new document for each time; for pictures it sets
 * repeated requests for one smaller version against the first. Files come in through `uploadFile`,
 * and the results are ratios of times from the same run.
 */
import { randomBytes } from 'node:crypto'
import sharp from 'sharp'
import { demoSignIns } from '../../gateway/demo/index'
import { makePdf } from '../../gateway/samplePdf'
import { md5, uploadFile } from '../../gateway/testUploads'
import type { App } from '../../tests/app'
import { median } from './median'
import type { Measurement } from './measurement'

type Gateway = App['gateway']

const ROUNDS = 7
const PAGES = 100

async function timeToFetch(address: string): Promise<number> {
  const start = performance.now()
  const response = await fetch(address)
  await response.arrayBuffer()
  // An error answer must not count as a quick one.
  if (!response.ok) throw new Error(`The gateway answered ${response.status}.`)
  return performance.now() - start
}

/** Each time is that of a document that nobody has looked at. */
async function lastPageAgainstFirst(gateway: Gateway, session: string): Promise<number> {
  const timeToShow = async (page: number) => {
    // The random text makes each document's content new, and with it the MD5 in the address, so
    // nothing kept from an earlier round can answer.
    const texts = Array.from(
      { length: PAGES },
      (_, index) => `第${index + 1}页 ${randomBytes(4).toString('hex')}`,
    )
    const content = makePdf(texts)
    await uploadFile({ address: gateway.address, session, name: 'plan.pdf', content })
    return timeToFetch(`${gateway.address}/oss/view/${md5(content)}/${page}.png`)
  }
  // This time is thrown away: it may include what the gateway does only once, at its first
  // document.
  await timeToShow(1)
  const [first, last]: number[][] = [[], []]
  for (let round = 0; round < ROUNDS; round++) {
    first.push(await timeToShow(1))
    last.push(await timeToShow(PAGES))
  }
  return median(last) / median(first)
}

async function secondResizeAgainstFirst(gateway: Gateway, session: string): Promise<number> {
  const noise = { type: 'gaussian', mean: 128, sigma: 40 } as const
  // 6000 × 4000 pixels make the 24 megapixels. Noise keeps the JPEG large, where a plain colour
  // would shrink to almost nothing.
  const picture = sharp({ create: { width: 6000, height: 4000, channels: 3, background: '#000', noise } })
  const content = await picture.jpeg({ quality: 90 }).toBuffer()
  const stored = await uploadFile({ address: gateway.address, session, name: 'photo.jpg', content })
  const address = `${stored}?x-oss-process=image/resize,m_lfit,w_750`
  // There is only one first request to an address, so this is a single time, while the later ones
  // give a median of seven. 20 ms after 1,000 ms is reported as 2.0 %.
  const first = await timeToFetch(address)
  const later: number[] = []
  for (let round = 0; round < ROUNDS; round++) later.push(await timeToFetch(address))
  return median(later) / first
}

export async function measureGatewayFiles({ gateway }: App): Promise<Measurement[]> {
  const session = await gateway.signIn(demoSignIns[0].mobile)
  const page = await lastPageAgainstFirst(gateway, session)
  const resize = await secondResizeAgainstFirst(gateway, session)
  return [
    { name: 'Page 100 of a PDF, asked for first, against page 1', value: `${page.toFixed(2)} ×` },
    {
      name: 'Second request for a 24-megapixel picture made smaller, against the first',
      value: `${(resize * 100).toFixed(1)} %`,
    },
  ]
}
