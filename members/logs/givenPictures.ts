/** Returns the pictures that an opener has passed, or none if it didn't pass a list. */
export const givenPictures = (given: string[] | undefined) => (Array.isArray(given) ? [...given] : [])
