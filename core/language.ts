export function initLocale() {
  return 'en-US'
}
export function listenLocaleEvents() {}
export async function textsLoaded() {}
