import type { MemberRecord } from '@/controls/members/members'
import type { PlatesForm, StoredPlates } from '@/members/plates/plates'
import { setPlates } from '../carCare/vehicles'
import { answerObject, answerPath, answerPost, answerQuery, Refusal } from '../server'
import { findMember, memberRow } from './members'

/** Pictures are not read here: every photo shows the merchant's first car. */
answerPath('POST', '/wxOpen/getPlatenum', 'staff', ({ data: { vehicles } }) =>
  vehicles[0] ? { errcode: 0, number: vehicles[0].PlateNum } : { errcode: 1 },
)

/** Who drives the car with this plate. */
answerQuery<MemberRecord>('APP_CarInfo', 'staff', ({ PlateNum }, data, caller) => {
  const owners = data.vehicles.filter((vehicle) => vehicle.PlateNum === PlateNum)
  return [...new Set(owners.map(({ MemberID }) => MemberID))].map((MemberID) =>
    memberRow(data, caller, findMember(data, MemberID)),
  )
})

answerObject<StoredPlates>('APP_V2MemberDetailPlatenum', 'staff', ({ MemberID }, data) => ({
  $1: findMember(data, MemberID).plates.map((Value) => ({ Value })),
}))

answerPost<PlatesForm>('APP_V2MemberPlatenumModify', 'staff', ({ MemberID, Value }, data) => {
  if (!Array.isArray(Value)) throw new Refusal('The list of plates is missing.')
  if (!Value.every(Boolean)) throw new Refusal('A licence plate cannot be empty.')
  setPlates(data, findMember(data, MemberID), Value.map(String))
})
