/*
 * Compares what changing one text costs on a designed page of 1,000 components with the same on a
 * page of 10. Both pages open one after the other on the same phone, and `editTime` does the
 * typing and timing in the browser. A ratio near 1 means that the cost doesn't grow with the page.
 */
import type { App } from '../../tests/app'
import { bundle } from './bundle'
import type { Measurement } from './measurement'

const COMPONENTS = 1000
const FEW_COMPONENTS = 10

/** What an edit of a full page costs. Needs the build with the trial pages. */
export async function measureDesign(app: App): Promise<Measurement[]> {
  const { page, signIn } = await app.openPhone()
  await signIn()
  const script = await bundle('designInBrowser')
  const editTime = async (count: number) => {
    await page.goto(`${app.address}/#/pages/dev/design?count=${count}`)
    // The addresses differ only after the `#`, which loads no new document; the reload makes the
    // page start afresh with its count. It also drops the script, which is therefore evaluated
    // afterwards.
    await page.reload()
    // Numbers start at 0, so 文字9 is the last of 10 components.
    await page.getByText(`文字${count - 1}`, { exact: true }).waitFor()
    await page.evaluate(script)
    return page.evaluate<number>('bench.editTime()')
  }
  const ratio = (await editTime(COMPONENTS)) / (await editTime(FEW_COMPONENTS))
  await page.context().close()
  return [
    {
      name: 'Designed page: one text of 1,000 components changed, until drawn, against 10 components',
      value: `${ratio.toFixed(2)} ×`,
    },
  ]
}
