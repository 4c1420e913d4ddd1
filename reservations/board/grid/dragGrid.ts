import type { Code } from '@/core/values/codes'
import { dayWindow, isCancelled, overlaps, reservesOf, slotLength, spanOf, stateOf, stepsOf } from '../reserveRules'
import type { ReserveEmployee, ReserveMove, ReserveRecord, ReserveStoreInfo } from '../reserves'
import { dateTimeText, type Moment } from '../wallClock'

/** Column, first row and number of rows. Columns and rows count from 0. */
export interface Place {
  x: number
  y: number
  h: number
}

export interface GridBlock<Reserve> extends Place {
  /** The key by which the grid knows the block. */
  i: Code
  w: 1
  /** An appointment that has begun can be neither moved nor resized. */
  static: boolean
  reserve: Reserve
}

export interface DragGrid<Reserve> {
  /** The minutes of one row. */
  step: number
  /** The time of each row. The last one is the end of the board, and its row stays empty. */
  labels: Moment[]
  /** The employee of each column. */
  columns: ReserveEmployee[]
  blocks: GridBlock<Reserve>[]
}

/** A time between two labels belongs to the later one. Every appointment gets at least one row on the board. */
function rowsOf(labels: Moment[], reserve: ReserveRecord) {
  const last = labels.length - 1
  const rowOf = (moment: Moment) => Math.min(last, labels.filter((label) => label < moment).length)
  const { begin, end } = spanOf(reserve)
  const y = Math.min(rowOf(begin), last - 1)
  return { begin: y, end: Math.max(y + 1, rowOf(end)) }
}

/**
 * The grid cannot stack blocks: it would push one of them down to a wrong time. So an employee whose blocks would share
 * a row gets a further column for them.
 */
export function buildDragGrid<Reserve extends ReserveRecord>(
  storeInfo: ReserveStoreInfo,
  employees: ReserveEmployee[],
  reserves: Reserve[],
  day: string,
): DragGrid<Reserve> {
  const window = dayWindow(storeInfo, day)
  const step = slotLength(storeInfo, 30)
  const grid: DragGrid<Reserve> = { step, labels: [...stepsOf(window, step), window.end], columns: [], blocks: [] }
  if (grid.labels.length < 2) return grid

  for (const employee of employees) {
    const first = grid.columns.push(employee) - 1
    const own = reservesOf(reserves, employee.EmployeeID)
    for (const reserve of own.sort((a, b) => Number(isCancelled(a)) - Number(isCancelled(b)))) {
      const rows = rowsOf(grid.labels, reserve)
      const inTheWay = grid.blocks.filter(({ y, h }) => overlaps(rows, { begin: y, end: y + h }))
      let x = first
      while (inTheWay.some((block) => block.x === x)) x++
      grid.columns[x] = employee
      const hasBegun = ['inService', 'completed'].includes(stateOf(reserve))
      const h = rows.end - rows.begin
      grid.blocks.push({ i: reserve.PaperNO, x, y: rows.begin, w: 1, h, static: hasBegun, reserve })
    }
  }
  return grid
}

/**
 * What to post after a block was dragged or resized to a place, or `undefined` if it is where it was. A move shifts the
 * real times by the rows moved, so that an appointment between two labels keeps its minutes and its length.
 */
export function moveTo(
  { step, labels, columns }: DragGrid<unknown>,
  block: GridBlock<ReserveRecord>,
  { x, y, h }: Place,
): ReserveMove | undefined {
  const { PaperNO } = block.reserve
  const { begin, end } = spanOf(block.reserve)
  if (h !== block.h) return { PaperNO, BegDate: dateTimeText(begin), EndDate: dateTimeText(labels[y + h]) }
  if (x === block.x && y === block.y) return
  const shift = (y - block.y) * step
  const { EmployeeID } = columns[x]
  return { PaperNO, BegDate: dateTimeText(begin + shift), EndDate: dateTimeText(end + shift), EmployeeID }
}
