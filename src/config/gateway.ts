const env = import.meta.env

export const appKey = env.VITE_APP_KEY

/** Hosts whose error answers hold the gateway's own words. */
export const apiDomains = (env.VITE_API_DOMAINS || location.host)
  .split(',')
  .map((domain) => domain.trim())
  .filter(Boolean)
