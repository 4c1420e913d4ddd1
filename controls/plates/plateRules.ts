/** A short plate gets a warning but is accepted. */
export const isShortPlate = (plate: string) => plate.length < 6
