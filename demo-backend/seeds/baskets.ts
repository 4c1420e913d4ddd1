/*
 * Draws at random what a customer buys on one visit and returns it as draft lines, without
 * changing `scene.data`. Service and goods lines pass through `reduce` on their way into
 * `singleSale`, and `payByCard` reprices the result of `singleSale` for a member's card. Top-ups,
 * packages and used-up contents are built directly and get no reduction. Balances and remaining
 * uses are read at the moment of the call, so two baskets drawn for one member before the first is
 * booked would both count on the same money or uses.
 */
import { percent, subtract, sum } from '../amounts'
import type { Server } from '../ledger/credits'
import type { NewLine } from '../ledger/draft'
import { usesLeft } from '../members/wallet'
import { LINE, ROLE, type Employee, type Goods, type Grant, type Service } from '../model'
import type { Scene } from './timeline'

/** A customer in a store; walk-ins have no `MemberID`. */
export interface Visit {
  StoreID: string
  MemberID: string
  /**
   * The day on which `useUp` asks how many uses a grant still has.
   */
  day: string
}

/** Who worked on a line: mostly one, sometimes two, now and then asked for by name. */
function served(scene: Scene, StoreID: string, isService: boolean): Server[] {
  const { random } = scene
  const staff = scene.staff[StoreID]!
  const hands = staff.filter(({ RoleID }) => RoleID === ROLE.technician)
  // Services go to technicians; a store without any falls back to its whole staff, so a service
  // line still finds someone. Goods can be sold by everybody.
  const able = isService && hands.length ? hands : staff
  const itemBonus = ({ ItemBonusNO }: Employee) => (isService && ItemBonusNO ? 5 : 0)
  // About one service in eight has two people on it. Goods have one person, who is never marked as
  // asked for.
  return random.some(able, isService && random.chance(0.12) ? 2 : 1).map((employee) => ({
    EmployeeID: employee.EmployeeID,
    IsAssign: isService && random.chance(0.25) ? 1 : 0,
    WorkCommissionItem: itemBonus(employee),
  }))
}

/** In a shop for pets, one of the member's animals is what the service is for. */
function petOf({ data, random }: Scene, { MemberID }: Visit) {
  // The check on `MemberID` comes first so that a walk-in matches no pet, not even one stored
  // without an owner.
  const pets = data.pets.filter((pet) => MemberID && pet.MemberID === MemberID)
  // An empty object adds nothing when spread, so lines without a pet have no `PetNO` key at all.
  return pets.length ? { PetNO: [random.pick(pets).PetNO] } : {}
}

const serviceLine = (scene: Scene, visit: Visit, { ProjectID, ProjectDesc, Price }: Service): NewLine => ({
  Type: LINE.service,
  RelContentID: ProjectID,
  RelContentName: ProjectDesc,
  SalePrice: Price,
  OrigPrice: Price,
  ...petOf(scene, visit),
  servers: served(scene, visit.StoreID, true),
})

function goodsLine(scene: Scene, { StoreID }: Visit, { GoodsID, GoodsDesc, Price }: Goods): NewLine {
  const Number = scene.random.chance(0.15) ? 2 : 1
  // `SalePrice` is the total of the line, not the price of one piece: two at 9.5 give 19.
  const SalePrice = sum(...Array(Number).fill(Price))
  return {
    Type: scene.trade === 'canyin' ? LINE.dish : LINE.goods,
    RelContentID: GoodsID,
    RelContentName: GoodsDesc,
    Number,
    SalePrice,
    OrigPrice: SalePrice,
    servers: served(scene, StoreID, false),
  }
}

/** A regular gets something off, and a note says why. */
function reduce(scene: Scene, line: NewLine): NewLine {
  const { random, text } = scene
  // With the floor of 50 and at most 20 off, a reduced line still costs at least 30.
  if (!random.chance(0.08) || line.SalePrice < 50) return line
  const off = random.pick([5, 10, 20])
  const Memo = text('老顾客优惠', 'Regular customer')
  // `OrigPrice` stays and `Extracharge` carries the difference as a negative: 198 with 10 off
  // becomes 188 with -10.
  return { ...line, SalePrice: subtract(line.SalePrice, off), Extracharge: -off, Memo }
}

export const someGoods = (scene: Scene, visit: Visit, count: number) =>
  scene.random.some(scene.goods, count).map((item) => reduce(scene, goodsLine(scene, visit, item)))

/** What is bought without a card: services and now and then something to take along; in a shop just goods. */
export function singleSale(scene: Scene, visit: Visit): NewLine[] {
  const { random, trade, services } = scene
  // A merchant without services takes this way too, whatever the trade, because there would be
  // nothing to pick below.
  if (trade === 'lingshou' || trade === 'fuzhuang' || !services.length)
    return someGoods(scene, visit, random.pick([1, 1, 2, 2, 3, 5]))
  const picked = random.some(services, random.chance(0.2) ? 2 : 1)
  return [
    ...picked.map((item) => reduce(scene, serviceLine(scene, visit, item))),
    ...someGoods(scene, visit, random.chance(0.25) ? 1 : 0),
  ]
}

export function topUp(scene: Scene, { StoreID }: Visit): NewLine[] {
  const { data, random } = scene
  const product = random.pick(data.cardProducts.filter(({ SaleTag }) => !SaleTag))
  // Squaring the draw favours the first tiers. With three tiers, a draw below about 0.58 gives the
  // first, below about 0.82 the second, and the rest the third.
  const tier = product.tiers[Math.floor(random.next() ** 2 * product.tiers.length)]!
  const { CardID, CardDesc } = product
  return [
    {
      Type: LINE.topUp,
      RelContentID: CardID,
      RelContentName: CardDesc,
      CardID,
      CardIdx: tier.CardIdx,
      SalePrice: tier.CardSalePrice,
      GiveAmount: tier.CardGiveAmount,
      Arrears: random.chance(0.06) ? tier.CardSalePrice / 2 : 0,
      servers: served(scene, StoreID, false),
    },
  ]
}

export function buyPackage(scene: Scene, { StoreID }: Visit): NewLine[] {
  const { data, random } = scene
  // A debt of 100 is possible only above a price of 200, so more than half is paid at once.
  const { CardID, CardDesc, SalePrice, OrigPrice } = random.pick(data.packageProducts.filter(({ SaleTag }) => !SaleTag))
  return [
    {
      Type: LINE.package,
      RelContentID: CardID,
      RelContentName: CardDesc,
      CardID,
      SalePrice,
      OrigPrice,
      Arrears: SalePrice > 200 && random.chance(0.08) ? 100 : 0,
      servers: served(scene, StoreID, false),
    },
  ]
}

/** Uses up to two things that the member's packages or the gifts of the cards still hold. */
export function useUp(scene: Scene, visit: Visit, from: 'packageContents' | 'cardGifts'): NewLine[] {
  const { data, random, text } = scene
  const left = new Map<string, Grant>()
  for (const grant of data[from]) {
    if (grant.MemberID !== visit.MemberID || usesLeft(grant, visit.day) < 1) continue
    // The alternatives of a group share one count of uses, so they share one key; a content
    // without a group is keyed by its own ID. Without this, one visit could use two alternatives
    // against the same count.
    const count = grant.PaperNO + (grant.GroupNO || grant.ContentID)
    // The first grant of a key is kept unless a later one wins the toss. Of three alternatives the
    // last is chosen half the time, the others a quarter each.
    if (!left.has(count) || random.chance(0.5)) left.set(count, grant)
  }
  return random.some([...left.values()], random.chance(0.3) ? 2 : 1).map((grant) => {
    const { PaperNO, GroupNO, ContentID, ContentType } = grant
    const isService = ContentType === 2
    const service = data.services.find(({ ProjectID }) => ProjectID === ContentID)
    const goods = data.goods.find(({ GoodsID }) => GoodsID === ContentID)
    // The extra 20 is all that the line costs, so `SalePrice` is usually 0 while `OrigPrice` still
    // shows the catalogue price.
    const Extracharge = isService && random.chance(0.08) ? 20 : 0
    const types =
      from === 'packageContents' ? [LINE.packageService, LINE.packageGoods] : [LINE.giftService, LINE.giftGoods]
    return {
      Type: isService ? types[0]! : types[1]!,
      RelContentID: ContentID,
      RelContentName: service?.ProjectDesc ?? goods?.GoodsDesc ?? '',
      SalePrice: Extracharge,
      OrigPrice: service?.Price ?? goods?.Price ?? 0,
      Extracharge,
      Memo: Extracharge ? text('升级精油', 'Better oil') : '',
      CardID: data.memberPackages.find((item) => item.PaperNO === PaperNO)?.CardID ?? '',
      CardPaperNO: PaperNO,
      GroupNO,
      ...(isService && petOf(scene, visit)),
      servers: served(scene, visit.StoreID, isService),
    }
  })
}

/** A single sale at the prices of the member's fullest card, which pays as much as it can. */
export function payByCard(scene: Scene, visit: Visit): NewLine[] {
  const { data } = scene
  // `filter` returns a new array, so sorting it leaves the order of `data.memberCards` alone.
  const [card] = data.memberCards
    .filter(({ MemberID }) => MemberID === visit.MemberID)
    .sort((a, b) => b.Amount - a.Amount)
  const benefits = data.cardProducts.find(({ CardID }) => CardID === card?.CardID)?.benefits ?? []
  if (!card?.Amount) return []
  // The balance runs down from line to line, so the lines must be handled in order. With 250 on
  // the card, a service of 200 at 90 takes 180; goods of 100 at 95 then cost 95, of which the card
  // covers the remaining 70.
  let balance = card.Amount
  return singleSale(scene, visit).map((line) => {
    const isService = line.Type === LINE.service
    // Benefits are kept per tier, so both the tier and the type must match: 29 for services, 19
    // for goods and dishes. Without a match the discount is 100, the full price.
    const benefit = benefits.find(({ Type, CardIdx }) => CardIdx === card.CardIdx && Type === (isService ? 29 : 19))
    const Discount = benefit?.Discount ?? 100
    const SalePrice = percent(line.SalePrice, Discount)
    const CardAmount = Math.min(balance, SalePrice)
    balance = subtract(balance, CardAmount)
    const Type = isService ? LINE.cardService : LINE.cardGoods
    return { ...line, Type, Discount, SalePrice, CardAmount, CardID: card.CardID, CardIdx: card.CardIdx }
  })
}
