import { ref } from 'vue'
import { getShell } from '@/core/shell/shell'
import type { Rectangle } from '@/shell/types'

const GROUP = 'homeFrameGroup'
const looks = { background: 'transparent', animation: { type: 'push', subType: 'from_right', duration: 300 } } as const

/** The pages of the tabs, each in a frame of its own. A tab's page starts when the tab first comes to the front. */
export function useTabFrames() {
  const groups = getShell()?.groups
  const tabbarAcion = ref(0)
  let frameGroupReload: boolean[] = []

  return {
    /** The tab in front. */
    tabbarAcion,

    /** `reload` tells which tabs load afresh when they next come to the front. */
    async openFrameGroup(pages: string[], rect: Rectangle, reload: boolean[]) {
      tabbarAcion.value = 0
      frameGroupReload = [...reload]
      const frames = pages.map((url, index) => ({ name: `frame${index}`, url, ...looks }))
      await groups?.open({ name: GROUP, rect, swipe: false, preload: 0, frames, ...looks })
    },

    closeFrameGroup: () => groups?.close(GROUP),

    changeTabbar(index: number) {
      tabbarAcion.value = index
      groups?.select(GROUP, index, { reload: frameGroupReload[index] ?? false })
      frameGroupReload[index] = false
    },

    /** Puts another page into the first tab. */
    replaceHome: (url: string) => groups?.select(GROUP, 0, { reload: true, url }),
  }
}
