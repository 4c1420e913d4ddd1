import { RawReply } from '../server'

/** A web page that stands in for that of an outside service. */
export const outsidePage = (title: string, content: string) =>
  new RawReply(
    `<!doctype html><html lang="en"><meta name="viewport" content="width=device-width"><link rel="icon" href="data:,">
    <title>${title}</title><body style="font-family: sans-serif"><h1>${title}</h1>${content}`,
    'text/html; charset=utf-8',
  )
