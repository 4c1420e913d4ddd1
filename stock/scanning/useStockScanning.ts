import { translate } from '@/core/language/language'
import { $toast } from '@/core/ui/toast'
import { buildGoodsItem, confirmedQuantity, type GoodsBatch, type StockPaperLine } from '../documents/paperLines'
import type { Paper } from '../documents/usePaper'
import { candidatesFor } from './scanRules'
import { useScanning, type Found } from './useScanning'

const MOST_BATCHES = 20

interface Surroundings {
  /** Whether something else has the user's attention, such as a sheet or a post. */
  isCovered: () => boolean
  /** Runs when scanning starts, to put away what would be in its way. */
  onStart: () => void
  reveal: (line: StockPaperLine) => unknown
}

/** Scanning batches into a stock document. */
export function useStockScanning(paper: Paper, { isCovered, onStart, reveal }: Surroundings) {
  const { kind } = paper

  async function lookUp(code: string): Promise<Found<GoodsBatch>> {
    const candidates = candidatesFor(code, await paper.findGoods(code, 0, MOST_BATCHES))
    if (!candidates.length) return { failure: translate('stockList.goodsNotFound', { code }) }
    const choices = candidates.filter((batch) => !paper.isLocked(batch) || paper.findLine(batch))
    const name = (choices[0] ?? candidates[0])?.GoodsDesc || code
    if (!choices.length) return { failure: translate('stockList.lockedGoods', { name }) }
    return { choices, message: translate('stockList.selectBatch', { name }) }
  }

  function lineFor(batch: GoodsBatch) {
    const line = paper.findLine(batch)
    const message = translate(line ? kind.texts.continueScan : 'stockList.recognized', { name: batch.GoodsDesc })
    return { line: line ?? buildGoodsItem(kind.counting, batch, 'scanned'), message }
  }

  const scanning = useScanning({
    isReady: () => paper.canEdit.value && !isCovered(),
    prepare() {
      onStart()
      return paper.checkWarehouses()
    },
    lookUp,
    failedText: () => translate('stockList.queryFail'),
    lineFor,
    reveal,
  })

  function handleScanConfirm(shown: StockPaperLine, digits: string) {
    const known = paper.findLine(shown)
    // Adding to a count continues it. A line that stands at 0 is counted from the start.
    const startsAnew = kind.counting.scan === 'sets' || !known?.quantity
    if (known && startsAnew && digits) void paper.startCount(known)
    const line = known ?? paper.addGoodsItem(shown)
    const { quantity, isCut } = confirmedQuantity(kind.counting, line, digits)
    line.quantity = quantity
    if (isCut && kind.texts.exceeds) $toast.text(translate(kind.texts.exceeds))
    scanning.confirmed(line)
  }

  return { scanning, handleScanConfirm }
}
