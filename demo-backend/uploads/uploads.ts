import { randomUUID } from 'node:crypto'
import type { IncomingHttpHeaders } from 'node:http'
import { answerOpenPath, answerPath, Envelope, RawReply, Refusal } from '../server'

/** Stands in for both picture storages: one takes uploads with a token, the other at an address made for one file. */
const pictures = new Map<string, { content: Buffer; type: string }>()
/** Each is good for one picture, and for no other name than its own. */
const tokens = new Map<string, string>()

/** Uploads are served from the app's own origin, so only formats that cannot hold a script are accepted. */
const TYPES = ['image/png', 'image/jpeg', 'image/gif', 'image/webp', 'image/avif', 'image/heic', 'image/bmp']

/** Uploads never choose their name, or one merchant could replace another's picture. */
const newName = (sent: unknown) => randomUUID() + (/\.\w+$/.exec(String(sent))?.[0] ?? '')

function allow(name: string) {
  const token = randomUUID()
  tokens.set(token, name)
  return token
}

/** Returns the name that the token was given for. A token works once. */
function nameFor(token: unknown) {
  const name = tokens.get(String(token))
  if (!name) throw new Refusal('The token is unknown or used.')
  tokens.delete(String(token))
  return name
}

const folderFor = ({ origin, host }: IncomingHttpHeaders) => `${origin ?? `http://${host}`}/demo/uploads`

function keep(key: string, content: Buffer, type: string) {
  if (!TYPES.includes(type)) throw new Refusal('Only pictures are kept here.')
  pictures.set(key, { content, type })
}

async function readForm(raw: Buffer, type = '') {
  const form = await new Response(new Uint8Array(raw), { headers: { 'Content-Type': type } }).formData()
  const file = form.get('file')
  if (!(file instanceof File)) throw new Refusal('The file is missing.')
  const content = Buffer.from(await file.arrayBuffer())
  return { token: form.get('token'), name: file.name, type: file.type, content }
}

answerPath('POST', '/qiniu/getUploadToken', 'staff', ({ headers }) => {
  return { token: allow(newName('.jpg')), url: folderFor(headers) }
})

answerOpenPath('POST', '/qiniu/upload', async ({ raw, headers }) => {
  const { token, content, type } = await readForm(raw, headers['content-type'])
  const key = nameFor(token)
  keep(key, content, type)
  return new Envelope({ key })
})

answerPath('POST', '/aws/presignedUpload', 'staff', ({ body: { fileName }, headers }) => {
  const name = newName(fileName)
  const url = `${folderFor(headers)}/${name}`
  return { uploadUrl: `${url}?token=${allow(name)}`, objectKey: name, name, url }
})

answerOpenPath('PUT', '/demo/uploads/*', ({ file, raw, headers, parameters }) => {
  if (nameFor(parameters.token) !== file) throw new Refusal('The address is unknown or used.')
  keep(file, raw, headers['content-type'] ?? '')
})

answerPath('POST', '/frameVue/uploadFile', 'staff', async ({ raw, headers }) => {
  const { name: sent, content, type } = await readForm(raw, headers['content-type'])
  const name = newName(sent)
  keep(name, content, type)
  return { url: `${folderFor(headers)}/${name}` }
})

answerOpenPath('GET', '/demo/uploads/*', ({ file }) => {
  const picture = pictures.get(file)
  if (!picture) throw new Refusal('There is no such picture.')
  return new RawReply(picture.content, picture.type, { 'Cache-Control': 'max-age=86400' })
})
