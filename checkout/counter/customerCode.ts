/** Whether a scanned text is the code by which a customer pays from a wallet. Everything else stands for goods. */
export const isPayCode = (text: string) => /^(1[0-5]\d{16}|(2[5-9]|30)\d{14,22})$/.test(text.trim())
