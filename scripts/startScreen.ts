import type { Plugin } from 'vite'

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
  return {
    name: 'start-screen',
    /** Styles that come later belong behind those of the start, which stand in the body. */
    transform: {
      filter: { id: /vite\/preload-helper/ },
      handler: (code) => code.replaceAll('document.head.appendChild', 'document.body.appendChild'),
    },
    transformIndexHtml: {
      order: 'post',
      handler(html) {
        const links = html.match(/<link rel="stylesheet".*\n/g) ?? []
        return (
          links
            .reduce((rest, link) => rest.replace(link, ''), html)
            .replace('</head>', `  <style>${styles}\n    </style>\n  </head>`)
            .replace(
              '<div id="app"></div>',
              '<div id="app"><div class="start" role="status" aria-label="加载中"></div></div>',
            )
            // In the head they would hold back the first picture. Scripts wait for them here, too.
            .replace('</body>', `${links.join('')}</body>`)
        )
      },
    },
  }
}
