import { hasCamera } from '../ui/dialogs'
import { httpClient, RequestFailure } from '../backend/http'
import { translate } from '../language/language'
import { getShell } from '../shell/shell'
import { takePicture } from '../shell/takePicture'
import { $toast } from '../ui/toast'
import { $upload } from '../pictures/upload'
import { ShownFailure } from '../ui/failures'
import { isCode } from '../values/codes'

const CAMERA = 1
const CANCEL = 2

async function takePhoto() {
  await hasCamera()
  const { button = CANCEL } =
    (await getShell()?.ui.confirm({
      msg: translate('globalCore010.plate.photoSource'),
      buttons: [
        translate('globalCore010.plate.camera'),
        translate('globalCore010.common.cancel'),
        translate('globalCore010.plate.album'),
      ],
    })) ?? {}
  if (button !== CANCEL) return takePicture(button === CAMERA ? 'camera' : 'album')
}

/** The plate on a photo of a car. Rejects without one; what there is to say has been said by then. */
export async function recognizePlateFromPhoto() {
  const photo = await takePhoto()
  if (!photo) throw new ShownFailure('No photo was taken.')
  const data = new FormData()
  data.set('file', $upload.dataURItoBlob(photo), 'plate.jpg')
  const reply = await httpClient<{ errcode: number | string; number: string }>({
    url: '/wxOpen/getPlatenum',
    method: 'POST',
    data,
  })
  if (isCode(reply.data?.errcode, 0)) return reply.data.number
  const message = translate('globalCore010.plate.notFound')
  $toast.text(message, { duration: 5000 })
  throw new RequestFailure(message, reply)
}
