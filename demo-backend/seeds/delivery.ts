/*
 * Makes up the member and delivery fields of an order from its age and the way it reaches the
 * customer.
 */
import type { Delivery, Member, Order } from '../model'
import { addMinutes } from '../storeTime'
import type { Scene } from './timeline'

/** An order made on the phone: 1 is brought, 2 is fetched, 4 is sent by post. What is older than an hour has arrived. */
export function fromPhone(
  { random, now, text }: Scene,
  { MemberID, UserName, Mobile }: Member,
  at: string,
  DistributionType: 1 | 2 | 4,
): Pick<Order, 'MemberID' | 'DistributionType' | 'delivery'> {
  // Compares the times as text; an order exactly an hour old no longer counts as under way.
  const isUnderWay = at > addMinutes(now, -60)
  const failed = DistributionType === 1 && !isUnderWay && random.chance(0.05)
  // A failed delivery gets tag 99, a reason and no finish date; one that arrived gets 20 and ends
  // 38 minutes after the order.
  const delivery: Delivery = {
    DeliveryTag: failed ? 99 : !isUnderWay ? 20 : DistributionType === 2 ? 0 : random.int(0, 2),
    DeliverException: failed ? text('附近没有骑手', 'No rider nearby') : '',
    DeliverDate: random.chance(0.3) ? addMinutes(at, 60) : '',
    DeliveryFinishDate: isUnderWay || failed ? '' : addMinutes(at, 38),
    Name: UserName,
    Mobile,
    Address: text('江城市', 'Old Port'),
    AddressName: random.pick(text('书院路9号,滨江花园3栋,环城东路77号', '5 Example Row,18 Sample Lane').split(',')),
    Area: text(`${random.int(1, 12)}楼`, `Apt ${random.int(1, 12)}`),
  }
  return { MemberID, DistributionType, delivery }
}
