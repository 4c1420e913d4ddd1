import type { Purchase } from '../model'
import { newPaperNO } from '../numbers'
import { pictureUrl } from '../pictures/drawings'
import { keepRows } from '../purchasing/photoRows'
import { sampleNote } from '../purchasing/sampleNote'
import type { Scene } from './timeline'

/** Adds a purchase whose photo has been read, and a second draft for one supplier, so that there are two to merge. */
export function seedFurtherPurchases({ data }: Scene) {
  function addCopy(purchase: Purchase) {
    const copy: Purchase = { ...structuredClone(purchase), PaperNO: newPaperNO(data, purchase.CreateDate), AIStatus: 0 }
    data.purchases.push(copy)
    return copy
  }

  const photographed = data.purchases.filter(({ IsPhotoPurchase }) => IsPhotoPurchase)
  for (const purchase of photographed) purchase.AIImages = JSON.stringify([pictureUrl('note', 210)])
  const read = addCopy(photographed.at(-1)!)
  keepRows(read, sampleNote(data, read.ChargeDay))

  addCopy(data.purchases.find(({ Tag, Status }) => Tag === 0 && Status === 0)!).lines.splice(1)
}
