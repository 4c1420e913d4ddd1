/*
 * Gives a demo shop its warehouses, suppliers, batches and stock papers. Warehouses, suppliers,
 * opening stock and the open purchases are written at once, while the fortnightly orders, the
 * other papers and the emptied shelves are put on the scene's timeline. Those planned events look
 * at the batches only when they happen, so they find the stock as earlier sales and receipts have
 * left it. Warehouses must come first, since the other steps read them from `data`, and suppliers
 * must exist before a purchase can pick one.
 */
import { percent } from '../amounts'
import { approveDocument, newDocument, receivePurchase, receiveTransfer } from '../ledger/documents'
import { defaultBatch, moveStock } from '../ledger/stock'
import { STOCK_MOVE, type BatchKey, type Goods, type Purchase, type StockKind, type Warehouse } from '../model'
import { newID, newPaperNO } from '../numbers'
import { addDays, addMinutes } from '../storeTime'
import { HISTORY_DAYS, type Scene } from './timeline'

/**
 * Combos (GoodsType 100) and goods that others name as their MainGoodsID hold no stock themselves;
 * their parts or forms do. A restaurant ('canyin') keeps only what has a shelf life or is
 * consumable, so its ordinary dishes get no batches.
 */
const stocked = ({ data, trade }: Scene) => {
  const families = new Set(data.goods.map(({ MainGoodsID }) => MainGoodsID))
  return data.goods.filter(
    (goods) =>
      goods.GoodsType !== 100 &&
      !families.has(goods.GoodsID) &&
      (trade !== 'canyin' || goods.ShelfLifeDays || goods.IsConsumable),
  )
}

/** A shop sells more of each thing than a salon. */
const pace = ({ trade }: Scene) => (trade === 'lingshou' || trade === 'fuzhuang' ? 4 : 1)

/**
 * Goods with a Price of 0 are costed as if they sold for 12, so their cost is not worked out from
 * zero.
 */
const costOf = ({ Price }: Goods) => percent(Price || 12, 55)

/** A batch that was made some weeks before it came in; goods that keep for ever need none. */
function batchOf({ random }: Scene, { GoodsID, ShelfLifeDays }: Goods, day: string): BatchKey {
  // Without a shelf life there is no expiry to work out, so all such stock of one product goes to
  // its default batch.
  if (!ShelfLifeDays) return defaultBatch(GoodsID)
  // Everything else in the batch follows from this day. The number is B plus year, month and day
  // in six digits, so two deliveries made on the same day carry the same number.
  const ProduceDate = addDays(day, -random.int(10, 60))
  return {
    GoodsID,
    BatchNO: `B${ProduceDate.slice(2).replaceAll('-', '')}`,
    ProduceDate,
    ExpireDate: addDays(ProduceDate, ShelfLifeDays),
  }
}

function seedWarehouses({ data, text }: Scene) {
  for (const [index, { StoreID, StoreDesc, StoreAddress }] of data.stores.entries()) {
    const warehouse = (StockDesc: string, IsDefault: 0 | 1): Warehouse => ({
      StockNO: newID(data, 'H'),
      StockDesc,
      Address: StoreAddress,
      IsDefault,
      StoreID,
    })
    data.warehouses.push(warehouse(text(`${StoreDesc}店仓`, `${StoreDesc} stockroom`), 1))
    // Only the first store gets this second warehouse, and it follows directly after the store's
    // own. `planDocuments` relies on that order when it takes the first three warehouses apart.
    // IsDefault 0 also keeps it out of the regular purchases.
    if (!index) data.warehouses.push(warehouse(text('总仓', 'Main warehouse'), 0))
  }
}

function seedSuppliers(scene: Scene) {
  const { data, random, text } = scene
  const names = text(
    '江城百货批发,绿野供应链,晨光贸易行,滨江物资',
    'Bayside Wholesale,Green Field Supply,Pine & Co,Harbor Goods',
  )
  const people = text('刘经理,王姐,小赵,老周', 'Dana,Marcus,Lee,Joan').split(',')
  // Names and people are matched by position, so both lists need the same length. The gaps are
  // deliberate by index: the fourth supplier (index 3) has neither Mobile nor Tel, the third has
  // no Address.
  data.suppliers = names.split(',').map((SupplierDesc, index) => ({
    SupplierNO: newID(data, 'Y'),
    SupplierDesc,
    UserName: people[index]!,
    Mobile: index === 3 ? '' : text(`1360000000${index}`, `1207555019${index}`),
    Tel: index % 2 ? '' : text(`010-8000090${index}`, `1207555018${index}`),
    Address: index === 2 ? '' : text(`江城市物流园${index + 1}区`, `${index + 1} Depot Road`),
  }))
  for (const goods of stocked(scene)) {
    // A quarter of the goods get no supplier, half get one and a quarter two. The first one drawn
    // becomes the default, so goods with any terms have exactly one default supplier.
    random.some(data.suppliers, random.pick([0, 1, 1, 2])).forEach(({ SupplierNO }, index) => {
      data.supplierTerms.push({
        GoodsID: goods.GoodsID,
        SupplierNO,
        SupplierGoodsNO: random.chance(0.5) ? `A-${goods.GoodsID.slice(1)}` : '',
        PurchasePrice: costOf(goods),
        TaxRate: random.pick([0, 3, 13]),
        SettleType: random.int(0, 4),
        ShelfLife: goods.ShelfLifeDays,
        MinOrderQty: random.pick([1, 6, 12]),
        LeadDays: random.int(1, 7),
        IsDefault: index ? 0 : 1,
        IsEnabled: 1,
        Memo: '',
      })
    })
  }
}

/**
 * Adds the purchase to the books before returning it, so callers work on the stored object:
 * `planPurchases` receives it later and `openPurchases` overwrites some of its fields. Needs
 * seeded suppliers and at least two employees, as the second one is the creator.
 */
function newPurchase(scene: Scene, { StockNO }: Warehouse, goods: Goods[], at: string): Purchase {
  const { data, random } = scene
  const purchase: Purchase = {
    PaperNO: newPaperNO(data, at),
    StockNO,
    SupplierNO: random.pick(data.suppliers).SupplierNO,
    ChargeDay: at.slice(0, 10),
    Tag: 0,
    Status: 0,
    Memo: '',
    lines: goods.map((item) => {
      // The received quantity starts equal to the ordered one, so nothing is short unless a caller
      // changes it. Half of the draws are 24.
      const Qty = random.pick([12, 24, 24, 36])
      return { ...batchOf(scene, item, at.slice(0, 10)), Qty, ReceiveQty: Qty, Price: costOf(item), Memo: '' }
    }),
    CreateUser: data.employees[1]!.EmployeeID,
    CreateDate: at,
    ConfirmUser: '',
    ConfirmDate: '',
    IsPhotoPurchase: 0,
    AIStatus: 0,
    AIImages: '',
    AIResult: '',
  }
  data.purchases.push(purchase)
  return purchase
}

/** Every fortnight what has run low is ordered, and it arrives some days later. */
function planPurchases(scene: Scene, warehouse: Warehouse) {
  const { data, random, timeline, today } = scene
  const goods = stocked(scene)
  // Adds up the batches of this warehouse only. It is called inside planned events, so the sum is
  // that of the simulated day and not of the moment of planning.
  const stockOf = ({ GoodsID }: Goods) =>
    data.batches
      .filter((batch) => batch.StockNO === warehouse.StockNO && batch.GoodsID === GoodsID)
      .reduce((total, { StockQty }) => total + StockQty, 0)
  // With 120 days of history the orders fall 106, 92, 78 and so on down to 8 days ago, eight in
  // all. Stopping above 3 leaves the last days to `openPurchases`.
  for (let ago = HISTORY_DAYS - 14; ago > 3; ago -= 14) {
    const at = `${addDays(today, -ago)} 10:${random.int(10, 59)}:00`
    timeline.plan(at, () => {
      // Something is always forgotten, so warnings have something to tell.
      const low = goods.filter((item) => stockOf(item) < 3 * pace(scene) && random.chance(0.8))
      // When nothing is low, no paper is written, so there is no purchase without lines from here.
      if (!low.length) return
      const purchase = newPurchase(scene, warehouse, low, at)
      // Between 25 hours and a little under three days, so even the order of 8 days ago has
      // arrived before now.
      const arrival = addMinutes(at, random.int(1500, 4000))
      const EmployeeID = purchase.CreateUser
      // Planned from within a running event, which the timeline allows. Until then the purchase
      // stands open and its goods are not in stock.
      timeline.plan(arrival, () => receivePurchase(data, purchase, { EmployeeID, CreateDate: arrival }))
    })
  }
}

function openingStock(scene: Scene, { StockNO, IsDefault }: Warehouse) {
  const { data, random, today } = scene
  const day = addDays(today, -HISTORY_DAYS)
  // Stamped early on the first day of the history, before the shop's planned events, so that sales
  // find something to sell.
  const reason = {
    Type: STOCK_MOVE.opening,
    RelPaperNO: '',
    EmployeeID: data.employees[0]!.EmployeeID,
    CreateDate: `${day} 04:30:00`,
  }
  // In the main warehouse, from which nobody sells, some batches have been forgotten.
  const forgotten = IsDefault ? [] : [-9, 6, 21]
  for (const goods of stocked(scene)) {
    const batch = batchOf(scene, goods, day)
    // In the main warehouse the first three perishable goods take these offsets in turn: one batch
    // expired 9 days ago, one expires in 6 days and one in 21. Later goods get undefined and fall
    // through to the draw below, which skips about 60 percent of them. Default warehouses have an
    // empty list and stock everything.
    const expires = goods.ShelfLifeDays ? forgotten.shift() : undefined
    if (expires) batch.ExpireDate = addDays(today, expires)
    else if (!IsDefault && random.chance(0.6)) continue
    // That is 3 to 10 units, or 12 to 40 where `pace` is 4.
    moveStock(data, StockNO, batch, random.int(3, 10) * pace(scene), reason, costOf(goods))
  }
}

/** What sold best was used up in the store itself, so there is something to warn about. */
function emptyShelves({ data, now, text }: Scene, { StockNO, StoreID }: Warehouse) {
  const CreateDate = addMinutes(now, -1500)
  const others = data.warehouses.filter((warehouse) => warehouse.StoreID === StoreID && warehouse.StockNO !== StockNO)
  // Goods that also have a batch in another warehouse of the same store are passed over, because
  // emptying this one would not use them up.
  const isElsewhere = (goods: string) =>
    data.batches.some((batch) => batch.GoodsID === goods && others.some((other) => other.StockNO === batch.StockNO))
  // Takes the last two matching sale entries of the log, not a ranking by quantity. Both may name
  // the same goods, and then only one product is emptied.
  const sold = data.stockLog
    .filter((entry) => entry.Type === STOCK_MOVE.sale && entry.StockNO === StockNO && !isElsewhere(entry.GoodsID))
    .slice(-2)
    .map(({ GoodsID }) => GoodsID)
  // Every batch with something left is listed, and each line below takes its full StockQty, so
  // approving the paper leaves none of these goods on this shelf.
  const left = data.batches.filter(
    (batch) => batch.StockNO === StockNO && sold.includes(batch.GoodsID) && batch.StockQty > 0,
  )
  const EmployeeID = data.employees[0]!.EmployeeID
  const document = newDocument(data, {
    kind: 'out',
    StockNO,
    Memo: text('店内活动用', 'For an event'),
    lines: left.map(({ GoodsID, BatchNO, ProduceDate, ExpireDate, StockQty }) => ({
      GoodsID,
      BatchNO,
      ProduceDate,
      ExpireDate,
      Qty: StockQty,
      Memo: '',
    })),
    CreateUser: EmployeeID,
    CreateDate,
  })
  approveDocument(data, document, { EmployeeID, CreateDate })
}

/** Papers of the last weeks, in every state that they can be in. */
function planDocuments(scene: Scene) {
  const { data, random, timeline, today, text } = scene
  // In the order of `seedWarehouses`: the first store's own, the main one, then the second
  // store's. With a single store `other` is undefined.
  const [own, main, other] = data.warehouses
  const [owner, manager] = data.employees
  const CreateUser = manager!.EmployeeID
  const paper = (
    ago: number,
    kind: StockKind,
    Type: number,
    act?: (paper: ReturnType<typeof newDocument>, at: string) => void,
  ) => {
    // The remainder gives an hour from 10 to 18: 26 days ago becomes 18:20, today becomes 10:20. A
    // paper for today is dropped by the timeline if that time has not come yet.
    const at = `${addDays(today, -ago)} 1${ago % 9}:20:00`
    timeline.plan(at, () => {
      // At least 4 units must be there, so the 1 to 3 that a line takes out or transfers are
      // covered.
      const batches = data.batches.filter(({ StockNO, StockQty }) => StockNO === own!.StockNO && StockQty > 3)
      // For 'adjust' and 'check' the Qty is a count close to the books, so a batch of 10 is
      // written as 8, 9, 10 or 11. For the other kinds it is the amount that moves.
      const lines = random
        .some(batches, random.int(1, 4))
        .map(({ GoodsID, BatchNO, ProduceDate, ExpireDate, StockQty }) => ({
          GoodsID,
          BatchNO,
          ProduceDate,
          ExpireDate,
          Qty: kind === 'adjust' || kind === 'check' ? StockQty + random.pick([-2, -1, 0, 1]) : random.int(1, 3),
          Memo: '',
        }))
      const Memo = random.chance(0.4) ? text('月底核对', 'End of month') : ''
      // Transfers go to the second store, or to the main warehouse when there is only one store.
      const ToStockNO = kind === 'transfer' ? (other ?? main!).StockNO : ''
      const document = newDocument(data, {
        kind,
        Type,
        StockNO: own!.StockNO,
        ToStockNO,
        Memo,
        lines,
        CreateUser,
        CreateDate: at,
      })
      // The follow-up runs at once, within the same event; only its stamp is 25 minutes later. No
      // sale can therefore come between the lines and their approval.
      act?.(document, addMinutes(at, 25))
    })
  }
  // The first employee signs what the second has written, so creator and approver differ.
  const by = (CreateDate: string) => ({ EmployeeID: owner!.EmployeeID, CreateDate })
  const approve = (document: ReturnType<typeof newDocument>, at: string) => approveDocument(data, document, by(at))

  paper(26, 'adjust', 2, approve)
  paper(17, 'adjust', 2, (document) => (document.Tag = 1))
  paper(2, 'adjust', 2)
  paper(24, 'check', 1, approve)
  // Tag is changed only after the approval, which thus still works on the document as it was
  // created.
  paper(11, 'check', 1, (document, at) => {
    approve(document, at)
    document.Tag = 1
  })
  paper(22, 'out', 1, approve)
  paper(13, 'out', 2, approve)
  paper(9, 'out', 3, (document, at) => {
    approve(document, at)
    document.Tag = 1
  })
  paper(3, 'out', 2)
  // Received 90 minutes after approval, 115 after it was written. The two later transfers stop
  // earlier, one approved but not received and one merely written.
  paper(20, 'transfer', 1, (document, at) => {
    approve(document, at)
    receiveTransfer(data, document, by(addMinutes(at, 90)))
  })
  paper(2, 'transfer', 1, approve)
  paper(1, 'transfer', 1)
  paper(0, 'check', 1)
}

/** Purchases that are still under way, and some that came from a photograph. */
function openPurchases(scene: Scene) {
  const { data, random, today } = scene
  const [own] = data.warehouses
  const some = () => random.some(stocked(scene), random.int(2, 4))
  // Creates the purchase during planning, not on the timeline, and then lays `state` over it. An
  // empty `lines` in the state replaces the lines that were just drawn.
  const open = (ago: number, state: Partial<Purchase>) =>
    Object.assign(newPurchase(scene, own!, some(), `${addDays(today, -ago)} 09:40:00`), state)
  open(1, {})
  open(2, {})
  open(3, { Status: 1 })
  open(5, { Status: 2 })
  open(8, { Tag: 1 })
  open(1, { IsPhotoPurchase: 1, AIStatus: 1, lines: [] })
  open(4, { IsPhotoPurchase: 1, AIStatus: 2, lines: [] })
}

/**
 * Call it before the timeline runs, since most of the result is only planned here. Opening stock
 * goes into each warehouse, but only default ones are reordered for and emptied.
 */
export function planStock(scene: Scene) {
  const { data } = scene
  seedWarehouses(scene)
  seedSuppliers(scene)
  for (const warehouse of data.warehouses) {
    openingStock(scene, warehouse)
    if (!warehouse.IsDefault) continue
    planPurchases(scene, warehouse)
    scene.timeline.plan(addMinutes(scene.now, -1500), () => emptyShelves(scene, warehouse))
  }
  planDocuments(scene)
  openPurchases(scene)
}
