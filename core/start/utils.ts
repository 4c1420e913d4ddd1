import { alert, confirm, hasCamera, hasPhoneCall, hasPhotos, openRightPop } from '../ui/dialogs'
import { toDecimal, toFixed, toMoney, thousandFormat } from '../values/money'
import { pinyinFilter } from '../values/pinyin'
import {
  forEach,
  getFirstNode,
  groupBy,
  merge,
  orderBy,
  translateDataToTree,
  translateTreeToData,
  uuid,
} from '../values/records'
import { $toast } from '../ui/toast'
import { douyin_meituan } from '../scanning/vouchers'
import { closeApp, closeWindow, keyBack, openFrame, openTabLayout, openWin } from '../ui/windows'

/** For the focus event of a field: typing replaces what the field holds. */
function selectField({ target }: Event) {
  if (!(target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement)) return
  target.select()
  // Lifting the finger would set the caret instead.
  target.addEventListener('mouseup', (event) => event.preventDefault(), { once: true })
}

/** The toolbox of scripts and templates; scripts may as well import its members from their own modules. */
export const $utils = {
  openWin,
  openFrame,
  openTabLayout,
  closeWindow,
  keyBack,
  closeApp,
  openRightPop,
  confirm,
  alert,
  error: $toast.fail,
  hasPhotos,
  hasCamera,
  hasPhoneCall,
  selectField,
  douyin_meituan,
  merge,
  forEach,
  groupBy,
  orderBy,
  pinyinFilter,
  getFirstNode,
  translateDataToTree,
  translateTreeToData,
  uuid,
  toFixed,
  toDecimal,
  toMoney,
  thousandFormat,
}
