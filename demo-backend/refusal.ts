/** What a handler throws to say no: the app shows the message. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly data?: unknown,
  ) {
    super(message)
  }
}

/** The record does not exist any more. Deleting it once more succeeds all the same: see `answerOnce` in `server.ts`. */
export class Gone extends Refusal {}
