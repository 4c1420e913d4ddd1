// What goods, services, cards and packages have in common.

import type { Need } from '../access'
import { passes } from '../filters'
import { sentNumbersOf } from '../forms'
import { SALE, type MerchantData, type SaleTag } from '../model'
import { Refusal } from '../refusal'
import type { Parameters } from '../server'

interface Product {
  CateNO: string
  SaleTag: SaleTag
  OrderIdx?: number
}

/** Every cashier may add what the catalogue lacks, since the sale pages offer it. Changing it is a manager's work. */
export const toSaveProduct = ({ UpdateFlag }: Parameters): Need[] => [UpdateFlag === 'I' ? 'staff' : 'manager']

export const categoryName = ({ categories }: MerchantData, wanted: string) =>
  categories.find(({ CateNO }) => CateNO === wanted)?.CateDesc ?? ''

/** The products of one sale state, category by category, with the category's name. */
export function listProducts<Item extends Product>(data: MerchantData, products: Item[], Tag: unknown) {
  const places = new Map(data.categories.map(({ CateNO, OrderIdx }) => [CateNO, OrderIdx]))
  const place = (product: Item) => [places.get(product.CateNO) ?? 0, product.OrderIdx ?? 0] as const
  return products
    .filter(({ SaleTag }) => SaleTag !== SALE.deleted && passes(SaleTag, Tag))
    .map((product) => ({ ...product, CateDesc: categoryName(data, product.CateNO) }))
    .sort((a, b) => place(a)[0] - place(b)[0] || place(a)[1] - place(b)[1])
}

/** Also finds a deleted product: a deletion whose answer was lost has to succeed when it is tried again. */
export function findProductToDelete<Item extends Product>(products: Item[], isWanted: (product: Item) => boolean) {
  const product = products.find(isWanted)
  if (!product) throw new Refusal('This is not in the catalogue any more.')
  return product
}

/** The one product of the list that the test finds; a deleted one counts as gone. */
export const findProduct = <Item extends Product>(products: Item[], isWanted: (product: Item) => boolean) =>
  findProductToDelete(products, (product) => product.SaleTag !== SALE.deleted && isWanted(product))

export function refuseNegative(numbers: number[]) {
  if (numbers.some((number) => number < 0)) throw new Refusal('A number is below 0.')
}

/** The numbers of a product that were sent. None of them may be below 0. */
export function productNumbersOf(form: Parameters, fields: string[]) {
  const numbers = sentNumbersOf(form, fields)
  refuseNegative(Object.values(numbers))
  return numbers
}

export const saleTag = (Tag: unknown) => (Number(Tag) === SALE.off ? SALE.off : SALE.on)
