import { randomInt, randomUUID } from 'node:crypto'
import { now } from '../clock'
import { answerOpenPath, Refusal } from '../server'
import type { Code, World } from '../world'
import { normalizeAccount } from './accounts'
import { drawCaptcha } from './captcha'

/** The field that names the message with the code, for each kind of account. */
export const LOG = { Mobile: 'SmsLogNO', Mail: 'MailLogNO' } as const

const CAPTCHA = 'captcha'

// Four digits are guessed soon, unless there are few tries for each code, and few codes.
const MINUTES_VALID = 10
const MAX_WRONG_TRIES = 5
const MAX_UNUSED_A_DAY = 10

const isOlder = ({ sentAt }: Code, minutes: number) => now().getTime() - sentAt.getTime() > minutes * 60_000

function newCode(world: World, target: string) {
  const code = String(randomInt(10_000)).padStart(4, '0')
  const sent = { LogNO: randomUUID(), target, code, sentAt: now(), wrongTries: 0 }
  world.codes.push(sent)
  return sent
}

/** Nobody receives anything here: the code is on the console, and below /demo/codes. */
function sendCode(world: World, to: unknown) {
  const target = normalizeAccount(to)
  if (!target) throw new Refusal('Please enter where to send the code.')
  const unused = world.codes.filter((sent) => sent.target === target && !isOlder(sent, 24 * 60))
  if (unused.length >= MAX_UNUSED_A_DAY) throw new Refusal('Too many codes were sent. Please try again tomorrow.')
  const { LogNO, code } = newCode(world, target)
  console.info(`Verification code for ${target}: ${code}`)
  return LogNO
}

/** The code as it was sent, if it is the right one for this number or address. */
function findCode(world: World, LogNO: unknown, code: unknown, target: unknown) {
  const sent = world.codes.find((sent) => sent.LogNO === LogNO && sent.target === normalizeAccount(target))
  if (!sent) return
  if (sent.wrongTries >= MAX_WRONG_TRIES || isOlder(sent, MINUTES_VALID)) {
    throw new Refusal('The verification code has expired. Please ask for a new one.')
  }
  if (sent.code === String(code).trim()) return sent
  sent.wrongTries++
}

/** Refuses a wrong code. The right one counts once. */
export function spendCode(world: World, LogNO: unknown, code: unknown, target: unknown) {
  const sent = findCode(world, LogNO, code, target)
  if (!sent) throw new Refusal('The verification code is wrong.')
  world.codes = world.codes.filter((other) => other !== sent)
}

answerOpenPath('GET', '/sms/sendValidateCode', ({ parameters, world }) => sendCode(world, parameters.mobile))
answerOpenPath('GET', '/mail/sendValidateCode', ({ parameters, world }) => sendCode(world, parameters.mail))

answerOpenPath('POST', '/sms/validateCode', ({ body: { SmsLogNO, ValidateCode, Mobile }, world }) =>
  Boolean(findCode(world, SmsLogNO, ValidateCode, Mobile)),
)
answerOpenPath('POST', '/mail/validateCode', ({ body: { MailLogNO, ValidateCode, Mail }, world }) =>
  Boolean(findCode(world, MailLogNO, ValidateCode, Mail)),
)

answerOpenPath('GET', '/apiUtils/getCaptcha', ({ world }) => {
  const { LogNO, code } = newCode(world, CAPTCHA)
  return { key: LogNO, captcha: drawCaptcha(code).toString('base64') }
})
answerOpenPath('POST', '/apiUtils/checkCaptcha', ({ body: { key, captcha }, world }) =>
  spendCode(world, key, captcha, CAPTCHA),
)
