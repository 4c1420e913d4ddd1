import { getShell } from '../shell/shell'

/** The maker's customer service has one chat for mainland China and one for everywhere else. */
export function openSupportChat(isMainland: boolean) {
  const { VITE_SUPPORT_CHAT_CN, VITE_SUPPORT_CHAT } = import.meta.env
  const { href } = new URL(String((isMainland ? VITE_SUPPORT_CHAT_CN : VITE_SUPPORT_CHAT) || '/support'), location.href)
  void getShell()?.device.openOutside({ ios: href, android: href })
}
