import { expect, it } from 'vitest'
import { checkBenefit, type CardBenefits } from './benefits'

const node = { id: 12, parent: '#', text: 'Haircuts', CateType: 2, ContentType: 28 }
const empty = () => ({ project: {}, goods: {}, times: {} })

it('makes a node cheaper with all top-up amounts, each by its own discount, until it is unticked', () => {
  const card: CardBenefits = {
    projectGoodsTimesModel: { 1: empty(), 2: empty() },
    currentCardIdx: '2',
    projectGoodsTimesModel_ID: { project_id: [], goods_id: [], times_id: [] },
  }
  const [first, second] = Object.values(card.projectGoodsTimesModel)
  checkBenefit(card, { data: node, checked: false }, 'project')
  second!.project[12]!.discount.value = 80
  expect(first!.project[12]).toMatchObject({ text: 'Haircuts', discount: { value: 100, type: 1 } })
  expect(card.projectGoodsTimesModel_ID.project_id).toEqual([12])

  checkBenefit(card, { data: { ...node, id: '12' }, checked: true }, 'project')
  expect([first, second]).toEqual([empty(), empty()])
  expect(card.projectGoodsTimesModel_ID.project_id).toEqual([])
})
