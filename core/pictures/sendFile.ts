export interface FileRequest {
  method: 'POST' | 'PUT'
  url: string
  body: Blob | FormData
  headers?: Record<string, string>
  onProgress?: (percent: number) => void
}

const STALLED_AFTER = 30_000

/**
 * Sends a file to a foreign address, as it is. Resolves with any status; rejects when there is no answer, or when
 * nothing has moved for half a minute. (`fetch` can't report progress.)
 */
export function sendFile({ method, url, body, headers = {}, onProgress }: FileRequest) {
  return new Promise<{ status: number; text: string }>((resolve, reject) => {
    const request = new XMLHttpRequest()
    let stalled = setTimeout(() => request.abort(), STALLED_AFTER)
    request.upload.onprogress = ({ loaded, total }) => {
      clearTimeout(stalled)
      stalled = setTimeout(() => request.abort(), STALLED_AFTER)
      onProgress?.(total ? Math.floor((loaded / total) * 100) : 0)
    }
    request.onload = () => resolve({ status: request.status, text: request.responseText })
    request.onerror = request.onabort = () => reject(new Error('No answer.'))
    request.onloadend = () => clearTimeout(stalled)
    request.open(method, url)
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.send(body)
  })
}
