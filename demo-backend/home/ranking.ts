import type { RankingRecord } from '@/controls/ranking/ranking'
import { isManager } from '../access'
import { firstTopUps } from '../ledger/figures'
import { averageTransaction, staffIn } from '../reports/employees'
import { answerQuery } from '../server'

// The best first: whoever did the most work, and then whoever sold the most.
answerQuery<RankingRecord>('App_V2Top', 'staff', ({ StoreID, beginDate, endDate }, data, caller) =>
  staffIn(data, { BegDate: beginDate, EndDate: endDate, StoreID })
    .filter(({ employee }) => employee.Tag === 0)
    .map(({ employee: { EmployeeID, UserName }, lines, own }) => {
      const scope = { BegDate: beginDate, EndDate: endDate, StoreID, EmployeeID }
      return {
        RowID: EmployeeID,
        EmployeeID,
        UserName,
        MemberCount: own.MemberCount,
        NonMemberCount: own.NonMemberCount,
        FristDebitCardMember: firstTopUps(data, scope).length,
        Qtys: own.Items,
        AVGPrice: averageTransaction(lines),
        // As in the pay reports, only managers see what others earn in money.
        ...((isManager(caller.employee) || EmployeeID === caller.employee.EmployeeID) && {
          Cash: own.WorkCashTotalAmount,
          WorkCommissionItem: own.WorkCommissionItem,
        }),
        SaleCommission3_4: own.SaleCommissionTotalAmount3_4,
        WorkCommission3_4: own.WorkCommissionTotalAmount3_4,
      }
    })
    .sort((a, b) => b.WorkCommission3_4 - a.WorkCommission3_4 || b.SaleCommission3_4 - a.SaleCommission3_4),
)
