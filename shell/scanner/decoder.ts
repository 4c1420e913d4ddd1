let worker: Worker | undefined

/** The code nearest to the middle of a picture, or nothing. The decoder is loaded at the first call. */
export function findCode(picture: ImageData) {
  return new Promise<string | undefined>((resolve, reject) => {
    worker ??= new Worker(new URL('./decoder.worker.ts', import.meta.url), { type: 'module' })
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = ({ data }: MessageEvent<{ code?: string; failure?: string }>) => {
      port1.close()
      if (data.failure) reject(new Error(data.failure))
      else resolve(data.code)
    }
    worker.postMessage(picture, [picture.data.buffer, port2])
  })
}
