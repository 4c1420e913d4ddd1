import type { Rolldown } from 'vite'

/** Vant's controls that nearly every page shows. The others are loaded by the pages that use them. */
const COMMON_CONTROLS = [
  'badge',
  'button',
  'cell',
  'cell-group',
  'empty',
  'field',
  'icon',
  'list',
  'loading',
  'overlay',
  'popup',
  'search',
  'stepper',
  'switch',
  'toast',
]
const KIT_HELPERS = ['composables', 'locale', 'style', 'utils', 'vue-tsx-shim']

/** Our own modules that most pages use. A document in reserve loads them before the tap instead of after it. */
const COMMON_MODULES = [
  'core/values/money.ts',
  'core/composables/useLoaded.ts',
  'core/composables/useSubmit.ts',
  'controls/layout/PageGround.vue',
  'controls/layout/ActionBar.vue',
  'controls/layout/LoadFailed.vue',
  'controls/forms/FormGroup.vue',
  'controls/numbers/tessarel-price.vue',
]

const controlOf = (id: string) => /\/vant\/es\/([a-z-]+)\/(?!lang\/)/.exec(id)?.[1]

/** What a document loads before it knows its page, but for Vant, which names all controls in one place. */
function findShared(context: Rolldown.ChunkingContext, id: string, found = new Set<string>()) {
  if (found.has(id) || id.includes('/vant/es/')) return found
  found.add(id)
  for (const next of context.getModuleInfo(id)?.importedIds ?? []) findShared(context, next, found)
  return found
}

/**
 * What all pages share is loaded ahead of every page, so it has to stay small. Vue is apart, since the shell needs it
 * alone. The rest is cut by how many pages use it: with a chunk for each module a page would load a hundred files, which
 * takes longer than reading some code that it doesn't need.
 */
export function chunkGroups(root: string) {
  let shared: Set<string> | undefined

  function isShared(id: string, context: Rolldown.ChunkingContext) {
    const control = controlOf(id)
    if (control) return COMMON_CONTROLS.includes(control) || KIT_HELPERS.includes(control)
    if (!shared) {
      const reserve = `${root}core/start/reserve.ts`
      shared = findShared(context, reserve)
      for (const file of COMMON_MODULES) findShared(context, root + file, shared)
      shared.delete(reserve) // it waits for a page, which waits for the chunk
    }
    return shared.has(id)
  }

  // A chunk takes in what it imports, so the order counts: what is used more comes first.
  return [
    { name: 'vue', test: /\/node_modules\/(vue|@vue)\/|vite\/preload-helper|plugin-vue:export-helper/, priority: 5 },
    {
      name: (id: string, context: Rolldown.ChunkingContext) => (isShared(id, context) ? 'core' : null),
      debugName: 'core',
      priority: 4,
    },
    { name: 'common', minShareCount: 40, priority: 3 },
    { name: 'controls', test: /\/(core|controls|vant\/es)\//, minShareCount: 12, priority: 2 },
    { name: 'checkout', test: /\/checkout\//, minShareCount: 4, priority: 1 },
  ]
}
