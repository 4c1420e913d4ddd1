import { runnerImport, type Plugin } from 'vite'

/** The shell's notice that something could not be loaded, in every language. */
async function drawNotices() {
  const { texts } = (await runnerImport<typeof import('../shell/texts')>('./shell/texts.ts')).module
  const notices = Object.entries(texts).map(
    ([locale, { loadFailed, tryAgain, oldBrowser }]) =>
      `<p class="failure" lang="${locale}" dir="auto" data-old="${oldBrowser}">${loadFailed} <a href="">${tryAgain}</a></p>`,
  )
  return notices.join('\n')
}

/**
 * Makes the shell's document complete in itself: it shows that the app loads, and can say that it could not be loaded,
 * before and without any further request. So it holds the shell's styles, and that one notice in every language.
 */
export function launch(): Plugin {
  return {
    name: 'launch',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      async handler(html, { path, bundle = {} }) {
        if (path !== '/index.html') return
        const notices = await drawNotices()
        return html
          .replace('<!-- notices -->', () => notices)
          .replace(/<link rel="stylesheet"[^>]* href="[^"]*\/(app\/[^"]+)">/, (link, file: string) => {
            const sheet = bundle[file]
            return sheet?.type === 'asset' ? `<style>${String(sheet.source)}</style>` : link
          })
      },
    },
  }
}
