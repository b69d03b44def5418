import { passRecords } from '../../../src/passcard/model/pass-card';
import { passOf } from '../../../src/passcard/model/pass-card-controller';
import { parseTicket, tracks, tracksOf } from '../../../src/passcard/model/pass-define';
import { CellState, isUnlocked, runIdOf } from '../../../src/passcard/model/pass-record';
import { offerOfPayId } from '../../../src/passcard/model/pass-settings';
import { unfinishedOrdersListed } from '../../../src/platform/pay/ports';
import { PlayerManager } from '../../../src/player/player-manager';
import { OrderType, ResourceType } from '../../../src/player/resource-type';
import { pbMsg } from '../../../src/protocol/messages';
import { orderGranted } from '../../../src/store/fulfilment/ports';
import { balanceOf } from '../board-snapshot';
import { defineBotFeature } from '../feature';
import { type Amounts, Ledger, resourceName } from '../ledger';
import { amountsInBooks, goodKey, type Quote, quotes } from '../paying';
import { visibleNode } from '../visible-nodes';

/**
 * Milliseconds within which paid goods must arrive. If another copy of the record replaces the copy
 * with the goods, they are delivered again, but that takes time: first the server must see the new
 * copy, then the game must ask for open orders.
 */
const DELIVERY_TIMEOUT = 86_400_000;
const { REWARD_TYPE_NATIONAL_PASS: TICKET, REWARD_TYPE_HOTSALE_CARD: STORE_CARD } =
  pbMsg.EnRewardType;
/**
 * Fen for each diamond that players get in place of paid goods that arrive too late, or that they
 * already own.
 */
const FEN_PER_DIAMOND = 10;

const runOf = (ticket: string): pbMsg.PassCardData | undefined =>
  passRecords().find((record) => runIdOf(record) === parseTicket(ticket).runId);

/** Returns the paid tracks of all passes that the player owns, as "run/track". */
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

/**
 * Returns the diamonds that the player gets for a paid track that arrives after its run is settled.
 * The player can't earn more of the track's rewards then, so the diamonds make up for the rest of
 * the price.
 */
function diamondsForLateTrack(ticket: string, fen: number): number {
  const run = runOf(ticket);
  const { name, offer } = offerOfPayId(parseTicket(ticket).payId) ?? {};
  if (!run?.isSettled || !name || !offer) return 0;
  const pass = passOf(name);
  const cells = pass
    .cellsInState(CellState.Claimed, run)
    .filter(({ track }) => tracksOf(offer).some((one) => one === track));
  const held = Ledger.of(amountsInBooks(cells.flatMap((cell) => pass.rewardsOf(cell))));
  return Math.max(0, fen / FEN_PER_DIAMOND - held.amount(resourceName(ResourceType.Diamond)));
}

/** Explains the diamonds that replace bought cards which arrived too late to be of use. */
function explainLateCards(open: Ledger, goods: Amounts, fen: number): void {
  const cards = [...goods];
  const missing = cards.filter(([name]) => open.amount(name) < 0);
  open.addAll(missing);
  const diamonds = Math.ceil((fen * missing.length) / cards.length / FEN_PER_DIAMOND);
  open.explain([[resourceName(ResourceType.Diamond), diamonds]]);
}

/**
 * Returns the quote for a second payment for a good that is sold only once. That happens if the
 * first payment seemed to have failed. The player gets diamonds from the shop instead.
 */
const quoteForRepeatedPurchase = (pid: string, fen: number): Quote | undefined =>
  [...quotes.keys()].some((key) => key.endsWith(`/${pid}`))
    ? { fen, goods: [[resourceName(ResourceType.Diamond), fen / FEN_PER_DIAMOND]] }
    : undefined;

const none: ReadonlySet<string> = new Set();

/** An order that the server has reported as paid. */
interface Payment {
  readonly fen: number;
  /** When the server reported the payment, in the world's milliseconds. */
  readonly time: number;
  readonly quote: Quote | undefined;
  /** If paid tracks of a pass were bought, a text that names them and the pass's run. */
  readonly ticket: string | undefined;
  readonly isOfCards: boolean;
  /**
   * Whether a store card was bought. The server remembers store cards itself, so they don't depend
   * on which copy of the record wins.
   */
  readonly isStoreCard: boolean;
}

/**
 * Purchases with money. Each payment must bring the offered goods, once, for the price that was
 * shown.
 */
export const feature = defineBotFeature((bot) => {
  const { temperament, tally, scope, world, operator } = bot;
  const payments = new Map<string, Payment>();
  /**
   * Paid orders that are no longer open although their goods haven't arrived, and when the bot
   * first noticed that.
   */
  const missing = new Map<string, number>();
  let stillOpen = new Set<string>();
  /** Orders whose goods are in the books. */
  let delivered = none;
  /**
   * Orders that the game has paid out, each with the player object of that time. If the app was
   * killed since, the goods may not have been saved.
   */
  const grants = new Map<string, PlayerManager>();

  scope.add(unfinishedOrdersListed, (orders) => {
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

  /**
   * Returns `known`, plus the orders that have been paid out since. If there are none, it returns
   * the same set.
   */
  function withNewOrders(known: ReadonlySet<string>): ReadonlySet<string> {
    const run = PlayerManager.instance;
    const recorded = run.userResData.getOrderIdsByType(OrderType.Store);
    // If the record lists no purchases, the player had to start again with a new record. All goods
    // of earlier purchases are then owed again.
    if (recorded.length === 0) return none;
    const fresh = recorded.filter((id) => !known.has(id));
    for (const [id, by] of grants) if (by === run && !known.has(id)) fresh.push(id);
    return fresh.length > 0 ? new Set([...known, ...fresh]) : known;
  }

  function explainPayments(open: Ledger, before: ReadonlySet<string>, owned: Set<string>): void {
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
        if (world.now - since > DELIVERY_TIMEOUT)
          open.add('fen paid without getting the goods', fen);
      }
    }
  }

  return {
    holdings: () => [[resourceName(ResourceType.Video), balanceOf(ResourceType.Video)]],
    explainsFirst: true,
    explainChangesFromNow() {
      const before = withNewOrders(delivered);
      const owned = ownedTracks();
      return (open) => explainPayments(open, before, owned);
    },
    windows: {
      till_pay_btn: (touch) => touch.tap(temperament.pays ? 'till_pay_btn' : 'till_cancel_btn'),
      coupon_btn: (touch) => touch.tap('watch_btn'),
      video_close_btn(touch) {
        // Paying players also watch videos to the end, because some offers come only after a video.
        if (!temperament.watchesVideos && !temperament.pays)
          touch.tapNow(visibleNode('video_close_btn'));
      },
    },
  };
});
