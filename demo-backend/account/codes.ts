import { randomInt, randomUUID } from 'node:crypto'
import { answerOpenPath, Refusal } from '../server'
import type { World } from '../world'
import { drawCaptcha } from './captcha'

const CAPTCHA = 'captcha'

const normalize = (target: unknown) =>
  String(target ?? '')
    .trim()
    .toLowerCase()

function newCode(world: World, target: string) {
  const code = { LogNO: randomUUID(), target, code: String(randomInt(10_000)).padStart(4, '0') }
  world.codes.push(code)
  return code
}

/** Nobody receives anything here: the code is on the console, and below /demo/codes. */
function sendCode(world: World, to: unknown) {
  const target = normalize(to)
  if (!target) throw new Refusal('Please enter where to send the code.')
  const { LogNO, code } = newCode(world, target)
  console.info(`Verification code for ${target}: ${code}`)
  return LogNO
}

const findCode = (world: World, LogNO: unknown, code: unknown, target: unknown) =>
  world.codes.find((sent) => sent.LogNO === LogNO && sent.code === normalize(code) && sent.target === normalize(target))

/** Refuses unless the code was sent to this number or address. A code counts once. */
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
