import type { MemberRecord } from '@/controls/members/members'
import { answerPath, answerQuery } from '../server'
import { findMember, memberRow } from './members'

/** Pictures are not read here: every photo shows the merchant's first car. */
answerPath('POST', '/wxOpen/getPlatenum', 'staff', ({ data: { vehicles } }) =>
  vehicles[0] ? { errcode: 0, number: vehicles[0].PlateNum } : { errcode: 1 },
)

/** Who drives the car with this plate. */
answerQuery<MemberRecord>('APP_CarInfo', 'staff', ({ PlateNum }, data, caller) => {
  const owners = [
    ...data.vehicles.filter((vehicle) => vehicle.PlateNum === PlateNum),
    ...data.members.filter(({ plates }) => plates.includes(PlateNum)),
  ]
  return [...new Set(owners.map(({ MemberID }) => MemberID))].map((MemberID) =>
    memberRow(data, caller, findMember(data, MemberID)),
  )
})
