/*
 * Turns long web addresses into numbered short links, and answers such a link with the address
 * behind it. Both handlers share one list per world, in which a link's number is the address's
 * place counted from 1.
 */
import { answerOpenPath, answerPath, RawReply, Refusal } from '../server'
import type { World } from '../world'
import { providersAnswer } from './providers'

const addresses = new WeakMap<World, string[]>()

answerPath('POST', '/sl_utils/getShorUrl', 'staff', ({ body: { longUrl }, headers, world }) => {
  if (!/^https?:\/\//.test(longUrl)) throw new Refusal('This is not a web address.')
  if (providersAnswer(world) === 'refused') throw new Refusal('The link service is out of order.')
  const known = addresses.get(world) ?? []
  addresses.set(world, known)
  // Addresses are only appended: one shortened twice keeps its number, and removing one would
  // renumber those after it.
  if (!known.includes(longUrl)) known.push(longUrl)
  return `${headers.origin ?? `http://${headers.host}`}/demo/s/${known.indexOf(longUrl) + 1}`
})

// The demo has no web app for customers, so a short link only says where it leads.
answerOpenPath('GET', '/demo/s/*', ({ file, world }) => {
  const address = addresses.get(world)?.[Number(file) - 1]
  if (!address) throw new Refusal('There is no such link.')
  return new RawReply(`This link leads to ${address}`, 'text/plain; charset=utf-8')
})
