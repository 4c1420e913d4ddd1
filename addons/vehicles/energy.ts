export const ENERGY = { gasoline: 1, diesel: 2, electric: 3, hybrid: 4, rangeExtender: 5 } as const

/** A vehicle that was entered by its plate alone may have no energy type. It counts as gasoline, like a new one. */
export const energyOf = (stored: unknown) => Number(stored) || ENERGY.gasoline

const WITH_BATTERY: number[] = [ENERGY.electric, ENERGY.hybrid, ENERGY.rangeExtender]
const WITH_TANK: number[] = [ENERGY.gasoline, ENERGY.diesel, ENERGY.hybrid, ENERGY.rangeExtender]

export const hasBattery = (energy: number) => WITH_BATTERY.includes(energy)
export const hasTank = (energy: number) => WITH_TANK.includes(energy)
