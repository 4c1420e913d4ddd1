/*
 * Hashes passwords with scrypt and a random salt, kept together as `salt:hash`; checking hashes
 * the typed password again with the salt read from there.
 */
import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'

const hash = (password: string, salt: string) => scryptSync(password, salt, 32, { N: 1024 })

export function hashPassword(password: string, salt = randomBytes(12).toString('hex')) {
  return `${salt}:${hash(password, salt).toString('hex')}`
}

export function isPassword(password: unknown, kept: string) {
  const [salt = '', expected = ''] = kept.split(':')
  return typeof password === 'string' && timingSafeEqual(hash(password, salt), Buffer.from(expected, 'hex'))
}
