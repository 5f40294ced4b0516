const ESCAPES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }

const escape = (text: string) => text.replace(/[&<>"]/g, (character) => ESCAPES[character])

/** What somebody else's page needs to lead its readers to a service window. */
export interface Window {
  title: string
  /** Opens it in a browser. */
  link: string
  /** The mini-program and its page. */
  appId: string
  path: string
}

const floating =
  'position:fixed;right:24px;bottom:24px;z-index:9999;max-width:240px;padding:14px 24px;overflow:hidden;' +
  'color:#fff;font:16px/1.4 sans-serif;text-decoration:none;text-overflow:ellipsis;white-space:nowrap;' +
  'background:#3d7fe0;border-radius:28px;box-shadow:0 4px 16px rgba(0,0,0,.3)'

const bar =
  'position:fixed;right:0;bottom:0;left:0;z-index:9999;padding:16px 24px;overflow:hidden;color:#fff;' +
  'font:16px/1.4 sans-serif;text-align:center;text-decoration:none;text-overflow:ellipsis;white-space:nowrap;' +
  'background:#3d7fe0'

const anchor = ({ link, title }: Window, style: string) =>
  `<a href="${escape(link)}" target="_blank" rel="noopener" style="${style}">${escape(title)}</a>`

/** The ways into a service window from a web site, an account of the chat app and an article there. */
export const writeCode = {
  web: (window: Window) => anchor(window, floating),
  web_toolbar: (window: Window) => anchor(window, bar),
  wx: ({ link }: Window) => link,
  wx_article: ({ title, appId, path }: Window) =>
    `<a data-miniprogram-appid="${escape(appId)}" data-miniprogram-path="${escape(path)}" href="">${escape(title)}</a>`,
}
