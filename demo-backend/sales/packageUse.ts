// Taking uses from a member's package.

import type { MemberPackage } from '@/cards/packageUse/memberPackage'
import type { PackageUseForm } from '@/cards/packageUse/packageUse'
import { cents, multiply } from '../amounts'
import { isSame } from '../filters'
import { numberOf, rowsOf } from '../forms'
import type { NewLine } from '../ledger/draft'
import { findMember } from '../members/members'
import { latestUseOf, usesLeft } from '../members/wallet'
import { LINE, type Grant, type MerchantData } from '../model'
import { answerObject, answerPost, Refusal } from '../server'
import { today } from '../storeTime'
import { itemOf, postedServers, sell, wholeQuantityOf, type Kind } from './posted'
import { termsOf } from './saleCatalogue'

/** Returns the numbers of a member's packages of one product, or only the one that is named. */
function packagesOf(data: MerchantData, member: unknown, product: unknown, named: unknown) {
  const { MemberID } = findMember(data, member)
  return data.memberPackages
    .filter((held) => held.MemberID === MemberID && isSame(held.CardID, product))
    .map(({ PaperNO }) => PaperNO)
    .filter((PaperNO) => !named || isSame(PaperNO, named))
}

/** Tills take `Number` as the uses that are left. */
const itemRow = (grant: Grant, day: string) => {
  const { PaperNO, GroupNO, ContentID, NumberEnabled, EndDays, EndDaysType, EndDaysEnabled } = grant
  const Number = NumberEnabled ? 0 : usesLeft(grant, day)
  return { PaperNO, GroupNO, ContentID, Number, NumberEnabled, EndDays, EndDaysType, EndDaysEnabled }
}

/**
 * Returns what the next use of a service earns. A fixed type pays the use's credit as it is; a percentage type pays
 * the service's own share of it. Tills post the credits of both the first and the later rule, so the one that
 * does not apply is 0.
 */
function ratesOfUse({ services }: MerchantData, grant: Grant) {
  const { LEWorkCommission = 0, LEWorkCommissionType = 3, GEWorkCommission = 0, GEWorkCommissionType = 3 } = grant
  const isLater = !!grant.GEEnabled && grant.Used + 1 >= (grant.GENumber ?? 0)
  const credit = isLater ? 0 : LEWorkCommission
  const isFixed = (isLater ? GEWorkCommissionType : LEWorkCommissionType) % 2 === 1
  const service = services.find(({ ProjectID }) => ProjectID === grant.ContentID)

  const ratesOf = (name: 'WorkCommission' | 'AssignWorkCommission') => {
    const share = isFixed ? 100 : (service?.[name] ?? 100)
    const byStation = [1, 2, 3].flatMap((station) => [
      [`${name}${station}`, isFixed ? credit : share],
      [`${name}Type${station}`, LEWorkCommissionType],
    ])
    return { [name]: share, ...Object.fromEntries(byStation) }
  }
  return {
    LEWorkCommission: credit,
    LEWorkCommissionType,
    GEWorkCommission: isLater ? GEWorkCommission : 0,
    GEWorkCommissionType,
    ExtWorkCommission: grant.ExtWorkCommission,
    ...ratesOf('WorkCommission'),
    ...ratesOf('AssignWorkCommission'),
    CostCommission: 0,
    CostCommissionType: 3,
  }
}

answerObject<MemberPackage>('App_V3TimesSelect', 'staff', ({ MemberID, CardID, PaperNO }, data, caller) => {
  const day = today(caller.store)
  const packages = packagesOf(data, MemberID, CardID, PaperNO)
  const usable = data.packageContents.filter((grant) => packages.includes(grant.PaperNO) && usesLeft(grant, day) > 0)
  const nameOf = (kind: Kind, { ContentID }: Grant) => itemOf(data, kind, ContentID).RelContentName
  return {
    ...termsOf(data, caller.employee),
    ...latestUseOf(data, String(MemberID)),
    $1: usable
      .filter(({ ContentType }) => ContentType === 2)
      .map((grant) => ({ ...itemRow(grant, day), ProjectDesc: nameOf('Service', grant), ...ratesOfUse(data, grant) })),
    $2: usable
      .filter(({ ContentType }) => ContentType === 1)
      .map((grant) => ({ ...itemRow(grant, day), GoodsDesc: nameOf('Goods', grant) })),
    $3: data.pets.filter((pet) => isSame(pet.MemberID, MemberID)).map(({ PetNO, PetName }) => ({ PetNO, PetName })),
  }
})

const USE_FIELDS = ['ID', 'PaperNO', 'GroupNO', 'Qty', 'Memo', 'OrderIdx'] as const
const WORK_ON_USE = [
  'ID',
  'OrderIdx',
  'WorkCommission',
  'WorkCommissionType',
  'GEWorkCommission',
  'GEWorkCommissionType',
  'ExtWorkCommission',
  'WorkStationType',
] as const

function linesOf(data: MerchantData, form: PackageUseForm) {
  const pets = rowsOf(form, ['NO', 'OrderIdx'], 'TimesServicePet')
  const credits = {
    Service: rowsOf(form, WORK_ON_USE, 'TimesServiceEmployee'),
    Goods: rowsOf(form, ['ID', 'OrderIdx'], 'TimesGoodsEmployee'),
  }
  const rows = [
    ...rowsOf(form, [...USE_FIELDS, 'Total', 'Extracharge'], 'TimesService').map((row) => ({
      ...row,
      kind: 'Service' as const,
    })),
    ...rowsOf(form, USE_FIELDS, 'TimesGoods').map((row) => ({
      ...row,
      kind: 'Goods' as const,
      Total: 0,
      Extracharge: 0,
    })),
  ]
  return rows.map(({ kind, ...row }) => {
    const { Price, ...item } = itemOf(data, kind, row.ID)
    const Number = wholeQuantityOf(row.Qty)
    const served = pets.filter((pet) => isSame(pet.OrderIdx, row.OrderIdx))
    return {
      ...item,
      Type: kind === 'Service' ? LINE.packageService : LINE.packageGoods,
      Idx: numberOf(row.OrderIdx),
      Number,
      OrigPrice: multiply(Price, Number),
      SalePrice: cents(numberOf(row.Total)),
      Extracharge: cents(numberOf(row.Extracharge)),
      CardID: String(form.CardID),
      CardPaperNO: String(row.PaperNO),
      GroupNO: String(row.GroupNO ?? ''),
      Memo: row.Memo ?? '',
      ...(served.length > 0 && { PetNO: served.map(({ NO }) => String(NO)) }),
      servers: postedServers(data, credits[kind], row.OrderIdx),
    } satisfies NewLine
  })
}

// The ledger counts what is left in the same step in which it books, so two phones can't both take the last use.
answerPost<PackageUseForm>('App_V2TimesConsume', 'MemberConsume', (form, data, caller) => {
  const packages = packagesOf(data, form.MemberID, form.CardID, form.CardPaperNO)
  const lines = linesOf(data, form).sort((a, b) => a.Idx - b.Idx)
  if (lines.some(({ CardPaperNO }) => !packages.includes(CardPaperNO))) {
    throw new Refusal('The member does not hold this package.')
  }
  return { OrderPaperNO: sell(data, caller, form, lines, { SignaturePicUrl: form.SignaturePicUrl ?? '' }).PaperNO }
})
