/*
 * Fills the example shop with deposits, pets, cars and workshop orders, all drawn from the random
 * source of the scene. Deposits, pets and cars are written at once, with dates counted from today.
 * Work orders are put on the timeline instead, where later steps change the same object from one
 * state to the next. Cars must exist before work orders are planned, since each order picks one.
 */
import { writePictures } from '@/core/values/percentEscape'
import { multiply, sum } from '../amounts'
import { LINE, WORK_ORDER, type CarEnergy, type Vehicle, type WorkOrder } from '../model'
import { newID, newPaperNO } from '../numbers'
import { pictureUrl } from '../pictures/drawings'
import { addDays, addMinutes } from '../storeTime'
import { sell } from './orders'
import { openHours, momentIn, type Scene } from './timeline'

export function seedDeposits({ data, random, today, text }: Scene) {
  // Both texts use the plain comma, so either language splits into three items.
  const byHand = text('储物柜物品,雨伞,外套', 'Locker items,Umbrella,Coat').split(',')
  // Items entered by hand get an ID of their own, while those from the catalogue keep their
  // GoodsID. The list must be complete before the loop below draws from it.
  data.depositItems = [
    ...byHand.map((GoodsDesc) => ({
      GoodsID: newID(data, 'D'),
      GoodsDesc,
      SpecType: text('件', 'pc'),
      Day: 30,
      Type: 0 as const,
      GoodsPic: '',
    })),
    ...data.goods
      .filter(({ GoodsType, Price }) => Price > 20 && GoodsType !== 100)
      .slice(-5)
      .map(({ GoodsID, GoodsDesc, SpecType, Url0 }) => ({
        GoodsID,
        GoodsDesc,
        SpecType,
        Day: 60,
        Type: 2 as const,
        GoodsPic: Url0,
      })),
  ]
  for (const { MemberID, StoreID } of random.some(data.members, 14)) {
    for (const { GoodsID, Day } of random.some(data.depositItems, random.int(1, 2))) {
      // Goods came in up to 90 days ago but are kept for 30 or 60, so some deposits are past their
      // ExpireDate: 50 days ago with 30 to keep means 20 days over.
      const brought = addDays(today, -random.int(1, 90))
      const CreateDate = `${brought} 15:10:00`
      const EmployeeID = random.pick(data.employees).EmployeeID
      const TotalQtys = random.int(1, 6)
      const collected = random.int(0, TotalQtys)
      // Qtys is what is still there and has to equal the sum of the movements: 5 brought and 2
      // collected give +5 and -2, and leave 3. When nothing was collected there is no second
      // movement.
      const Qtys = TotalQtys - collected
      const ExpireDate = addDays(brought, Day)
      data.deposits.push({
        PaperNO: newPaperNO(data, CreateDate),
        StoreID,
        MemberID,
        GoodsID,
        TotalQtys,
        Qtys,
        CreateDate,
        ExpireDate,
        movements: [
          { Qty: TotalQtys, EmployeeID, CreateDate, Memo: '' },
          ...(collected ? [{ Qty: -collected, EmployeeID, CreateDate: addMinutes(CreateDate, 600), Memo: '' }] : []),
        ],
      })
    }
  }
}

/**
 * Dogs and cats are listed twice, so each is drawn twice as often as a rabbit.
 */
const SPECIES = ['犬', '犬', '猫', '猫', '兔', '鼠', '鸟']
const PET_NAMES = '豆豆,奶茶,旺财,布丁,年糕,可乐,芝麻,团子,大橘,球球,Lucky,雪糕'.split(',')

/** Everybody has a pet, some two; a few are due for their next dose, or late for it. */
export function seedPets({ data, random, today }: Scene) {
  // An empty string means that no date is set. A date can lie up to 12 days back, which makes the
  // dose overdue.
  const due = (share: number) => (random.chance(share) ? addDays(today, random.int(-12, 200)) : '')
  const past = () => addDays(today, -random.int(20, 330))
  for (const { MemberID } of data.members) {
    // The number is drawn once, when the loop starts: one pet in two cases out of three, otherwise
    // two.
    for (let pet = random.pick([1, 1, 2]); pet > 0; pet--) {
      data.pets.push({
        PetNO: newID(data, 'Q'),
        MemberID,
        PetName: random.pick(PET_NAMES),
        PetSex: random.int(1, 3),
        Sterilize: random.int(1, 3),
        SpecieTypeDesc: random.pick(SPECIES),
        BirthDate: addDays(today, -random.int(100, 4000)),
        IDCard: '',
        Color: random.pick(['白', '黑', '橘', '灰', '三花']),
        Weight: random.int(10, 300) / 10,
        Height: random.int(15, 70),
        Pic: random.chance(0.5) ? pictureUrl('bone', random.int(0, 35) * 10) : '',
        Memo: random.chance(0.2) ? '怕吹风机' : '',
        Vaccine: random.int(1, 8),
        PrevVaccineDate: past(),
        NextVaccineDate: due(0.6),
        NextRabiesVaccineDate: due(0.5),
        ExpellingInsects: random.int(1, 3),
        PrevExpellingInsectsDate: past(),
        NextInsideExpellingInsectsDate: due(0.5),
        NextOutExpellingInsectsDate: due(0.5),
      })
    }
  }
}

/**
 * The energy of a car is read from the start of its name: a model beginning with 纯电 gets CarEnergy
 * 3, so a renamed entry has to keep that prefix.
 */
const MODELS = ['轿车 1.5T', 'SUV 2.0T', '掀背车', '七座商务', '纯电轿车']

function seedVehicles({ data, random, today }: Scene) {
  // Up to 20 days back, so a few insurances have already run out. Each of the three dates is drawn
  // separately.
  const insured = () => addDays(today, random.int(-20, 340))
  for (const { MemberID, plates } of data.members) {
    // One car for each plate; a member without plates gets none.
    for (const PlateNum of plates) {
      const CarModel = random.pick(MODELS)
      // Fields are evaluated in order, so newID has run before the VIN reads lastNumber. Five
      // characters and twelve padded digits make the usual 17.
      data.vehicles.push({
        CarID: newID(data, 'A'),
        MemberID,
        PlateNum,
        CarOperation: random.chance(0.1) ? 2 : 1,
        CarEnergy: CarModel.startsWith('纯电') ? 3 : random.pick<CarEnergy>([1, 1, 2, 4, 5]),
        VIN: `LDEM0${String(data.lastNumber).padStart(12, '0')}`,
        CarModel,
        CarSeries: random.pick(['标准型', '舒适型', '豪华型']),
        BuildDate: String(random.int(2012, 2024)),
        EngineModel: '',
        KW: String(random.int(80, 180)),
        Displacement: random.pick(['1.5', '2.0', '']),
        Other: '',
        EngineNO: '',
        CarColor: random.pick(['白', '黑', '银', '蓝']),
        TrimColor: '',
        KM: random.int(20, 1600) * 100,
        SignDate: addDays(today, -random.int(300, 4000)),
        CompulsoryDate: insured(),
        AutoInsureDate: insured(),
        CommercialInsureDate: insured(),
        Memo: '',
        LicensePic: writePictures([]),
        CarPics: writePictures(random.chance(0.3) ? [pictureUrl('tyre', random.int(0, 35) * 10)] : []),
      })
    }
  }
}

/** A car comes in, is worked on, paid for and handed over, each some hours after the other. */
function planWorkOrder(scene: Scene, car: Vehicle, at: string, isQuick: boolean) {
  const { data, random, timeline } = scene
  const [store] = data.stores
  // A function, so that each line draws its own employee from the staff of the store.
  const handler = () => [{ EmployeeID: random.pick(scene.staff[store!.StoreID]!).EmployeeID, Commission: 0 }]
  // Built while planning, but it joins the data only when its moment comes. The steps below all
  // hold this one object, so a change of Tag shows in the list.
  const workOrder: WorkOrder = {
    PaperNO: newPaperNO(data, at),
    StoreID: store!.StoreID,
    CarID: car.CarID,
    Tag: WORK_ORDER.inProgress,
    KM: car.KM,
    CompulsoryDate: car.CompulsoryDate,
    AutoInsureDate: car.AutoInsureDate,
    CommercialInsureDate: car.CommercialInsureDate,
    CarEnergy: car.CarEnergy,
    CarOQ: random.int(1, 10) * 10,
    CarEQ: random.int(1, 10) * 10,
    CarPics: writePictures([pictureUrl('tyre', random.int(0, 35) * 10)]),
    Memo: random.chance(0.3) ? '右后轮有异响' : '',
    lines: [
      ...random.some(scene.services, random.int(1, 2)).map(({ ProjectID, ProjectDesc, Price }) => ({
        Type: 2 as const,
        RelContentID: ProjectID,
        RelContentDesc: ProjectDesc,
        Price,
        Qty: 1,
        handlers: handler(),
      })),
      ...random.some(scene.goods, random.int(0, 2)).map(({ GoodsID, GoodsDesc, Price }) => ({
        Type: 1 as const,
        RelContentID: GoodsID,
        RelContentDesc: GoodsDesc,
        Price,
        Qty: random.int(1, 2),
        handlers: handler(),
      })),
    ],
    EmployeeID: random.pick(data.employees).EmployeeID,
    CreateDate: at,
    OrderPaperNO: '',
  }
  // Quick orders take an hour for each step; the others take a random number of hours within the
  // given range.
  const hours = (from: number, to: number) => (isQuick ? 60 : random.int(from, to) * 60)
  const finished = addMinutes(at, hours(2, 6))
  const settled = addMinutes(finished, hours(1, 20))
  const handedOver = addMinutes(settled, hours(1, 30))
  timeline.plan(at, () => data.workOrders.push(workOrder))
  timeline.plan(finished, () => (workOrder.Tag = WORK_ORDER.finished))
  // The sale is made inside the step, so it enters the ledger in its turn on the timeline and not
  // during planning.
  timeline.plan(settled, () => {
    // Work orders number services and goods in their own way, so the types are translated. Price
    // is for one piece and SalePrice for the line: 2 pieces at 25 become 50.
    const lines = workOrder.lines.map(({ Type, RelContentID, RelContentDesc, Price, Qty, handlers }) => ({
      Type: Type === 2 ? LINE.service : LINE.goods,
      RelContentID,
      RelContentName: RelContentDesc,
      Number: Qty,
      SalePrice: multiply(Price, Qty),
      servers: handlers.map(({ EmployeeID }) => ({ EmployeeID })),
    }))
    // XianJin covers the sum of all lines, so nothing is left owing.
    const XianJin = sum(...lines.map(({ SalePrice }) => SalePrice))
    const order = sell(scene, store!, settled, lines, { MemberID: car.MemberID, payments: { XianJin } })
    workOrder.Tag = WORK_ORDER.settled
    // Stays empty if sell returns no order.
    workOrder.OrderPaperNO = order?.PaperNO ?? ''
  })
  timeline.plan(handedOver, () => (workOrder.Tag = WORK_ORDER.handedOver))
}

export function planWorkshop(scene: Scene) {
  const { data, random, today, now } = scene
  seedVehicles(scene)
  const [store] = data.stores
  // One order every third day from 75 days ago until today, 26 in all.
  for (let ago = 75; ago >= 0; ago -= 3) {
    const at = momentIn(openHours(store!, addDays(today, -ago), scene), scene)
    planWorkOrder(scene, random.pick(data.vehicles), at, false)
  }
  // With one hour for each step, the order from 30 minutes ago is still in progress by now, those
  // from 90 and 95 are finished, and those from 150 and 160 are settled. Handing over takes 180
  // minutes, which none of them has reached.
  for (const minutes of [30, 90, 95, 150, 160]) {
    planWorkOrder(scene, random.pick(data.vehicles), addMinutes(now, -minutes), true)
  }
}
