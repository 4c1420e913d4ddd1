import type { RefusalText } from '../refusal'
import { answerOpenPath, Refusal } from '../server'
import type { World } from '../world'

/** Stands for a stored secret in a reply. Posted back, it means that the secret stays as it is. */
export const SECRET_MARK = '********'

/**
 * A service that the backend would call. Posting `{ "answer": "refused" }` to `path` makes it refuse from then on, and
 * `"accepted"` ends that. Returns the call, which throws the refusal.
 */
export function outsideService(path: string, refusal: RefusalText) {
  const refusing = new WeakSet<World>()
  answerOpenPath('POST', path, ({ body, world }) => {
    if (body.answer === 'refused') refusing.add(world)
    else if (body.answer === 'accepted') refusing.delete(world)
    else throw new Refusal('This service can answer: accepted, refused.')
  })
  return (world: World) => {
    if (refusing.has(world)) throw new Refusal(refusal)
  }
}
