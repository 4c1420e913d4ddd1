/** A label whose value stands at the far end, or brings a colon of its own. */
export const withoutColon = (text: string) => text.replace(/\s*[:：៖]\s*$/, '')

/** A text that has a place of its own, such as a tag: also without the brackets around it. */
export const bareLabel = (text: string) => withoutColon(text.replace(/^\s*[(（]([^()（）]*)[)）]\s*$/, '$1'))
