import { HotsellModel } from '../../config/models';
import { tunables } from '../../config/tunables';
import { BaseController } from '../../core/base-controller';
import { DAY } from '../../core/calendar-time';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { isBeginner } from '../../guide/guide-gates';
import { purchase } from '../../platform/pay/purchase';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { playerHooks } from '../../player/ports';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import {
  CardId,
  type StoreCard,
  StoreCardView,
  vipRowIds,
  WEEKLY_PASS_BUTTON,
  type WEEKLY_PASS_TRIGGER_SCENE,
} from './card-defines';

const { STORE_CARD_AD, STORE_CARD_TRY, STORE_CARD_VIP, STORE_CARD_WEEK } = pbMsg.EnStoreCardType;

/** The row in the hot-sale table whose `Weight` decides the position of each card in the store. */
const weightRows: Readonly<Partial<Record<StoreCardView, string>>> = {
  [StoreCardView.Try]: CardId.trial,
  [StoreCardView.Vip]: CardId.week,
  [StoreCardView.Ad]: CardId.skipAd,
  [StoreCardView.WeelyPass]: CardId.weeklyPass,
};

/**
 * The player's store cards, and the rights that they give. Only the server starts and extends
 * cards.
 */
@registered('StoreHotSaleController')
export class StoreHotSaleController extends BaseController {
  /** The cards from the login's reply, which arrives before this controller exists. */
  static loginNsStoreCardData: pbMsg.NsStoreCardData | null = null;

  private readonly storeCardDatas = new Map<number, pbMsg.StoreCardData>();
  private hadTrial = false;

  static get instance(): StoreHotSaleController {
    return Entry.require(StoreHotSaleController);
  }

  protected override onInit(): void {
    this.mergeCardsIntoRecord(PlayerManager.instance.userData.shopData.storeCards);
    this.mergeCardsIntoRecord(StoreHotSaleController.loginNsStoreCardData?.list ?? []);
    this.scope.add(playerHooks.secondPassed, () => this.announceIfTrialEnded());
  }

  /** Takes over the cards that the server has sent, saves them, and updates the screens. */
  updateStoreCardDatas({ list }: Pick<pbMsg.NsStoreCardData, 'list'>): void {
    // First counts the energy that has recovered under the old cards, because a renewed pass no
    // longer contains its earlier days.
    PlayerManager.instance.userResData.countPower();
    this.mergeCardsIntoRecord(list);
    PlayerManager.sync();
    EventManager.dispatch(EventName.HOT_SALE_UPDATE);
    EventManager.dispatch(EventName.UPDATE_BUTTONS);
  }

  /** Seconds until the card ends; below 0 if it has ended or the player never had one. */
  cardSecondsLeft(type: pbMsg.EnStoreCardType): number {
    return (this.storeCardDatas.get(type)?.endTime ?? -1) - TickManager.timestamp;
  }

  /** Whether the player has a trial card that hasn't ended. */
  isTryCardValid(): boolean {
    return this.cardSecondsLeft(STORE_CARD_TRY) > 0;
  }
  /** Whether the player has ever had the trial card. */
  isTryCardBuied(): boolean {
    return this.hasEverOwned(STORE_CARD_TRY);
  }
  isSkipAdCardValid(): boolean {
    return this.hasEverOwned(STORE_CARD_AD);
  }
  isVipValid(): boolean {
    return this.cardSecondsLeft(STORE_CARD_VIP) > 0;
  }
  /** Unlike the other cards, the weekly pass is still valid when 0 seconds are left. */
  isWeeklyPassValid(): boolean {
    return this.cardSecondsLeft(STORE_CARD_WEEK) >= 0;
  }
  canSkipAd(): boolean {
    return this.isSkipAdCardValid() || this.isTryCardValid();
  }
  /** Whether the player has the VIP rights, thanks to a VIP card or a trial card. */
  hasRights(): boolean {
    return this.isVipValid() || this.isTryCardValid();
  }

  /** The player's last VIP card, even if it has ended. */
  vipCardInfo(): pbMsg.StoreCardData | undefined {
    return this.storeCardDatas.get(STORE_CARD_VIP);
  }
  lastOwnedWeeklyPass(): pbMsg.StoreCardData | undefined {
    return this.storeCardDatas.get(STORE_CARD_WEEK);
  }

  /** Days until the VIP card ends, rounded up. */
  daysToOverdue(): number {
    return Math.max(0, Math.ceil(this.cardSecondsLeft(STORE_CARD_VIP) / DAY));
  }

  // ---- offers ----

  isWeeklyPassOffered(): boolean {
    return SDKManager.Pay.hasPay && PlayerManager.instance.userData.level > tunables.sideOfferLevel;
  }

  townViewHotSaleButtonVisible(): boolean {
    return !isBeginner() && !this.ownsVipAndSkipAd;
  }

  /** Returns the first card that the player lacks, or the weekly pass. */
  cardToOffer(): StoreCardView {
    if (!this.isTryCardBuied()) return StoreCardView.Try;
    if (!this.isVipValid()) return StoreCardView.Vip;
    return this.isSkipAdCardValid() ? StoreCardView.WeelyPass : StoreCardView.Ad;
  }

  /**
   * Whether the store lists the card. The trial card is missing after its end, and for players who
   * have the VIP and skip-ad cards anyway.
   */
  isListedInStore(view: StoreCardView): boolean {
    if (view === StoreCardView.Try) {
      return this.isTryCardValid() || !(this.isTryCardBuied() || this.ownsVipAndSkipAd);
    }
    return view !== StoreCardView.WeelyPass || this.isWeeklyPassOffered();
  }

  isCardOwned(view: StoreCardView): boolean {
    if (view === StoreCardView.Try) return this.isTryCardBuied();
    if (view === StoreCardView.Ad) return this.isSkipAdCardValid();
    return view === StoreCardView.WeelyPass ? this.isWeeklyPassValid() : this.isVipValid();
  }

  /**
   * Returns the weight by which the store sorts the cards. Cards that the player lacks come first.
   */
  weightForView(view: StoreCardView): number {
    const row = HotsellModel.getModelById(weightRows[view] ?? '');
    if (!row) return 0;
    if (!this.isCardOwned(view)) return row.Weight + 100;
    return row.Weight + (view === StoreCardView.Vip ? 10 : 0);
  }

  // ---- purchases: each function returns whether the player paid ----

  buyTryCard(): Promise<boolean> {
    return buyCard(CardId.trial, 'card_trial');
  }
  /** Buys the card with which the player no longer has to watch videos. */
  buySkipCard(): Promise<boolean> {
    return buyCard(CardId.skipAd, 'card_ad');
  }
  buyVip(duration: StoreCard): Promise<boolean> {
    return buyCard(vipRowIds[duration], 'card_vip_order');
  }

  async buyWeeklyPass(scene: WEEKLY_PASS_TRIGGER_SCENE): Promise<boolean> {
    const button = this.lastOwnedWeeklyPass() ? WEEKLY_PASS_BUTTON.renewal : WEEKLY_PASS_BUTTON.pay;
    if (!(await buyCard(CardId.weeklyPass, 'card_pass'))) return false;
    SDKManager.Analytics.trackEvent('weeklybonus_buy_success')
      .parameter('btn_type', button)
      .parameter('click_scene', scene)
      .flush();
    return true;
  }

  private get ownsVipAndSkipAd(): boolean {
    return this.isVipValid() && this.isSkipAdCardValid();
  }

  private mergeCardsIntoRecord(cards: readonly pbMsg.StoreCardData[]): void {
    for (const card of cards) {
      const held = this.storeCardDatas.get(card.cardType);
      // Of two cards of the same type, the one that ends later is kept. A server that was restored
      // from a backup may send an outdated card until it has received this player's record.
      if (!held || held.endTime <= card.endTime) this.storeCardDatas.set(card.cardType, card);
    }
    PlayerManager.instance.userData.shopData.storeCards = [...this.storeCardDatas.values()];
  }

  private hasEverOwned(type: pbMsg.EnStoreCardType): boolean {
    return (this.storeCardDatas.get(type)?.startTime ?? 0) > 0;
  }

  private announceIfTrialEnded(): void {
    const { hadTrial } = this;
    this.hadTrial = this.isTryCardValid();
    if (hadTrial && !this.hadTrial) EventManager.dispatch(EventName.TRY_CARD_OVERDUE);
  }
}

/** Starts the purchase of a card. `name` is the text key for the order's description. */
async function buyCard(id: string, name: string): Promise<boolean> {
  const row = HotsellModel.getModelById(id);
  const details = i18nManager.getLabel(name);
  if (!row) return false;
  const options = { details, goods: rewardsOfProps(row.props) };
  return purchase(pbMsg.EnPayPointType.POINT_HOT_SELL, row, options);
}
