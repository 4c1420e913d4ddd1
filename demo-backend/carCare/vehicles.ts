/*
 * Serves the staff's vehicle list, one vehicle's details and the vehicle form, and lends lookups
 * and checks to the work orders. Vehicles sit in `data.vehicles`, while each member also carries a
 * `plates` list that has to name the same cars. `setPlates` starts from a list of plates and
 * adjusts the vehicles, while the form handler changes a vehicle and rebuilds the plates from it.
 * Both make their refusals before they write, so a refused request leaves the two lists in step.
 */
import type { VehicleForm, VehicleRecord, VehicleRow } from '@/addons/vehicles/vehicles'
import { writePictures } from '@/core/values/percentEscape'
import { findsPerson, mobileFor } from '../access'
import { sum } from '../amounts'
import { isSame, passes } from '../filters'
import { sentOf } from '../forms'
import { chargeFor } from '../ledger/workOrders'
import { findMember } from '../members/members'
import { WORK_ORDER, type CarEnergy, type Member, type MerchantData, type Vehicle } from '../model'
import { newID } from '../numbers'
import { answerObject, answerPost, answerQuery, Refusal } from '../server'

const ENERGIES: CarEnergy[] = [1, 2, 3, 4, 5]

/**
 * These keys do three jobs: they fill a new vehicle, tell `isBare` what counts as untouched, and
 * name the texts the form may set. A field added here takes part in all three.
 */
const BLANK_TEXTS = {
  VIN: '',
  CarModel: '',
  CarSeries: '',
  BuildDate: '',
  EngineModel: '',
  KW: '',
  Displacement: '',
  Other: '',
  EngineNO: '',
  CarColor: '',
  TrimColor: '',
  SignDate: '',
  CompulsoryDate: '',
  AutoInsureDate: '',
  CommercialInsureDate: '',
  Memo: '',
  LicensePic: writePictures([]),
  CarPics: writePictures([]),
}

/**
 * Returns the stored object itself, so what a caller assigns to it changes the vehicle.
 */
export function findVehicle({ vehicles }: MerchantData, CarID: unknown) {
  const vehicle = vehicles.find((other) => isSame(other.CarID, CarID))
  if (!vehicle) throw new Refusal('This vehicle is not known.')
  return vehicle
}

/** Reads what both a vehicle and a work order say about mileage and energy. */
export function readingsOf(form: { KM?: unknown; CarEnergy?: unknown }) {
  // The test is written as a negation so that NaN fails it too: "abc" is refused, while a missing
  // or blank mileage counts as 0.
  const KM = Number(form.KM ?? 0)
  if (!(KM >= 0 && KM < Infinity)) throw new Refusal('The mileage must be a number, and not below zero.')
  // An energy outside the list, or none, becomes 1 and is not refused.
  return { KM, CarEnergy: ENERGIES.find((energy) => isSame(energy, form.CarEnergy)) ?? 1 }
}

/**
 * Leaves `member.plates` alone; both callers bring that list up to date afterwards.
 */
function addVehicle(data: MerchantData, MemberID: string, PlateNum: string) {
  const vehicle: Vehicle = {
    ...BLANK_TEXTS,
    CarID: newID(data, 'A'),
    MemberID,
    PlateNum,
    CarOperation: 1,
    CarEnergy: 1,
    KM: 0,
  }
  data.vehicles.push(vehicle)
  return vehicle
}

/** Whether nothing but its plate is known, as of a car that came with a new member. */
const isBare = (vehicle: Vehicle) =>
  !vehicle.KM &&
  Object.entries(BLANK_TEXTS).every(([field, blank]) => vehicle[field as keyof typeof BLANK_TEXTS] === blank)

const vehiclesOf = ({ vehicles }: MerchantData, { MemberID }: Member) =>
  vehicles.filter((vehicle) => vehicle.MemberID === MemberID)

const workOrdersOf = ({ workOrders }: MerchantData, { CarID }: Vehicle) =>
  workOrders.filter((order) => order.CarID === CarID)

/** Gives a member exactly one vehicle for each plate. A plate that replaces another one keeps that one's vehicle. */
export function setPlates(data: MerchantData, member: Member, plates: string[]) {
  const wanted = [...new Set(plates)]
  const added = wanted.filter((plate) => !member.plates.includes(plate))
  const dropped = vehiclesOf(data, member).filter(({ PlateNum }) => !wanted.includes(PlateNum))
  // Added plates take over dropped vehicles by position, and only the surplus is removed. Going
  // from A, B, C to A, D adds D and drops B and C: B's vehicle becomes D, and C's goes.
  const removed = dropped.slice(added.length)
  // Checked before the loop below renames anything, so a refusal changes nothing.
  const inUse = removed.find((vehicle) => workOrdersOf(data, vehicle).length)
  if (inUse) throw new Refusal(`${inUse.PlateNum} has work orders and cannot be deleted.`)

  for (const [index, plate] of added.entries()) {
    const renamed = dropped[index]
    if (renamed) renamed.PlateNum = plate
    else addVehicle(data, member.MemberID, plate)
  }
  data.vehicles = data.vehicles.filter((vehicle) => !removed.includes(vehicle))
  member.plates = wanted
}

answerQuery<VehicleRow>('App_CarListAll', 'staff', ({ Keyword, MemberID }, data, { employee }) =>
  data.vehicles
    .filter((vehicle) => passes(vehicle.MemberID, MemberID))
    .flatMap((vehicle) => {
      const { UserName, Mobile } = findMember(data, vehicle.MemberID)
      // The search gets the full number, but the row carries only what `mobileFor` lets this
      // employee see.
      const isFound = findsPerson(employee, Keyword, [vehicle.PlateNum, vehicle.VIN, UserName], Mobile)
      return isFound ? [{ ...vehicle, UserName, Mobile: mobileFor(employee, Mobile) }] : []
    })
    .reverse(),
)

answerObject<VehicleRecord>('App_CarInfo', 'staff', ({ CarID }, data) => {
  const vehicle = findVehicle(data, CarID)
  const orders = workOrdersOf(data, vehicle)
  // Count and amount cover handed-over orders only. With two of those and one still in progress,
  // `TotalCount` is 2 and `InStore` is 1.
  const history = orders.filter(({ Tag }) => Tag === WORK_ORDER.handedOver)
  return {
    ...vehicle,
    UserName: findMember(data, vehicle.MemberID).UserName,
    ISVIN: 1,
    InStore: orders.some(({ Tag }) => Tag !== WORK_ORDER.handedOver) ? 1 : 0,
    TotalCount: history.length,
    TotalAmount: sum(...history.map((order) => chargeFor(data, order))),
  }
})

answerPost<VehicleForm>('APP_MemberCarModify', 'staff', (form, data) => {
  const known = form.UpdateFlag === 'I' ? undefined : findVehicle(data, form.CarID)
  if (!form.MemberID) throw new Refusal('Please choose the customer.')
  const owner = findMember(data, form.MemberID)
  const { MemberID } = owner
  const PlateNum = String(form.PlateNum ?? '').trim()
  if (!PlateNum) throw new Refusal('Please enter the plate number.')
  // If the owner was added with this plate on the way here, the form completes that car.
  const stored = known ?? vehiclesOf(data, owner).find((car) => car.PlateNum === PlateNum && isBare(car))
  // A new or changed plate must be free among all vehicles. An unchanged one is compared only with
  // the cars of the chosen owner, which still matters when the car moves to another member.
  const rivals = stored?.PlateNum === PlateNum ? vehiclesOf(data, owner) : data.vehicles
  if (rivals.some((other) => other !== stored && other.PlateNum === PlateNum)) {
    throw new Refusal(`Another vehicle has the plate ${PlateNum}.`)
  }
  // Read before `addVehicle` runs, as a bad mileage would otherwise leave a half-filled vehicle
  // behind.
  const readings = readingsOf(form)

  // Looked up before the assignment below overwrites `MemberID`; afterwards the previous owner
  // could no longer be found.
  const formerOwner = stored ? findMember(data, stored.MemberID) : owner
  Object.assign(stored ?? addVehicle(data, MemberID, PlateNum), sentOf(form, Object.keys(BLANK_TEXTS)), readings, {
    MemberID,
    PlateNum,
    CarOperation: isSame(form.CarOperation, 2) ? 2 : 1,
  })
  // A move changes the plates of two members, so both lists are rebuilt. If the owner stays, the
  // second pass yields the same list.
  for (const member of [formerOwner, owner]) member.plates = vehiclesOf(data, member).map((vehicle) => vehicle.PlateNum)
})
