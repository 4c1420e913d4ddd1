import { expect, it } from 'vitest'
import { checkFigures, employeeFigures } from './checkFigures'

const written = (figures: ReturnType<typeof checkFigures>) => figures.map(({ name, value }) => `${name} ${value}`)

it.each([
  { sale: 1, work: 2, extra: 0, figures: ['saleCash 8.50', 'workCash 30'] },
  { sale: '2', work: '1', extra: '0.00', figures: ['saleCash 8.50', 'workCash 30'] },
  { sale: 3, work: 4, extra: 5, figures: ['salePerformance 8.50', 'workPerformance 30', 'surcharge 5'] },
  { sale: 0, work: 3, extra: '', figures: ['workPerformance 30'] },
  { sale: 4, work: null, extra: 5, figures: ['salePerformance 8.50', 'surcharge 5'], own: ['salePerformance 8.50'] },
])('sale kind $sale, work kind $work, surcharge $extra', ({ sale, work, extra, figures, own = figures }) => {
  const check = {
    SaleCommissionType: sale,
    SaleCommission: '8.50',
    WorkCommissionType: work,
    WorkCommission: 30,
    ExtWorkCommission: extra,
  }
  expect(written(checkFigures(check))).toEqual(figures)
  expect(written(employeeFigures(check))).toEqual(own)
})
