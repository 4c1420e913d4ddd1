/** What the device says of itself. Tests put a phone's answers here. */
export const deviceSettings = {
  systemType: 'web',
  /** Read anew each time: the user may change it while the app is open. */
  get systemLanguage() {
    return navigator.language
  },
}
