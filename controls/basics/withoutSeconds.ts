/** Cuts the seconds off a written time. Any other text stays as it is. */
export const withoutSeconds = (time: string) => time.replace(/(\d:\d\d):\d\d$/, '$1')
