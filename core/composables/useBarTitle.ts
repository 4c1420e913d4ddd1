import { computed, onScopeDispose, shallowReactive, watch } from 'vue'
import { getShell } from '../shell/shell'

/** The titles of the page and its layers, bottom first. A closed layer returns `undefined`. */
const titles = shallowReactive<Array<() => string | undefined>>([])
const topmost = computed(() => titles.map((title) => title()).findLast(Boolean))

watch(topmost, (title) => {
  if (title) getShell()?.bar.set({ title })
})

/** Shows a title in the window's navigation bar, for as long as no layer above has one. */
export function useBarTitle(title: () => string | undefined) {
  titles.push(title)
  onScopeDispose(() => titles.splice(titles.indexOf(title), 1))
}
