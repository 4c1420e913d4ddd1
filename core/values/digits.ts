/** Arabic and Persian keyboards have digits of their own. Returns the text with 0 to 9 in their place, as long as it was. */
export const plainDigits = (text: string) => text.replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) % 16))
