/** The sentence for something that failed, unless the network is missing: then that is why. */
export const failureText = (sentence: string) =>
  navigator.onLine === false ? '网络未连接，请检查网络后重试' : sentence
