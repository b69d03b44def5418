import { CARD_MARKET_SECONDS } from '../../../content/tables/tunables';
import { BaseController } from '../../core/base-controller';
import type { SecondsLeft } from '../../core/durations';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { purchase } from '../../platform/pay/purchase';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { playerPorts } from '../../player/ports';
import { pbMsg } from '../../protocol/messages';
import { RedDotManager, RedDotType } from '../../ui/red-dot-manager';
import { CardController } from '../model/card-controller';
import { type CardData, rewardOfCard } from '../model/card-data';
import { marketOfferFor } from './market-offer';

/** The preference that stores in which run of the season the player last opened the market. */
const SEEN_KEY = 'card_market_seen';

/** Sells the missing cards of a season during its last days. */
@registered('MarketController')
export class MarketController extends BaseController {
  private isMarketOnline = false;
  /** Cards that were paid for, but not delivered yet. */
  private readonly paidCards = new Set<CardData>();

  static get instance(): MarketController {
    return Entry.require(MarketController);
  }

  /** Returns the seconds until the season ends, and the market with it. */
  getEndShowTime(): SecondsLeft {
    return Math.max(0, CardController.instance.curMatchEndTime - TickManager.timestamp);
  }

  marketIsOpen(): boolean {
    const isDue =
      CardController.instance.cardActivityValid && this.getEndShowTime() <= CARD_MARKET_SECONDS;
    return isDue && SDKManager.Pay.hasPay && this.buyableCards().length > 0;
  }

  /**
   * Returns the cards that can be bought, beginning with the groups that lack the fewest cards.
   * Leaves out the cards that are already paid for.
   */
  buyableCards(): CardData[] {
    return (CardController.instance.curMatchData?.groupDatas ?? [])
      .map(({ cardDatas }) =>
        cardDatas.filter((card) => card.isLocked() && !this.paidCards.has(card)),
      )
      .sort((a, b) => a.length - b.length)
      .flat();
  }

  /** Returns how many groups the chosen cards would complete. */
  getFinishGroups(cardsToAdd: readonly CardData[]): number {
    return (CardController.instance.curMatchData?.groupDatas ?? []).filter(
      (group) =>
        !group.isComplete() &&
        group.cardDatas.every((card) => !card.isLocked() || cardsToAdd.includes(card)),
    ).length;
  }

  get redDotShow(): boolean {
    return this.marketIsOpen() && PlayerPrefs.getString(SEEN_KEY, '') !== this.runId;
  }

  markSeen(): void {
    PlayerPrefs.setString(SEEN_KEY, this.runId);
    RedDotManager.sendRedDotRefresh([RedDotType.MarketView]);
  }

  /** Called each second. Reports when the market opens. */
  announceIfJustOpened(): void {
    const wasOnline = this.isMarketOnline;
    this.isMarketOnline = this.marketIsOpen();
    if (wasOnline || !this.isMarketOnline) return;
    EventManager.dispatch(EventName.MarketOnLine);
    RedDotManager.sendRedDotRefresh([RedDotType.MarketView]);
  }

  /** Lets the player buy these cards. Returns whether the player paid. */
  async buy(cards: readonly CardData[]): Promise<boolean> {
    const good = marketOfferFor(cards.length);
    if (!good || !this.marketIsOpen()) return false;
    const isPaid = await purchase(pbMsg.EnPayPointType.MARKET_CARD, good, {
      details: i18nManager.getLabel('card_market_order', [cards.length]),
      propCount: cards.length,
      rewards: cards.map(rewardOfCard),
    });
    if (isPaid) for (const card of cards) if (card.isLocked()) this.paidCards.add(card);
    return isPaid;
  }

  /**
   * Returns those of the bought cards that are still useful: the player lacks them, and either
   * their season is still running, or the purchase completes their group before the season is
   * settled.
   */
  filterStillUseful(boughtCardIds: readonly string[]): string[] {
    const cards = CardController.instance;
    return boughtCardIds.filter((id) => {
      const card = cards.getCardData(id);
      const season = cards.getMatchData(card?.matchId ?? '');
      if (!card?.isLocked() || !season || season.isSettled) return false;
      const { cardDatas = [] } = cards.getGroupOfCard(id) ?? {};
      const isComplete = cardDatas.every(
        (one) => !one.isLocked() || boughtCardIds.includes(one.id),
      );
      return isComplete || !cards.isSeasonOver(season);
    });
  }

  /**
   * Reports a delivered purchase. Call it before the cards are added to the album, because it
   * counts the groups that they complete.
   */
  reportAndClearPaidCards(cardIds: readonly string[]): void {
    const cards = cardIds.flatMap((id) => CardController.instance.getCardData(id) ?? []);
    for (const card of cards) this.paidCards.delete(card);
    playerPorts.report('diycard_buy_success', {
      card_amount: cards.length,
      card_id: cards.map(({ configData }) => configData?.showId).join('_'),
      card_group_complete: this.getFinishGroups(cards),
    });
  }

  private get runId(): string {
    return String(CardController.instance.cardActivity?.id);
  }
}

declare module '../../core/event-name' {
  interface EventPayloads {
    [EventName.MarketOnLine]: [];
  }
}
