import { ref } from 'vue'
import { findGoods } from '@/checkout/counter/scannedGoods'
import { CATEGORY } from '@/controls/categories/categories'
import { isRefused } from '@/core/backend/http'
import { currentSession } from '@/core/backend/session'
import { translate } from '@/core/language/language'
import { isChinaMerchant } from '@/core/region/regionRules'
import { $barcode } from '@/core/scanning/barcode'
import { useScanGun } from '@/core/scanning/scanGun'
import { sendEvent } from '@/core/shell/shell'
import { reportFailure } from '@/core/ui/failures'
import { $toast } from '@/core/ui/toast'
import { plainCode, type Code } from '@/core/values/codes'
import { mergerOf, type Merge } from '@/core/values/versions'
import { defaultCategory } from '../categories/defaultCategory'
import { confirmPrice } from '../products/confirmPrice'
import { useProductEditor } from '../products/useProductEditor'
import { GOODS_SPECS, listSpecs } from '../specs/specs'
import { changeGoodsTag, deleteGoods, loadGoods, saveGoods, type GoodsForm, type GoodsRecord } from './goods'
import { blankGoods, goodsDraftOf, goodsFormOf, ownFields, type GoodsDraft } from './goodsDraft'
import { takeProduct } from './goodsLookup'
import type { GoodsTexts } from './goodsTexts'

export interface GoodsEditorParameters {
  UpdateFlag: 'I' | 'U'
  GoodsID?: Code
  /** New goods start with this barcode, and with what the product database knows about it. */
  Barcode?: string
  /** The opener wants every saved product by this event. */
  Type?: 'addAfterCallBackGoods'
  /** The barcode sale has opened the editor for an unknown code, and goes on after the first save. */
  FromQuickGoodsScan?: boolean
}

interface GoodsEditorOptions<Extra> {
  texts: GoodsTexts
  /** What the editor has on top of the common fields: in a new draft, from a record, in the post, after "Add another". */
  extra: {
    blank: () => Extra
    of: (record: GoodsRecord) => Extra
    form: (fields: Extra) => object
    next: () => Partial<Extra>
  }
  merge?: Merge<GoodsDraft & Extra>
  announce: () => unknown
}

export const NO_EXTRA = { blank: () => ({}), of: () => ({}), form: () => ({}), next: () => ({}) }

/** The default unit is a Chinese word, so merchants abroad start with the first of their own units. */
async function takeOwnUnit(draft: GoodsDraft) {
  if (isChinaMerchant(currentSession().registerCountry)) return
  const [unit] = (await listSpecs(GOODS_SPECS)).StdQuery
  if (unit) draft.Spec.SpecDesc = unit.SpecDesc
}

/** What the two goods editors have in common. */
export function useGoodsEditor<Extra extends object>(
  parameters: Partial<GoodsEditorParameters & { FromKuaicanScan: boolean }>,
  { texts, extra, merge = mergerOf(), announce }: GoodsEditorOptions<Extra>,
) {
  const { UpdateFlag = 'I', GoodsID, Barcode = '', Type, FromQuickGoodsScan, FromKuaicanScan } = parameters
  const isForTill = FromKuaicanScan || FromQuickGoodsScan
  const lookupFailed = ref(false)
  /** What new goods start with. */
  let firstBarcode = ''

  async function lookUp(draft: GoodsDraft) {
    const clearToast = $toast.loading(translate(texts.barcode.lookingUp))
    try {
      await takeProduct(draft, await $barcode.query(Barcode), texts)
    } catch (error) {
      reportFailure(error)
      lookupFailed.value = true
    } finally {
      clearToast()
    }
  }

  // A default that fails to load is left for the user to choose.
  async function blank() {
    const draft = { ...blankGoods(), Barcode, ...extra.blank() }
    await takeOwnUnit(draft).catch(reportFailure)
    if (Barcode) await lookUp(draft)
    firstBarcode = draft.Barcode
    if (!lookupFailed.value) Object.assign(draft, await defaultCategory(CATEGORY.goods).catch(reportFailure))
    return draft
  }

  function answerScan({ Barcode, GoodsNO, GoodsID, GoodsDesc }: GoodsForm) {
    const goods = { Barcode, GoodsNO, GoodsID, GoodsDesc }
    if (FromKuaicanScan) sendEvent('kuaican_add_scan_goods_success', goods)
    else if (FromQuickGoodsScan) sendEvent('quick_goods_add_scan_goods_success', goods)
  }

  const editor = useProductEditor<GoodsDraft & Extra, GoodsForm>({
    isNew: UpdateFlag === 'I',
    texts,
    blank,
    async load() {
      const record = await loadGoods(GoodsID)
      return { ...goodsDraftOf(record), ...extra.of(record) }
    },
    merge,
    check: confirmPrice,
    ask: () => ({ hearsScans: true }),
    /** Another till may have been quicker to make these goods. The one that has opened the editor then sells those. */
    async save(draft) {
      const form = { UpdateFlag, GoodsID, ...goodsFormOf(draft), ...extra.form(draft) }
      const saved = await saveGoods(form).catch(async (failure) => {
        const isUnchanged = isForTill && form.Barcode === plainCode(firstBarcode)
        if (isUnchanged && isRefused(failure) && (await findGoods(form.Barcode))?.length) return form
        throw failure
      })
      if (Type === 'addAfterCallBackGoods') sendEvent('addAfterCallBackGoods', saved)
      return saved
    },
    changeSaleTag: (Tag) => changeGoodsTag(GoodsID, Tag),
    remove: () => deleteGoods(GoodsID),
    announce,
    answer: answerScan,
    addsOne: isForTill,
    next: () => ({ ...extra.next(), ...ownFields() }) as Partial<GoodsDraft & Extra>,
  })

  // The cashier scans on before he sees that a code was unknown. What he scans here is for the till.
  if (isForTill) {
    useScanGun({
      isReady: () => true,
      read: (code) => sendEvent('scan_for_till', { code }),
      readsTextFields: true,
      dropsStrayKeys: true,
      allowsEnter: true,
    })
  }

  return { editor, lookupFailed }
}
