import type { QueryResult } from '@/core/backend/frame'

/** Some queries put their row count beside the rows, or leave out either. An unknown count becomes 0. */
export const withRowCount = <Row>(reply: Partial<QueryResult<Row>> & { RowsCount?: number }): QueryResult<Row> => ({
  StdQuery: reply.StdQuery ?? [],
  StdQuerySum: { RowsCount: reply.StdQuerySum?.RowsCount || reply.RowsCount || 0 },
})
