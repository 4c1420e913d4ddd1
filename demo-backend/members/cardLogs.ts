import type { BalanceChange, GiftUse, PackageUse } from '@/members/cardLogs/cardLogs'
import { isAll, isSame } from '../filters'
import type { CardMovement, MemberCard, MerchantData, UseMovement } from '../model'
import { answerQuery, type Parameters } from '../server'
import { employeeName } from '../staff/names'
import { wordsOf } from '../words'

/** The latest movements first. Their place in the book is their `RowID`, so it stays when others are added. */
function entriesOf<Movement extends CardMovement | UseMovement>(
  data: MerchantData,
  book: Movement[],
  belongs: (movement: Movement) => boolean,
) {
  return book
    .flatMap((movement, index) =>
      belongs(movement) ? { ...movement, RowID: index + 1, EmpUserName: employeeName(data, movement.EmployeeID) } : [],
    )
    .reverse()
}

const isCard = (card: Pick<MemberCard, 'MemberID' | 'CardID' | 'CardIdx'>, wanted: Parameters) =>
  isSame(card.MemberID, wanted.MemberID) && isSame(card.CardID, wanted.CardID) && isSame(card.CardIdx, wanted.CardIdx)

answerQuery<BalanceChange>('APP_V2DebitCardConsumeLog', 'staff', (parameters, data) => {
  const text = wordsOf(data)
  const names = {
    1: text('充值', 'Top-up'),
    2: text('消费', 'Redemption'),
    3: text('充值作废', 'Top-up voided'),
    4: text('消费退回', 'Returned to card'),
  }
  // The filter 3 stands for both kinds of voided movements.
  const isWanted = ({ Type }: CardMovement) => isAll(parameters.Type) || isSame(Math.min(Type, 3), parameters.Type)
  return entriesOf(data, data.cardMovements, (movement) => isCard(movement, parameters) && isWanted(movement)).map(
    (entry) => ({ ...entry, TypeDesc: names[entry.Type] }),
  )
})

function listUses(data: MerchantData, belongs: (use: UseMovement) => boolean): PackageUse[] {
  const text = wordsOf(data)
  const nameOf = ({ RelPaperNO, ContentID }: UseMovement) =>
    data.orders.find(({ PaperNO }) => PaperNO === RelPaperNO)?.lines.find((line) => line.RelContentID === ContentID)
      ?.RelContentName ?? ''
  return entriesOf(data, data.useMovements, belongs).map((use) => ({
    ...use,
    RelContentDesc: nameOf(use),
    Tag: use.Voided ? 2 : 1,
    TagDesc: use.Voided ? text('已作废', 'Voided') : text('消费', 'Used'),
  }))
}

answerQuery<PackageUse>('APP_V2MemberTimesConsumeLog', 'staff', ({ CardPaperNO, MemberID }, data) =>
  listUses(data, (use) => isSame(use.PaperNO, CardPaperNO) && isSame(use.MemberID, MemberID)),
)

answerQuery<GiftUse>('APP_V2DebitCardGiveConsumeLog', 'staff', (parameters, data) => {
  const gifts = data.cardGifts.filter((gift) => isCard(gift, parameters))
  return listUses(data, (use) => gifts.some((gift) => gift.PaperNO === use.PaperNO && gift.ContentID === use.ContentID))
})
