import { ref } from 'vue'
import type { QueryResult } from '@/core/backend/frame'
import { AFTER_BOOKING } from '@/core/composables/useAfterBooking'
import { useListPage } from '@/core/composables/useListPage'
import type { Notice } from '@/core/composables/useLoaded'

/** The backend's filter codes. -1, as a number or a string, means no restriction. */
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

/** A list page of the members that match the search bar. */
export function useMemberSearch<Member extends { MemberID: PropertyKey }, Totals = unknown>(
  listMembers: (query: MemberQuery) => Promise<Member[] | QueryResult<Member, Totals>>,
  filter?: Partial<MemberFilter>,
  notice?: Notice,
) {
  const list = useListPage({
    filter: newMemberSearch(filter).filter,
    fetch: ({ start, length, ...filter }, keywords) => listMembers({ ...queryOf({ keywords, filter }), start, length }),
    rowKey: ({ MemberID }) => MemberID,
    notice,
    reloadOn: ['reload_MemberDetail', ...AFTER_BOOKING],
  })
  const navBar = ref({ keywords: list.keywords, filter: list.filter })

  return { navBar, list }
}
