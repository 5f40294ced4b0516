import type { ErrorResult, GatewayResponse } from '@/framework/GatewayClient'
import { registries } from '@/framework/registries'
import { readFile } from '@/phone/files'
import type { HttpFailure } from '@/phone/http'

export type SizeProgress = (uploadedSize: number, totalSize: number) => void

/** The picked file, or the same kind of failure as from the gateway. */
export async function readPicked(address: string): Promise<File> {
  try {
    return await readFile(address)
  } catch (failure) {
    throw { errorMessage: (failure as Error).message }
  }
}

/**
 * The error record of a failed transport. The address matters only where the gateway's own words may stand
 * in the answer.
 */
export function errorOf(failure: unknown, url = ''): ErrorResult | string {
  const { answer, kind, message } = failure as HttpFailure
  return registries.request.parseErrorResult(url, answer, kind, message)
}

/** The other side was not reached, so it has refused nothing. */
export const hasNoAnswer = (failure: unknown) =>
  ['timeout', 'abort'].includes((failure as ErrorResult | undefined)?.errorName ?? '')

/** Reads the answer's text like that of any other gateway call. */
export async function readAnswer(url: string, answer: Promise<string>): Promise<GatewayResponse> {
  const response = await registries.request.checkResponse(
    await answer.catch((failure) => errorOf(failure, url)),
  )
  if (!response.success) throw response
  return response
}
