import { computed, ref } from 'vue'
import { isChinaMerchant } from '@/core/region/regionRules'
import { readSession } from '@/core/backend/session'
import { logFailure } from '@/core/ui/failures'
import { refreshContacts } from './contact'
import type { Channel } from '@/core/backend/loginAccount'

/** What the signed-in user is known by: a mobile number in mainland China, an e-mail address elsewhere. */
export function useCurrentContact() {
  const session = readSession()
  const channel: Channel = isChinaMerchant(session?.registerCountry) ? 'mobile' : 'mail'
  const contacts = ref({ mobile: session?.userNO ?? '', mail: session?.mail ?? '' })
  const loaded = ref(false)

  async function load() {
    try {
      contacts.value = await refreshContacts()
    } catch (error) {
      logFailure(error) // the session's own will do
    }
    loaded.value = true
  }

  void load()
  return { channel, currentContact: computed(() => contacts.value[channel]), loaded }
}
