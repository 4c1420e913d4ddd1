/*
 * Reads and changes what a member is tagged with, across two levels of categories: top ones
 * without a CateUpNO, and those below them that hold the content. A category of type 1 offers a
 * list of tags, the others hold one value. Both kinds are kept as records in `memberTags`, found
 * by member and TagNO, where a value uses its category's number as TagNO. The two reading answers
 * resolve the member first and then look up what is held; the two posts check the tag or category
 * and then change the records through `store`.
 */
import type { CategoryTags, Portrait, TickForm, ValueForm } from '@/members/tags/tags'
import { isSame } from '../filters'
import type { MerchantData, TagCategory } from '../model'
import { answerObject, answerPost, Refusal } from '../server'
import { findMember } from './members'

/** A date is posted as type 3 and a text as type 2, the reverse of their categories' types. */
const POSTED_TYPES = { 2: 3, 3: 2, 4: 4 }

/**
 * Top categories drop out before the comparison, so only the second level is returned.
 */
const below = ({ tagCategories }: MerchantData, CateNO: unknown) =>
  tagCategories.filter(({ CateUpNO }) => CateUpNO && isSame(CateUpNO, CateNO))

/** What a member can have in a category: its tags, or one value that goes by the category's own number. */
const slotsOf = ({ tags }: MerchantData, { CateNO, MemberTagType }: TagCategory) =>
  MemberTagType === 1 ? tags.filter((tag) => tag.CateNO === CateNO) : [{ TagNO: CateNO, TagDesc: '' }]

/**
 * Tag numbers and category numbers share this key, so they must not coincide, or one record would
 * count as both.
 */
const findHeld = ({ memberTags }: MerchantData, MemberID: string, TagNO: string) =>
  memberTags.find((held) => held.MemberID === MemberID && held.TagNO === TagNO)

const heldIn = (data: MerchantData, MemberID: string, category: TagCategory) =>
  slotsOf(data, category).flatMap(({ TagNO, TagDesc }) => {
    // Being held depends on the record, not on its memo: a ticked tag has an empty one.
    const held = findHeld(data, MemberID, TagNO)
    return held ? [{ ...category, TagNO, TagDesc, MemberTagMemo: held.MemberTagMemo }] : []
  })

/** How many tags and values the member has in these categories, and how many there are. By default in all of them. */
export function tagCountsOf(
  data: MerchantData,
  MemberID: string,
  categories = data.tagCategories.filter(({ CateUpNO }) => CateUpNO),
) {
  // A value category counts as one slot. Five tags with two held, plus one filled value, give 3 of
  // 6.
  return {
    MemberTagCount: categories.flatMap((category) => heldIn(data, MemberID, category)).length,
    AllTagCount: categories.flatMap((category) => slotsOf(data, category)).length,
  }
}

answerObject<Portrait>('APP_V2MemberTags', 'staff', (parameters, data) => {
  const { MemberID } = findMember(data, parameters.MemberID)
  const tops = data.tagCategories.filter(({ CateUpNO }) => !CateUpNO)
  return {
    $1: tops.map((top) => ({ ...top, ...tagCountsOf(data, MemberID, below(data, top.CateNO)) })),
    $2: tops.flatMap(({ CateNO }) => below(data, CateNO)).flatMap((category) => heldIn(data, MemberID, category)),
  }
})

answerObject<CategoryTags>('APP_V2MemberCateTags', 'staff', (parameters, data) => {
  const { MemberID } = findMember(data, parameters.MemberID)
  const categories = below(data, parameters.CateNO)
  // Here `$2` lists every tag of these categories, held or not, with HasCheck telling them apart.
  return {
    $1: categories.map((category) => ({
      ...category,
      MemberTagMemo: findHeld(data, MemberID, category.CateNO)?.MemberTagMemo ?? '',
    })),
    $2: data.tags
      .filter((tag) => categories.some(({ CateNO }) => CateNO === tag.CateNO))
      .map((tag) => ({ ...tag, HasCheck: !!findHeld(data, MemberID, tag.TagNO) })),
    $3: [],
  }
})

/** Gives the member the tag or value. Without a memo, takes it away. */
function store(data: MerchantData, MemberID: string, TagNO: string, MemberTagMemo: string | undefined) {
  const before = findHeld(data, MemberID, TagNO)
  // Dropping the old record before adding the new one keeps at most one for each member and TagNO,
  // so repeating a post changes nothing.
  data.memberTags = data.memberTags.filter((held) => held !== before)
  if (MemberTagMemo !== undefined) data.memberTags.push({ MemberID, TagNO, MemberTagMemo })
}

answerPost<TickForm>('APP_V2MemberTagsModify', 'staff', (form, data) => {
  const { MemberID } = findMember(data, form.MemberID)
  const tag = data.tags.find(({ TagNO }) => isSame(TagNO, form.TagNO))
  if (!tag) throw new Refusal('This tag is not known.')
  // The empty memo still stores the tag; only undefined removes it.
  store(data, MemberID, tag.TagNO, form.UpdateFlag === 'D' ? undefined : '')
})

answerPost<ValueForm>('APP_V2MemberTags34Modify', 'staff', (form, data) => {
  const { MemberID } = findMember(data, form.MemberID)
  const category = data.tagCategories.find(({ CateNO }) => isSame(CateNO, form.TagNO))
  // Type 1 is ruled out first, since POSTED_TYPES has no entry for it. A category of type 2
  // accepts only a posted 3.
  if (!category || category.MemberTagType === 1 || !isSame(POSTED_TYPES[category.MemberTagType], form.MemberTagType)) {
    throw new Refusal('This category holds no value of that kind.')
  }
  // An empty value becomes undefined and clears the record; stored as it is, it would count as
  // held in tagCountsOf.
  store(data, MemberID, category.CateNO, form.UpdateFlag === 'D' ? undefined : form.MemberTagMemo || undefined)
})
