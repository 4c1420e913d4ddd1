import { packageFile } from './packageFile'

const player = new Audio()

/** Plays a sound of the app's package from its beginning. */
export async function playSound(url: string) {
  const address = packageFile(url)
  if (player.getAttribute('src') === address) player.currentTime = 0
  else player.src = address
  await player.play()
}
