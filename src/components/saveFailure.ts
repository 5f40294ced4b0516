import { failureText } from '@/phone/network'
/** Ends a save with a sentence of the page's own. */
export class SaveFailure extends Error {}

/** For a step that fails: the page's sentence instead of the gateway's. */
export function failWith(sentence: string) {
  return (failure: unknown): never => {
    console.warn(sentence, failure)
    throw new SaveFailure(failureText(sentence))
  }
}
