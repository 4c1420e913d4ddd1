/*
 * Answers the requests that search, show, add, edit and delete suppliers. One handler does all
 * three kinds of change and chooses by UpdateFlag: D deletes, U edits the stored record, and any
 * other value adds a supplier. Checks come before changes, so a refusal leaves the data as it was.
 */
import type { Supplier, SupplierForm } from '@/purchasing/suppliers/suppliers'
import { finds, findsNumber } from '../filters'
import { findSupplier } from '../ledger/purchases'
import { SALE, type SupplierTerms } from '../model'
import { newID } from '../numbers'
import { answerObject, answerPost, answerQuery, Refusal } from '../server'

// Pickers send their one keyword in all three filters, and then any match will do.
answerQuery<Supplier>('APP_SupplierStd', 'staff', ({ SupplierDesc, UserName, Mobile }, { suppliers }) => {
  const isKeyword = SupplierDesc === UserName && UserName === Mobile
  return suppliers.filter((supplier) => {
    const matches = [
      finds(SupplierDesc, supplier.SupplierDesc),
      finds(UserName, supplier.UserName),
      findsNumber(Mobile, supplier.Mobile, supplier.Tel),
    ]
    // For a contact called Marcus, the keyword Marcus finds the supplier by that one match, while
    // a list search for another supplier's name together with Marcus finds nothing.
    return isKeyword ? matches.includes(true) : !matches.includes(false)
  })
})

answerObject<Supplier>('APP_SupplierDos', 'staff', ({ SupplierNO }, data) => findSupplier(data, SupplierNO))

answerPost<SupplierForm>('APP_SupplierModify', 'staff', (form, data) => {
  const { UpdateFlag, SupplierNO } = form
  if (UpdateFlag === 'D') {
    const isOwn = (record: { SupplierNO: string }) => record.SupplierNO === SupplierNO
    // No list shows the terms of a deleted product, so nobody could remove them first.
    const isListed = (terms: SupplierTerms) =>
      data.goods.some(({ GoodsID, SaleTag }) => GoodsID === terms.GoodsID && SaleTag !== SALE.deleted)
    if (data.purchases.some(isOwn) || data.supplierTerms.filter(isOwn).some(isListed)) {
      throw new Refusal('A supplier with purchases or products cannot be deleted.')
    }
    // Only terms of deleted products can be left here. They go along with the supplier, so that no
    // terms name one that is gone.
    data.supplierTerms = data.supplierTerms.filter((terms) => !isOwn(terms))
    data.suppliers = data.suppliers.filter((supplier) => supplier.SupplierNO !== SupplierNO)
    return
  }

  // A missing field becomes an empty text, so an edit must send every field that it wants to keep.
  const text = (field: keyof Supplier) => String(form[field] ?? '').trim()
  const edited = {
    SupplierDesc: text('SupplierDesc'),
    UserName: text('UserName'),
    Mobile: text('Mobile'),
    Tel: text('Tel'),
    Address: text('Address'),
  }
  const stored = UpdateFlag === 'U' ? findSupplier(data, SupplierNO) : undefined
  if (!edited.SupplierDesc) throw new Refusal('The supplier needs a name.')
  // The record being edited is left out of the comparison, or saving it under its own name would
  // be refused. Names are compared after trimming the new one.
  if (data.suppliers.some((other) => other !== stored && other.SupplierDesc === edited.SupplierDesc)) {
    throw new Refusal('There is a supplier of this name already.')
  }
  // The edited fields do not include SupplierNO, so purchases and terms that refer to the supplier
  // stay linked.
  if (stored) Object.assign(stored, edited)
  else data.suppliers.push({ SupplierNO: newID(data, 'Y'), ...edited })
})
