export const TABLE_STATE = { free: 0, inUse: 1, deleted: 2, toClear: 5 } as const

/** Whether guests pay after the meal or before it. */
export const SERVE_TYPE = { payAfter: 0, payBefore: 1 } as const
