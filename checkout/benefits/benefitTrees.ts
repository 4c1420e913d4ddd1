import { $frame } from '@/core/backend/frame'
import { translateDataToTree } from '@/core/values/records'
import type { BenefitNode } from './benefits'

/** The trees of all that a card can make cheaper. */
export async function loadBenefitTrees() {
  const lists = await $frame.getDataObjectData<Record<'$1' | '$2' | '$3', BenefitNode[]>>('APP_V2MDebit_Select')
  const treeOf = (nodes: BenefitNode[]) => translateDataToTree(nodes, 'parent', 'id', '#')
  return { project: treeOf(lists.$1), goods: treeOf(lists.$2), times: treeOf(lists.$3) }
}
