/** An email address as login accounts are kept. */
export const normalizeMail = (mail: string) => mail.trim().toLowerCase()

export function isValidMail(mail: string) {
  const address = normalizeMail(mail)
  return address.length <= 320 && /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(address)
}
