import { getShell } from '../shell/shell'

/** A setting may hold just a path, for a page that is served beside the app. */
export const completeAddress = (address: string) => new URL(address, location.href).href

/** Opens a web address in the system's browser. */
export const openOutside = (address: string) => getShell()?.device.openOutside({ ios: address, android: address })
