import { $frame } from '@/core/backend/frame'
import { translateDataToTree } from '@/core/values/records'
import type { BenefitNode } from './benefits'

/** Loads the trees of services, goods and packages that a card can discount. */
export async function loadBenefitTrees() {
  const lists = await $frame.getDataObjectData<Record<'$1' | '$2' | '$3', BenefitNode[]>>('APP_V2MDebit_Select')
  const treeOf = (nodes: BenefitNode[]) => translateDataToTree(nodes, 'parent', 'id', '#')
  return { project: treeOf(lists.$1), goods: treeOf(lists.$2), times: treeOf(lists.$3) }
}
