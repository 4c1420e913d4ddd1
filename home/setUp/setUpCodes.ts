/** What a new merchant has to enter, in this order. */
export const SET_UP_CODES = [
  'Init_Brand',
  'Init_Store',
  'Init_Emp',
  'Init_Service',
  'Init_Goods',
  'Init_Times',
  'Init_DebitCard',
] as const

export type SetUpCode = (typeof SET_UP_CODES)[number]
