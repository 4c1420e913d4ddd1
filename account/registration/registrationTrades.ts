/*
 * Lists the trades a merchant can choose from and the kinds of stores in each. The value of a
 * trade is also its key in storeTypeOptionsMap, so the two have to be kept in step. The code of a
 * store type follows from its place in its list, counted from the first code of the trade.
 */
import type { TextKey, TextName } from '@/core/language/textKeys'

type StoreTypeName = TextName<'authExtra.storeType'>

interface Option<Value> {
  labelKey: TextKey
  value: Value
}

/** The trades of merchants, by the code that the whole app knows them by. */
export const sysVersionOptions: Option<string>[] = [
  { labelKey: 'authExtra.industry.beauty', value: 'mei' },
  { labelKey: 'authExtra.industry.autoBeauty', value: 'qmei' },
  { labelKey: 'authExtra.industry.food', value: 'canyin' },
  { labelKey: 'authExtra.industry.clothing', value: 'fuzhuang' },
  { labelKey: 'authExtra.industry.retail', value: 'lingshou' },
  { labelKey: 'authExtra.industry.pet', value: 'pet' },
  { labelKey: 'authExtra.industry.training', value: 'jiaopei' },
]

/** Numbered upwards from the first code. */
const storeTypes = (firstCode: number, names: StoreTypeName[]): Option<number>[] =>
  names.map((name, index) => ({ labelKey: `authExtra.storeType.${name}`, value: firstCode + index }))

/**
 * The order fixes the codes, from 1 for 'hairSalon' to 12 for 'acneCare': a name put in between
 * would shift all that follow. No code is 0, which validateStoreStep takes for nothing chosen.
 */
const beauty: StoreTypeName[] = [
  'hairSalon',
  'beautySalon',
  'nailLash',
  'skinCare',
  'wellness',
  'spa',
  'medicalBeauty',
  'comprehensiveBeauty',
  'hairCare',
  'postpartumCare',
  'earCare',
  'acneCare',
]
/**
 * Gives 'food1' to 'food29', which get the codes 200 to 228. The cast is unchecked, so each of
 * these names needs a text.
 */
const food = Array.from({ length: 29 }, (_, index) => `food${index + 1}` as StoreTypeName)
const training: StoreTypeName[] = ['yoga', 'pilates', 'dance', 'personalTraining', 'childrenFitness']

/** The kinds of stores in each trade. */
export const storeTypeOptionsMap: Partial<Record<string, Option<number>[]>> = {
  mei: storeTypes(1, beauty),
  qmei: storeTypes(100, ['autoDetailing']),
  canyin: storeTypes(200, food),
  fuzhuang: storeTypes(300, ['clothing']),
  lingshou: storeTypes(400, ['convenienceStore']),
  pet: storeTypes(500, ['petStore']),
  jiaopei: storeTypes(600, training),
}
