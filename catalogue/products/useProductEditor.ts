import { computed } from 'vue'
import { useEditor, type EditorOptions } from '@/core/composables/useEditor'
import { useSubmit } from '@/core/composables/useSubmit'
import { translate } from '@/core/language/language'
import type { TextKey } from '@/core/language/textKeys'
import { isAgreed } from '@/core/ui/dialogs'
import { closeWindow } from '@/core/ui/windows'
import type { Code } from '@/core/values/codes'
import { mergerOf } from '@/core/values/versions'
import { otherSaleTag, SALE, type SaleTag } from './saleState'

export interface ProductEditorTexts {
  /** The entries of the menu. */
  menu: Record<'save' | 'takeOffSale' | 'putOnSale' | 'remove', TextKey>
  askRemove: TextKey
  /** The dialog that follows a new product. */
  addAnother: Record<'question' | 'yes' | 'no', TextKey>
}

interface ProductEditorOptions<Draft, Reply> extends Omit<EditorOptions<Draft, Reply>, 'askRemove' | 'saved'> {
  texts: ProductEditorTexts
  /** Posts the new sale state. `announce` follows it too. */
  changeSaleTag: (Tag: SaleTag) => Promise<unknown>
  /** The fields that "Add another" resets. The others keep their values for the next product. */
  next: () => Partial<Draft>
  /** Tells the page that opened the editor about the saved product. */
  answer?: (reply: Reply, draft: Draft) => unknown
  /** Closes after the first new product, without offering to add another. */
  addsOne?: boolean
}

export type ProductEditorState<Draft extends object> = ReturnType<typeof useProductEditor<Draft, unknown>>

/** The editor of goods, a service, a card or a package, for `<ProductEditor>`: adds sale state and "Add another". */
export function useProductEditor<Draft extends object, Reply = unknown>(
  options: ProductEditorOptions<Draft & { SaleTag?: Code }, Reply>,
) {
  const { isNew, texts, addsOne } = options

  function wantsAnother() {
    const { question, yes, no } = texts.addAnother
    const title = translate('booking.savedTitle') // else "Cancel" would read as if nothing were stored
    const buttons = [translate(yes), translate(no)]
    return isAgreed({ title, msg: translate(question), buttons, confirmIndex: 1 })
  }

  const editor = useEditor({
    merge: mergerOf<Draft & { SaleTag?: Code }>(),
    ...options,
    askRemove: () => ({ msg: translate(texts.askRemove), danger: true }),
    async saved(reply, draft) {
      await options.answer?.(reply, draft)
      if (isNew && !addsOne && (await wantsAnother())) Object.assign(draft, options.next())
      else await closeWindow()
    },
  })

  const switching = useSubmit({
    ask: () => ({}),
    busyText: () => translate('common.saving'),
    post: options.changeSaleTag,
    announce: () => options.announce?.(),
    done: () => closeWindow(),
  })

  const isBusy = computed(() => editor.saving.value || editor.removing.value || switching.submitting.value)

  /** "Take off sale" or "Put on sale", as a menu entry. It is `false` for a product that has not been saved yet. */
  const saleSwitch = computed(() => {
    const Tag = isNew ? undefined : otherSaleTag(editor.draft.value?.SaleTag)
    if (Tag === undefined) return false
    const text = translate(Tag === SALE.off ? texts.menu.takeOffSale : texts.menu.putOnSale)
    return { text, run: () => isBusy.value || switching.submit(Tag) }
  })

  return { ...editor, texts, isBusy, saleSwitch }
}
