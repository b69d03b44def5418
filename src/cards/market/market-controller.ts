import { CARD_MARKET_SECONDS } from '../../../content/tables/tunables';
import { BaseController } from '../../core/base-controller';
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

/** Holds the run in which the market was last looked at. */
const SEEN_KEY = 'card_market_seen';

/** In the last days of a season, the cards that are still missing can be bought. */
@registered('MarketController')
export class MarketController extends BaseController {
  private isMarketOnline = false;
  /** Paid for, and on their way. */
  private readonly paidCards = new Set<CardData>();

  static get instance(): MarketController {
    return Entry.require(MarketController);
  }

  /** Seconds. */
  getEndShowTime(): number {
    return Math.max(0, CardController.instance.curMatchEndTime - TickManager.timestamp);
  }

  marketIsOpen(): boolean {
    const isDue =
      CardController.instance.cardActivityValid && this.getEndShowTime() <= CARD_MARKET_SECONDS;
    return isDue && SDKManager.Pay.hasPay && this.missingCards().length > 0;
  }

  /** Those of the groups that lack the fewest come first, and none that is paid for. */
  missingCards(): CardData[] {
    return (CardController.instance.curMatchData?.groupDatas ?? [])
      .map(({ cardDatas }) =>
        cardDatas.filter((card) => card.isLocked() && !this.paidCards.has(card)),
      )
      .sort((a, b) => a.length - b.length)
      .flat();
  }

  /** How many groups these cards would complete. */
  getFinishGroups(chosen: readonly CardData[]): number {
    return (CardController.instance.curMatchData?.groupDatas ?? []).filter(
      (group) =>
        !group.isComplete() &&
        group.cardDatas.every((card) => !card.isLocked() || chosen.includes(card)),
    ).length;
  }

  get redDotShow(): boolean {
    return this.marketIsOpen() && PlayerPrefs.getString(SEEN_KEY, '') !== this.run;
  }

  markSeen(): void {
    PlayerPrefs.setString(SEEN_KEY, this.run);
    RedDotManager.sendRedDotRefresh([RedDotType.MarketView]);
  }

  /** Each second. */
  checkOnline(): void {
    const wasOnline = this.isMarketOnline;
    this.isMarketOnline = this.marketIsOpen();
    if (wasOnline || !this.isMarketOnline) return;
    EventManager.dispatch(EventName.MarketOnLine);
    RedDotManager.sendRedDotRefresh([RedDotType.MarketView]);
  }

  /** Returns whether they were paid. */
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
   * Those that still bring what they were bought for: they are missing, and their season goes on, or
   * they complete a group for its settlement.
   */
  stillUseful(cardIds: readonly string[]): string[] {
    const cards = CardController.instance;
    return cardIds.filter((id) => {
      const card = cards.getCardData(id);
      const season = cards.getMatchData(card?.matchId ?? '');
      if (!card?.isLocked() || !season || season.isSettled) return false;
      const { cardDatas = [] } = cards.getGroupOfCard(id) ?? {};
      const isComplete = cardDatas.every((one) => !one.isLocked() || cardIds.includes(one.id));
      return isComplete || !cards.isSeasonOver(season);
    });
  }

  /** Before the cards are granted. */
  trackPurchase(cardIds: readonly string[]): void {
    const cards = cardIds.flatMap((id) => CardController.instance.getCardData(id) ?? []);
    for (const card of cards) this.paidCards.delete(card);
    playerPorts.report('diycard_buy_success', {
      card_amount: cards.length,
      card_id: cards.map(({ configData }) => configData?.showId).join('_'),
      card_group_complete: this.getFinishGroups(cards),
    });
  }

  private get run(): string {
    return String(CardController.instance.cardActivity?.id);
  }
}

declare module '../../core/event-name' {
  interface EventPayloads {
    [EventName.MarketOnLine]: [];
  }
}
