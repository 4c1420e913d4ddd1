import { answerOpenPath, Refusal } from '../server'
import type { World } from '../world'

// Stands in for the SMS provider, the home-page generator and the link shortener.

const ANSWERS = ['done', 'waiting', 'refused'] as const
type Answer = (typeof ANSWERS)[number]

const answers = new WeakMap<World, Answer>()

export const providersAnswer = (world: World) => answers.get(world) ?? 'done'

/** Tells the providers how to answer from now on: `{ "answer": "refused" }`. */
answerOpenPath('POST', '/demo/marketing', ({ body, world }) => {
  if (!ANSWERS.includes(body.answer)) throw new Refusal(`The providers can answer: ${ANSWERS.join(', ')}.`)
  answers.set(world, body.answer)
})

const jobs = new WeakMap<object, 'new' | 'seen'>()

/** Gives a provider a record to work on. */
export const startJob = (record: object) => void jobs.set(record, 'new')

/** Returns once how the work on a record has ended. The first look always finds it under way, so that this state shows. */
export function endOfJob(world: World, record: object) {
  const job = jobs.get(record)
  if (job) jobs.set(record, 'seen')
  const answer = providersAnswer(world)
  if (job !== 'seen' || answer === 'waiting') return undefined
  jobs.delete(record)
  return answer
}
