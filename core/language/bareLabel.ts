/**
 * A text that has a place of its own, such as a tag or a label whose value stands at the far end: without the colon behind
 * it, or the brackets around it.
 */
export const bareLabel = (text: string) => text.replace(/^\s*[(（](.*)[)）]\s*$/, '$1').replace(/\s*[:：៖]\s*$/, '')
