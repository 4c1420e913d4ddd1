import { readAmount } from '@/core/values/money'
import { isSame, mergeFields, type Versions } from '@/core/values/versions'
import { clampLine, countService } from '../order/orderLines'
import type { HeldOrderSnapshot } from './heldOrder'

type Snapshots = Versions<HeldOrderSnapshot>

const LINE_MAPS = ['data', 'employee', 'commission', 'data_pay'] as const

/** A price belongs to the switch or the voucher that has set it. */
const PRICE_FIELDS = ['price', 'origPrice', 'isFirst', 'isGrade', 'DMCode', 'voucherPrice'] as const

/** For two phones, the next piece of a service has the same key. The user's own pieces get the next free ones. */
function renumber({ opened, edited, stored }: Snapshots): HeldOrderSnapshot {
  const counts = { ...edited.data_service_qty }
  for (const [RowID, count] of Object.entries(stored.data_service_qty))
    counts[RowID] = Math.max(count, counts[RowID] ?? 0)

  const newKeys = Object.keys(edited.data)
    .filter((key) => edited.data[key]!.type === 'service' && !opened.data[key] && stored.data[key])
    .map((key) => [key, countService({ data_service_qty: counts }, key.replace(/_[^_]*$/, ''))])
  const keys = Object.fromEntries(newKeys)
  const maps = LINE_MAPS.map((name) => [
    name,
    Object.fromEntries(Object.entries(edited[name]).map(([key, entry]) => [keys[key] ?? key, entry])),
  ])
  return { ...edited, ...Object.fromEntries(maps), data_service_qty: counts }
}

/**
 * Returns the parked order with what both phones have changed of it. Where both have changed the same, the colleague's
 * counts, since the user knows his own. Of what both have added more, all pieces stay.
 */
export function mergeHeldOrders(versions: Snapshots): HeldOrderSnapshot {
  const { opened, stored } = versions
  const edited = renumber(versions)
  // Of its sides, `mergeFields` prefers the edited one, so the colleague's takes that place.
  const { data, ...rest } = mergeFields({ opened, edited: stored, stored: edited })
  const { data_service_qty } = edited
  const merged: HeldOrderSnapshot = { ...rest, data_service_qty, data: {}, employee: {}, commission: {}, data_pay: {} }

  const bothChanged = (partOf: (snapshot: HeldOrderSnapshot) => unknown) =>
    [edited, stored].every((version) => !isSame(partOf(version), partOf(opened)))

  // Tips name lines by their places, so the user's lines keep theirs.
  for (const key of Object.keys({ ...edited.data, ...stored.data })) {
    if (!data[key]) continue
    const line = (merged.data[key] = { ...data[key] }) // a copy, since the line may be the stored one itself
    const [before, here, there] = [opened, edited, stored].map(({ data }) => readAmount(data[key]?.qty))
    if (here!.gt(before!) && there!.gt(before!)) line.qty = here!.plus(there!).minus(before!).toNumber()

    if (bothChanged(({ data }) => PRICE_FIELDS.map((field) => data[key]?.[field])))
      for (const field of PRICE_FIELDS) Object.assign(line, { [field]: stored.data[key]?.[field] })
    if (bothChanged(({ data }) => data[key])) clampLine(line)

    // Shares only add up among the employees for whom they were made, so a line takes them from one side.
    const peopleIn = ({ employee }: HeldOrderSnapshot) => Object.keys(employee[key] ?? {}).sort()
    const isFromHere =
      !stored.data[key] ||
      (edited.data[key] &&
        (isSame(stored.employee[key], opened.employee[key]) || !isSame(peopleIn(edited), peopleIn(opened))))
    const side = isFromHere ? edited : stored
    for (const name of ['employee', 'commission', 'data_pay'] as const)
      Object.assign(merged[name], { [key]: side[name][key] })
  }
  return merged
}
