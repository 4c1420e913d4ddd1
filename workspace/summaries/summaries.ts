/*
 * Reads and saves work summaries, where both lists page by `start` and `length` and differ only in
 * their query.
 */
import { $frame } from '@/core/backend/frame'
import type { Summary, SummaryConfig, SummaryTexts } from './summaryItems'

interface Paging {
  start: number
  length: number
}

export const listOwnSummaries = (query: Paging) => $frame.getStdQueryData<Summary>('App_V2EmpSummary', query)

export const listStaffSummaries = (query: Paging) => $frame.getStdQueryData<Summary>('App_V2Summary', query)

export const loadSummaryConfig = () => $frame.getDataObjectData<SummaryConfig>('App_SummaryConfig')

/**
 * All four texts are required, and `fourTexts` turns absent ones into ''.
 */
export const saveSummary = (texts: SummaryTexts) => $frame.postBusiness('App_V2SummaryModify', texts)
