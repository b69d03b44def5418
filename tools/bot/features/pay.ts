import { passRecords } from '../../../src/passcard/model/pass-card';
import { passOf } from '../../../src/passcard/model/pass-card-controller';
import { parseTicket, tracks, tracksOf } from '../../../src/passcard/model/pass-define';
import { CellState, isUnlocked, runIdOf } from '../../../src/passcard/model/pass-record';
import { offerOfPayId } from '../../../src/passcard/model/pass-settings';
import { ordersFound } from '../../../src/platform/pay/ports';
import { PlayerManager } from '../../../src/player/player-manager';
import { OrderType, ResourceType } from '../../../src/player/resource-type';
import { pbMsg } from '../../../src/protocol/messages';
import { orderGranted } from '../../../src/store/fulfilment/ports';
import { balanceOf } from '../board-snapshot';
import { defineBotFeature } from '../feature';
import { type Amounts, Ledger, resourceName } from '../ledger';
import { amountsOf, goodKey, type Quote, quotes } from '../paying';
import { visibleNode } from '../visible-nodes';

/**
 * Milliseconds. The goods of a copy that has given way come again, but only when the server has seen the
 * other copy, and the game asks for orders after that.
 */
const DELIVERY_TIMEOUT = 86_400_000;
const { REWARD_TYPE_NATIONAL_PASS: TICKET, REWARD_TYPE_HOTSALE_CARD: STORE_CARD } =
  pbMsg.EnRewardType;
/** What a track costs comes back at this rate when its run is over, or has it already. */
const FEN_PER_DIAMOND = 10;

const runOf = (ticket: string): pbMsg.PassCardData | undefined =>
  passRecords().find((record) => runIdOf(record) === parseTicket(ticket).runId);

/** The paid tracks that the player has now. */
const ownedTracks = (): Set<string> =>
  new Set(
    passRecords().flatMap((run) =>
      tracks.filter((track) => isUnlocked(run, track)).map((track) => `${runIdOf(run)}/${track}`),
    ),
  );

const tracksFor = (ticket: string): string[] => {
  const { payId, runId } = parseTicket(ticket);
  const { offer } = offerOfPayId(payId) ?? {};
  return offer ? tracksOf(offer).map((track) => `${runId}/${track}`) : [];
};

/** What comes with a track that is worth less than its price, since nobody can play for it any more. */
function diamondsForLateTrack(ticket: string, fen: number): number {
  const run = runOf(ticket);
  const { name, offer } = offerOfPayId(parseTicket(ticket).payId) ?? {};
  if (!run?.isSettled || !name || !offer) return 0;
  const pass = passOf(name);
  const cells = pass
    .cellsIn(CellState.Claimed, run)
    .filter(({ track }) => tracksOf(offer).some((one) => one === track));
  const held = Ledger.of(amountsOf(cells.flatMap((cell) => pass.rewardsOf(cell))));
  return Math.max(0, fen / FEN_PER_DIAMOND - held.amount(resourceName(ResourceType.Diamond)));
}

/** A card that came too late to be of use is paid back. */
function explainLateCards(open: Ledger, goods: Amounts, fen: number): void {
  const cards = [...goods];
  const missing = cards.filter(([name]) => open.amount(name) < 0);
  open.addAll(missing);
  const diamonds = Math.ceil((fen * missing.length) / cards.length / FEN_PER_DIAMOND);
  open.explain([[resourceName(ResourceType.Diamond), diamonds]]);
}

/**
 * What is sold once and was the player's already: its buyer took the first payment for failed. It comes
 * as diamonds from the shop.
 */
const quoteForRepeatedPurchase = (pid: string, fen: number): Quote | undefined =>
  [...quotes.keys()].some((key) => key.endsWith(`/${pid}`))
    ? { fen, goods: [[resourceName(ResourceType.Diamond), fen / FEN_PER_DIAMOND]] }
    : undefined;

const none: ReadonlySet<string> = new Set();

/** An order that the server has reported as paid. */
interface Payment {
  readonly fen: number;
  /** In the world's milliseconds. */
  readonly time: number;
  readonly quote: Quote | undefined;
  /** Names the track of a pass, and the run that it is for. */
  readonly ticket: string | undefined;
  readonly isOfCards: boolean;
  /** The server keeps it, whichever copy of the record stays. */
  readonly isStoreCard: boolean;
}

/** Money: each payment brings what was on offer, once, at the price that was shown. */
export const feature = defineBotFeature((bot) => {
  const { temperament, tally, scope, world, operator } = bot;
  const payments = new Map<string, Payment>();
  /** Since when there is neither an order nor its goods. */
  const missing = new Map<string, number>();
  let stillOpen = new Set<string>();
  /** Orders whose goods are in the books. */
  let delivered = none;
  /** With the run of the app that granted them: a kill takes back what it had not saved. */
  const grants = new Map<string, PlayerManager>();

  scope.add(ordersFound, (orders) => {
    if (!bot.isPlaying) return;
    stillOpen = new Set(orders.map(({ orderId }) => orderId));
    for (const { orderId, pointType, pid, amount, rewards } of orders) {
      if (payments.has(orderId)) continue;
      const quote = quotes.get(goodKey(pointType, pid)) ?? quoteForRepeatedPurchase(pid, amount);
      const ticket = rewards.find(({ type }) => type === TICKET)?.itemId;
      const isOfCards = pointType === pbMsg.EnPayPointType.MARKET_CARD;
      const isStoreCard = rewards.some(({ type }) => type === STORE_CARD);
      const payment = { fen: amount, time: world.now, quote, ticket, isOfCards, isStoreCard };
      payments.set(orderId, payment);
      tally.events.add('a yuan paid', amount / 100);
    }
  });
  scope.add(orderGranted, ({ orderId }) => {
    if (bot.isPlaying) grants.set(orderId, PlayerManager.instance);
  });

  /** The same set while there are none. */
  function withNewOrders(known: ReadonlySet<string>): ReadonlySet<string> {
    const run = PlayerManager.instance;
    const recorded = run.userResData.getOrderIdsByType(OrderType.Store);
    // The player had to begin anew, and is owed what an earlier record had.
    if (recorded.length === 0) return none;
    const fresh = recorded.filter((id) => !known.has(id));
    for (const [id, by] of grants) if (by === run && !known.has(id)) fresh.push(id);
    return fresh.length > 0 ? new Set([...known, ...fresh]) : known;
  }

  function settle(open: Ledger, before: ReadonlySet<string>, owned: Set<string>): void {
    delivered = withNewOrders(before);
    for (const [orderId, payment] of payments) {
      const { fen, time, quote, ticket, isOfCards, isStoreCard } = payment;
      if (delivered.has(orderId) || stillOpen.has(orderId)) missing.delete(orderId);
      if (before.has(orderId)) continue;
      if (delivered.has(orderId)) {
        open.explain(quote?.goods ?? []).add('fen above the price', fen - (quote?.fen ?? 0));
        if (quote && isOfCards) explainLateCards(open, quote.goods, fen);
        if (!ticket) continue;
        const bought = tracksFor(ticket);
        const isLost = !runOf(ticket) || bought.every((track) => owned.has(track));
        for (const track of bought) owned.add(track);
        const diamonds = isLost ? fen / FEN_PER_DIAMOND : diamondsForLateTrack(ticket, fen);
        open.explain([[resourceName(ResourceType.Diamond), diamonds]]);
      } else if (!isStoreCard && !stillOpen.has(orderId) && !operator.hasForgotten(time)) {
        const since = missing.get(orderId) ?? world.now;
        missing.set(orderId, since);
        if (world.now - since > DELIVERY_TIMEOUT) open.add('fen paid for nothing', fen);
      }
    }
  }

  return {
    holdings: () => [[resourceName(ResourceType.Video), balanceOf(ResourceType.Video)]],
    explainsFirst: true,
    watch() {
      const before = withNewOrders(delivered);
      const owned = ownedTracks();
      return (open) => settle(open, before, owned);
    },
    windows: {
      till_pay_btn: (touch) => touch.tap(temperament.pays ? 'till_pay_btn' : 'till_cancel_btn'),
      coupon_btn: (touch) => touch.tap('watch_btn'),
      video_close_btn(touch) {
        // Somebody who pays sits through a video that stands before the next offer.
        if (!temperament.watchesVideos && !temperament.pays)
          touch.tapNow(visibleNode('video_close_btn'));
      },
    },
  };
});
