import { alert, confirm, hasCamera, hasPhoneCall, hasPhotos, openRightPop } from '../ui/dialogs'
import { decimalText, floorToCents, toMoney, thousandFormat } from '../values/money'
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
import { selectField } from '../ui/selectField'

/** All helpers under one name. The app's own code imports each from its module, so that a page loads only what it uses. */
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
  toFixed: floorToCents,
  toDecimal: decimalText,
  toMoney,
  thousandFormat,
}
