/** Ends a call with a sentence that the app can show as it is. Anything else that is thrown counts as our own fault. */
export class Failure extends Error {
  constructor(
    message: string,
    readonly code = '400',
  ) {
    super(message)
  }
}

export const noRight = () => new Failure('没有权限', '403')
