import { ordersFound } from '../../../src/platform/pay/ports';
import { PlayerManager } from '../../../src/player/player-manager';
import { OrderType, ResourceType } from '../../../src/player/resource-type';
import { orderGranted } from '../../../src/store/fulfilment/ports';
import { balanceOf } from '../board-snapshot';
import { defineBotFeature } from '../feature';
import { type Ledger, resource } from '../ledger';
import { goodKey, type Promised, promises } from '../paying';
import { seen } from '../visible-nodes';

/** An order that the server has reported as paid. */
interface Payment {
  readonly fen: number;
  readonly promised: Promised | undefined;
}

/** Money: each payment brings what was on offer, once, at the price that was shown. */
export const feature = defineBotFeature(({ temperament, tally, scope }) => {
  const payments = new Map<string, Payment>();
  let stillOpen = new Set<string>();
  /** Orders whose goods are in the books. */
  let delivered: ReadonlySet<string> = new Set<string>();
  /** With the run of the app that granted them: a kill takes back what it had not saved. */
  const grants = new Map<string, PlayerManager>();

  scope.add(ordersFound, (orders) => {
    stillOpen = new Set(orders.map(({ orderId }) => orderId));
    for (const { orderId, pointType, pid, amount } of orders) {
      if (payments.has(orderId)) continue;
      payments.set(orderId, { fen: amount, promised: promises.get(goodKey(pointType, pid)) });
      tally.events.add('a yuan paid', amount / 100);
    }
  });
  scope.add(orderGranted, ({ orderId }) => grants.set(orderId, PlayerManager.instance));

  /** The same set while there are none. */
  function withNewOrders(known: ReadonlySet<string>): ReadonlySet<string> {
    const run = PlayerManager.instance;
    const fresh = run.userResData.getOrderIdsByType(OrderType.Store).filter((id) => !known.has(id));
    for (const [id, by] of grants) if (by === run && !known.has(id)) fresh.push(id);
    return fresh.length > 0 ? new Set([...known, ...fresh]) : known;
  }

  function settle(open: Ledger, before: ReadonlySet<string>): void {
    delivered = withNewOrders(before);
    for (const [orderId, { fen, promised }] of payments) {
      if (before.has(orderId)) continue;
      if (delivered.has(orderId)) {
        open.explain(promised?.goods ?? []).add('fen above the price', fen - (promised?.fen ?? 0));
      } else if (!stillOpen.has(orderId)) {
        open.add('fen paid for nothing', fen);
      }
    }
  }

  return {
    holdings: () => [[resource(ResourceType.Video), balanceOf(ResourceType.Video)]],
    explainsFirst: true,
    watch() {
      const before = withNewOrders(delivered);
      return (open) => settle(open, before);
    },
    windows: {
      till_pay_btn: (touch) => touch.tap(temperament.pays ? 'till_pay_btn' : 'till_cancel_btn'),
      coupon_btn: (touch) => touch.tap('watch_btn'),
      video_close_btn(touch) {
        // Somebody who pays sits through a video that stands before the next offer.
        if (!temperament.watchesVideos && !temperament.pays) touch.tapNow(seen('video_close_btn'));
      },
    },
  };
});
