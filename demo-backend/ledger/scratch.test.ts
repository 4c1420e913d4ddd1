import { it } from 'vitest'
import { TestClient } from '../testClient'
it('x', async () => {
  for (const who of ['13800001001','13800002001','13800003001','13800004001','owner@harborlane.example']) {
    const c = new TestClient(); await c.signIn(who)
    const ts=[performance.now()]; 
    await c.object('App_V2Bagde'); ts.push(performance.now())
    await c.object('App_V2Bagde'); ts.push(performance.now())
    await c.query('App_V2AllMember',{start:0,length:10}); ts.push(performance.now())
    console.info(who, ts.slice(1).map((t,i)=>Math.round(t-ts[i]!)))
    for (const q of ['APP_StockWarningStd','APP_StockExpireWarningStd']) { const r = await c.query(q,{StoreID:'-1',GoodsDesc:'',TypeID:'-1',CateNO:'-1',ExpireStatus:'-1',start:0,length:2}); console.info(JSON.stringify(r.data)) }
  }
}, 60000)
