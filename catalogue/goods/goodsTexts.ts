import type { TextKey } from '@/core/language/textKeys'
import type { ProductEditorTexts } from '../products/useProductEditor'

type FieldTexts = Record<'label' | 'placeholder', TextKey>
type RequiredFieldTexts = FieldTexts & { required: TextKey }

/** The two goods editors share their form, but each has its own texts. */
export interface GoodsTexts extends ProductEditorTexts {
  picture: Record<'label' | 'find' | 'nameFirst', TextKey>
  name: RequiredFieldTexts
  code: FieldTexts
  barcode: FieldTexts & { lookingUp: TextKey }
  regularPrice: RequiredFieldTexts
  salePrice: RequiredFieldTexts
  average: Record<'label' | 'required' | 'yes' | 'no', TextKey>
}

const named = (key: TextKey) => ({ label: key, placeholder: key })

export const GOODS_TEXTS: GoodsTexts = {
  picture: {
    label: 'dataGoodsCore001.detail.image',
    find: 'dataGoodsCore001.detail.autoImage',
    nameFirst: 'dataGoodsCore001.detail.nameBeforeImage',
  },
  name: { ...named('dataGoodsCore001.detail.name'), required: 'dataGoodsCore001.detail.nameRequired' },
  code: named('dataGoodsCore001.detail.code'),
  barcode: { ...named('dataGoodsCore001.detail.barcode'), lookingUp: 'dataGoodsCore001.common.identifyingBarcode' },
  regularPrice: {
    ...named('dataGoodsCore001.detail.originalPrice'),
    required: 'dataGoodsCore001.detail.originalPriceRequired',
  },
  salePrice: { ...named('dataGoodsCore001.detail.salePrice'), required: 'dataGoodsCore001.detail.salePriceRequired' },
  average: {
    label: 'dataGoodsCore001.detail.calculateAtv',
    required: 'dataGoodsCore001.detail.calculateAtvRequired',
    yes: 'dataGoodsCore001.common.yes',
    no: 'dataGoodsCore001.common.no',
  },
  menu: {
    save: 'dataGoodsCore001.menu.save',
    takeOffSale: 'dataGoodsCore001.menu.disable',
    putOnSale: 'dataGoodsCore001.menu.enable',
    remove: 'dataGoodsCore001.menu.delete',
  },
  askRemove: 'dataGoodsCore001.detail.confirmDelete',
  addAnother: {
    question: 'dataGoodsCore001.detail.continueAdding',
    yes: 'dataGoodsCore001.detail.continue',
    no: 'dataGoodsCore001.common.cancel',
  },
}

export const CATERING_TEXTS: GoodsTexts = {
  picture: {
    label: 'dataGoodsCatering.form.image',
    find: 'dataGoodsCatering.actions.autoImage',
    nameFirst: 'dataGoodsCatering.messages.nameBeforeImage',
  },
  name: {
    label: 'dataGoodsCatering.form.name',
    placeholder: 'dataGoodsCatering.form.namePlaceholder',
    required: 'dataGoodsCatering.validation.nameRequired',
  },
  code: { label: 'dataGoodsCatering.form.code', placeholder: 'dataGoodsCatering.form.codePlaceholder' },
  barcode: {
    label: 'dataGoodsCatering.form.barcode',
    placeholder: 'dataGoodsCatering.form.barcodePlaceholder',
    lookingUp: 'dataGoodsCatering.messages.identifyingBarcode',
  },
  regularPrice: {
    label: 'dataGoodsCatering.form.originalPrice',
    placeholder: 'dataGoodsCatering.form.originalPricePlaceholder',
    required: 'dataGoodsCatering.validation.originalPriceRequired',
  },
  salePrice: {
    label: 'dataGoodsCatering.form.salePrice',
    placeholder: 'dataGoodsCatering.form.salePricePlaceholder',
    required: 'dataGoodsCatering.validation.salePriceRequired',
  },
  average: {
    label: 'dataGoodsCatering.form.calculateAtv',
    required: 'dataGoodsCatering.validation.calculateAtvRequired',
    yes: 'dataGoodsCatering.common.yes',
    no: 'dataGoodsCatering.common.no',
  },
  menu: {
    save: 'dataGoodsCatering.menu.save',
    takeOffSale: 'dataGoodsCatering.menu.disable',
    putOnSale: 'dataGoodsCatering.menu.enable',
    remove: 'dataGoodsCatering.menu.delete',
  },
  askRemove: 'dataGoodsCatering.messages.confirmDelete',
  addAnother: {
    question: 'dataGoodsCatering.continueDialog.message',
    yes: 'dataGoodsCatering.continueDialog.continue',
    no: 'dataGoodsCatering.continueDialog.cancel',
  },
}
