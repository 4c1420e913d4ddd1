import { computed, ref, watch } from 'vue'
import type { QueryResult } from '@/core/backend/frame'
import { $refreshHeader } from '@/core/ui/shellServices'
import { usePagedList } from '@/core/composables/usePagedList'

/** Codes as the backend knows them; -1, as number or text, lets every member pass. */
export type MemberFilter = Record<
  'storeId' | 'birthday' | 'cardType' | 'toStoreType' | 'tonStoreType' | 'rfm',
  number | string
>

/** What the member search bar edits. */
export interface MemberSearch {
  keywords: string
  filter: MemberFilter
}

export const newMemberSearch = (filter: Partial<MemberFilter> = {}): MemberSearch => ({
  keywords: '',
  filter: { storeId: '-1', birthday: -1, cardType: -1, toStoreType: -1, tonStoreType: -1, rfm: '-1', ...filter },
})

const queryOf = ({ keywords, filter: { storeId, ...filter } }: MemberSearch) => ({
  Keyword: keywords,
  ...filter,
  StoreID: storeId,
})

/** What all lists of members ask the backend for. */
export type MemberQuery = ReturnType<typeof queryOf> & { start: number; length: number }

const TYPING_PAUSE = 700

/** The members that answer to the search bar, as a list that starts anew at each change. */
export function useMemberSearch<Member extends { MemberID: PropertyKey }>(
  listMembers: (query: MemberQuery) => Promise<Member[] | QueryResult<Member>>,
  filter?: Partial<MemberFilter>,
) {
  const navBar = ref(newMemberSearch(filter))
  // Later pages belong to the same search as the first, whatever has been typed since.
  let query = queryOf(navBar.value)
  const list = usePagedList((start, length) => listMembers({ ...query, start, length }), {
    rowKey: ({ MemberID }) => MemberID,
  })

  function search() {
    query = queryOf(navBar.value)
    return list.reload()
  }

  const filterText = computed(() => JSON.stringify(navBar.value.filter))
  watch([() => navBar.value.keywords, filterText], ([, filter], [, filterBefore], onCleanup) => {
    if (filter !== filterBefore) return void search()
    const timer = setTimeout(search, TYPING_PAUSE)
    onCleanup(() => clearTimeout(timer))
  })
  $refreshHeader.enabled(search)

  return { navBar, list }
}
