import type { Plugin } from 'vite'
import { replace } from './replace.ts'

const styles = `
      .start {
        position: fixed;
        inset: 0;
        box-sizing: border-box;
        width: 32px;
        height: 32px;
        margin: auto;
        border: 3px solid #7cb0fa;
        border-right-color: transparent;
        border-radius: 50%;
        animation: start 0.8s linear infinite;
      }
      @keyframes start {
        to {
          transform: rotate(1turn);
        }
      }`

/** What a person sees until a program has started and puts its own screen in this place. */
export function startScreen(): Plugin {
  let isBuild = false

  return {
    name: 'start-screen',
    configResolved({ command }) {
      isBuild = command === 'build'
    },
    transformIndexHtml: {
      order: 'post',
      handler(html) {
        const links = html.match(/<link rel="stylesheet".*\n/g) ?? []
        if (isBuild && links.length === 0) throw new Error('the start screen found no styles to move')
        const page = links.reduce((rest, link) => replace(rest, link, ''), html)
        const start = '<div id="app"><div class="start" role="status" aria-label="加载中"></div></div>'
        return [
          ['</head>', `  <style>${styles}\n    </style>\n  </head>`],
          ['<div id="app"></div>', start],
          // In the head they would hold back the first picture. Scripts wait for them here, too.
          ['</body>', `${links.join('')}</body>`],
        ].reduce((text, [known, replacement]) => replace(text, known, replacement), page)
      },
    },
  }
}
