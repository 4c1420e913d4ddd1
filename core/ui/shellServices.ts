import { translate } from '../language/language'
import { getShell, onEvent, sendEvent } from '../shell/shell'
import { THEME_COLOR } from './theme'
import { openFrame } from './windows'

/** Shows or hides the loading overlay by an event, since the overlay may be in any open page. */
export const $loading = {
  showLoading: (isShow: boolean) => sendEvent('showLoading', { isShow }),
}

export const $refreshHeader = {
  /** Reloads the page at each pull. The header stays until the reload has settled, or until `done`. */
  enabled(reload: () => unknown) {
    const onPull = async () => {
      try {
        await reload()
      } finally {
        $refreshHeader.done()
      }
    }
    getShell()?.refresh.enable(() => void onPull(), { background: THEME_COLOR })
  },
  done: () => getShell()?.refresh.done(),
}

const ADD_MENU = 'cutsom_addMenu_index'

export const $addMenu = {
  openMenu: () => sendEvent('openAddMenu', {}),
  addEventListener: () => onEvent('openAddMenu', () => $addMenu._openMenu()),
  _openMenu: () => openFrame({ name: ADD_MENU, title: translate('globalScanner013.menu'), pageParam: {} }),
  closeMenu: () => getShell()?.frames.hide(ADD_MENU, { type: 'push', subType: 'from_bottom' }),
}
