import { translate } from '@/core/language/language'
import { confirm } from '@/core/ui/dialogs'
import { readAmount, type Amount } from '@/core/values/money'

/** A sale price that was left at 0 would give the product away, so this asks whether that is meant. */
export async function confirmPrice({ Price }: { Price: Amount }) {
  const msg = translate('dataGoodsCatering.messages.confirmWithoutPrice')
  if (readAmount(Price).isZero()) await confirm({ msg, hearsScans: true })
}
