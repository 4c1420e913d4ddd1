/*
 * Uploads a file by one of two routes and returns the same record for both. The merchant's country
 * picks the route: either the Qiniu function does the whole job, or the backend first hands out a
 * signed address and the file is then put there. The operations are passed in, so the choice and
 * the checks here depend on no particular client. Failures are thrown as translated messages that
 * can be shown to the user.
 */
import type { Envelope, HttpRequest } from '../backend/http'
import { translate } from '../language/language'
import type { FileRequest, sendFile } from './sendFile'

export interface StoredObject {
  key: string
  name: string
  /** Where everybody finds the picture. */
  url: string
  provider: 'qiniu' | 'aws'
}

type OnProgress = FileRequest['onProgress']

interface PresignedUpload {
  uploadUrl: string
  objectKey: string
  name: string
  url: string
}

interface StorageOperations {
  getMerchantCountry(): Promise<string | undefined>
  resolveStorageProvider(country: unknown): StoredObject['provider']
  uploadQiniuObject(
    file: Blob,
    name: string,
    contentType: string,
    onProgress?: OnProgress,
  ): Promise<{ key: string; name?: string; url: string }>
  request(request: HttpRequest): Promise<Envelope<Partial<PresignedUpload> | null>>
  /**
   * Has to reject unless the file has arrived, because uploadObject reports success as soon as
   * this resolves.
   */
  putPresignedObject(address: string, file: Blob, contentType: string, onProgress?: OnProgress): Promise<void>
}

/** Stores files where the merchant's country has them. */
export function createObjectStorage(operations: StorageOperations) {
  // Taken out of the object and called bare, so none of these functions may rely on "this".
  const { getMerchantCountry, resolveStorageProvider, uploadQiniuObject, request, putPresignedObject } = operations

  return {
    async uploadObject(
      file: Blob,
      fileName: string,
      contentType: string,
      onProgress?: OnProgress,
    ): Promise<StoredObject> {
      // The country is asked for at each upload, so a change of merchant takes effect without
      // building the storage again.
      const provider = resolveStorageProvider(await getMerchantCountry())
      if (provider === 'qiniu') {
        const { key, name, url } = await uploadQiniuObject(file, fileName, contentType, onProgress)
        return { key, name: name || key, url, provider }
      }
      const { data } = await request({ url: '/aws/presignedUpload', method: 'POST', data: { fileName, contentType } })
      const { uploadUrl, objectKey, name, url } = data ?? {}
      // The backend's answer is typed as partial or null. Checking all four fields before sending
      // means no file goes out whose key or address couldn't be returned.
      if (!uploadUrl || !objectKey || !name || !url) throw new Error(translate('globalCore010.upload.noAddress'))
      await putPresignedObject(uploadUrl, file, contentType, onProgress)
      return { key: objectKey, name, url, provider }
    },
  }
}

/** The address is signed, so the request carries neither the token nor the app's headers. */
export function createPutPresignedObject(send: typeof sendFile): StorageOperations['putPresignedObject'] {
  return async (url, body, contentType, onProgress) => {
    const headers = { 'Content-Type': contentType }
    // Covers only a request without an answer. An answer with a bad status resolves, and the next
    // check turns it into an error: 204 passes, 304 and 503 don't.
    const { status } = await send({ method: 'PUT', url, body, headers, onProgress }).catch(() => {
      throw new Error(translate('globalCore010.upload.noConnection'))
    })
    if (status < 200 || status > 299) throw new Error(translate('globalCore010.upload.refused', { status }))
  }
}
