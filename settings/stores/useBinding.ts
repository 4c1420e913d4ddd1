import { currentSession } from '@/core/backend/session'
import { useLoaded } from '@/core/composables/useLoaded'
import { useSubmit } from '@/core/composables/useSubmit'
import { translate } from '@/core/language/language'
import type { TextKey } from '@/core/language/textKeys'
import { $refreshHeader } from '@/core/ui/shellServices'
import { keyBack, openWebsite } from '@/core/ui/windows'
import { loadStore } from './stores'

interface Platform {
  loadingText: TextKey
  /** Of the window in which the merchant authorises. */
  title: TextKey
  /** Asks the backend for the platform's authorisation address. */
  address: () => Promise<string>
}

/** A page that connects the current store to a voucher platform. The store's record tells whether it is connected. */
export function useBinding({ loadingText, title, address }: Platform) {
  const {
    loaded: store,
    failed,
    load,
  } = useLoaded(
    () => loadStore(currentSession().storeID),
    () => ({ text: translate(loadingText) }),
  )

  const { submit: authorize, submitting: isOpening } = useSubmit({
    post: address,
    done: (url) => openWebsite('douyin_getOAuthUrl', url, translate(title)),
  })

  keyBack()
  $refreshHeader.enabled(load)
  void load()

  return { store, failed, load, authorize, isOpening }
}
