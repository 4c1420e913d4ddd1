/** The kit's controls that nearly every page shows. The others are loaded by the pages that use them. */
const COMMON_CONTROLS = [
  'badge',
  'button',
  'cell',
  'cell-group',
  'empty',
  'field',
  'icon',
  'image',
  'list',
  'loading',
  'overlay',
  'popup',
  'search',
  'tag',
  'toast',
]

/** Parts of the core that pages load when they need them. */
const LOADED_LATER = /\/core\/(storeTimeZoneRules|timeZoneTable|overseasMarketingCatalog)\.ts$/

const controlOf = (id: string) => /\/vant\/es\/([a-z-]+)\/(?!lang\/)/.exec(id)?.[1]

const HELPERS = ['composables', 'locale', 'style', 'utils', 'vue-tsx-shim']

/**
 * One chunk holds what all pages share: it is loaded ahead of every page, so it has to stay small. Each rarer control
 * is a chunk of its own, because pages combine them in all ways.
 */
export const chunkGroups = [
  // The shell needs this much of it.
  { name: 'vue', test: /\/node_modules\/(vue|@vue)\/|vite\/preload-helper/, priority: 1 },
  {
    name: 'core',
    minShareCount: 2,
    test: (id: string) => {
      const control = controlOf(id)
      if (control) return COMMON_CONTROLS.includes(control) || HELPERS.includes(control)
      return !LOADED_LATER.test(id) && /\/node_modules\/(vant|@vant|dayjs|decimal\.js)\/|\/core\//.test(id)
    },
  },
  { name: (id: string) => controlOf(id) ?? null, debugName: 'controls' },
]
