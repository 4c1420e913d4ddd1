import { expect, it } from 'vitest'
import { loadedLine } from './paperLines'
import { contentOf, mergePapers } from './paperVersions'
import { newPaper, stockTake } from './paperKinds'

type Take = [StockNO: string, ...lines: string[]]

/** A stock-take of one warehouse. A line is "product counted/book stock". */
const stockTakeOf = (StockNO: string, ...lines: string[]) =>
  contentOf(
    { ...newPaper(stockTake), StockNO },
    lines.map((line) => {
      const [GoodsID = '', Number, BookQty] = line.split(/[ /]/)
      return loadedLine(stockTake.counting, { GoodsID, Number, BookQty })
    }),
  )

it.each<[string, edited: Take, stored: Take, result: string[]]>([
  ['both count anew, with a sale in between', ['H1', 'A 6/10'], ['H1', 'A 7/9'], ['H1', 'A 7/9', 'A: 6 → 7']],
  ['both count new goods', ['H1', 'A 5/10', 'B 5/9'], ['H1', 'A 5/10', 'B 5/9'], ['H1', 'A 5/10', 'B 5/9', 'B: 5 → 5']],
  ['only a colleague counts anew', ['H1', 'A 5/10'], ['H1', 'A 7/9', 'B 1/1'], ['H1', 'A 7/9', 'B 1/1']],
  ['the user chooses another warehouse', ['H2', 'C 1/1'], ['H1', 'A 5/10', 'B 1/1'], ['H2', 'C 1/1']],
  ['a colleague chooses another warehouse', ['H1', 'A 5/10', 'B 1/1'], ['H2', 'C 1/1'], ['H2', 'C 1/1']],
])('%s', (_case, edited, stored, result) => {
  const versions = { edited: stockTakeOf(...edited), stored: stockTakeOf(...stored) }
  const { header, lines, clashes } = mergePapers({ opened: stockTakeOf('H1', 'A 5/10'), ...versions })
  const texts = lines.map(({ GoodsID, quantity, BookQty }) => `${GoodsID} ${quantity}/${BookQty}`)
  const told = clashes.map((clash) => clash.replace(/[\u2066-\u2069]/g, ''))
  expect([header.StockNO, ...texts, ...told]).toEqual(result)
})
