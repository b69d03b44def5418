/*
 * Shows how long the VIP card still runs, what it gives each day and which days are claimed, and
 * turns taps into claims. The whole display is redrawn by refresh, which reads the card and its
 * days anew on opening, on a sale update, after a claim attempt and once a second. The claim
 * button and the calendar cells share one path, claimOrExplain, which either claims the day or
 * points to the reason why it can't.
 */
import { CalendarTime } from '../../core/calendar-time';
import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { tip } from '../../core/tips-manager';
import { fade, Label, Layout, Node, Prefab, registered, ScrollView, tween } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import { BaseView, ChildView, PLButton, pulseOnce } from '../../ui';
import { pictureWithAmount } from '../shop/offer';
import { OfferScene } from '../shop/offer-scene';
import { StoreCardView } from './card-defines';
import { StoreHotSaleController } from './store-hot-sale-controller';
import { StoreHotSaleQuickViewController } from './store-hot-sale-quick-view-controller';
import {
  canClaimMissedVipDay,
  claimVipDayByVideo,
  isVideoWatchedFor,
  isVipDailyRewardClaimedIn,
  isVipRewardWaiting,
  requestGetStoreCardReward,
  type VipDay,
  vipDailyInfos,
  vipDailyRewards,
} from './vip-reward';

const { STORE_CARD_VIP } = pbMsg.EnStoreCardType;

/** The VIP card's daily reward, and a calendar in which the player can claim missed days. */
@registered('VipRewardView')
export class VipRewardView extends BaseView {
  private readonly parts = this.needs({
    scene: Node,
    tiles: Node,
    term: Label,
    calendar: ScrollView,
    content: Node,
    claim_btn: PLButton,
    card_btn: PLButton,
    card_text: Label,
    vip_day: Prefab,
  });
  private readonly scene = this.addChildView(new OfferScene());
  /**
   * The cell at an index shows the day at the same index in the list from vipDailyInfos, so after
   * a refresh it may stand for another day. Cells are added but not removed.
   */
  private readonly cells: DayCell[] = [];
  /**
   * True while a request or a video is under way, so that another tap starts no second claim.
   */
  private isClaiming = false;
  /**
   * Today's cell in the calendar, to which the list has scrolled. When another cell becomes
   * today's, at midnight or at the end of the VIP card, the list scrolls again.
   */
  private today: DayCell | null = null;

  override viewPrefabDirectory(): string {
    return 'remote/-views/store';
  }

  protected override onInit(): void {
    const { scene, tiles, claim_btn, card_btn } = this.parts;
    this.scene.bindNode(scene);
    this.scene.showLook({ role: 'honey', npc: 'npc1', emblem: 'emblem/vip' });
    const perks = vipDailyRewards().map(pictureWithAmount);
    this.scene.showPerks(tiles, perks);
    // The time is read at the tap, not here, so a window left open past midnight claims the new
    // day.
    claim_btn.onTouchEnd = () => void this.claimOrExplain(TickManager.timestamp);
    card_btn.onTouchEnd = () =>
      Entry.require(StoreHotSaleQuickViewController).offerCard(StoreCardView.Vip);
    this.addEventListener(EventName.HOT_SALE_UPDATE, this.refresh);
    // Midnight or the end of the card can come while the window is open.
    this.eachSecond(() => this.refresh());
  }

  protected override onOpen(): void {
    // Forgetting the cell makes the refresh scroll to today again, even if the player had scrolled
    // away before closing the window.
    this.today = null;
    this.refresh();
  }

  private refresh(): void {
    if (!this.isActive()) return;
    const { term, claim_btn, card_btn, card_text } = this.parts;
    const left = StoreHotSaleController.instance.cardSecondsLeft(STORE_CARD_VIP);
    const time = TickManager.formatActivityButtonTime(left, true);
    term.string = i18nManager.getLabel(left > 0 ? 'vip_time_left' : 'vip_none', [time]);
    // The claim button takes the place of the card button while a reward waits. Without a valid
    // card none waits, so the card button is there for claimOrExplain to pulse.
    fade(claim_btn.node, isVipRewardWaiting());
    fade(card_btn.node, !isVipRewardWaiting());
    card_text.string = i18nManager.getLabel(left > 0 ? 'vip_renew' : 'vip_buy');
    const days = vipDailyInfos();
    for (const [index, day] of days.entries()) (this.cells[index] ?? this.addCell()).showDay(day);
    // If the list shrinks from 40 days to 30, cells 30 to 39 are hidden and kept, and showDay
    // shows them again when the list grows.
    for (const cell of this.cells.slice(days.length)) cell.hide();
    // For a card that began three days ago, today is at index 3, and after midnight at index 4,
    // which is another cell and so causes a scroll. If no day is today's, findIndex gives -1, no
    // cell has that index, and null is passed.
    this.scrollToToday(
      this.cells[days.findIndex(({ time }) => TickManager.isTimeToday(time))] ?? null,
    );
  }

  private scrollToToday(cell: DayCell | null): void {
    // Since refresh runs every second, scrolling without this check would keep pulling the list
    // away from where the player moved it.
    if (cell === this.today) return;
    this.today = cell;
    // Cells may just have been added or shown, so they need their places before the list can
    // scroll to one.
    this.parts.content.component(Layout).updateLayout();
    if (cell) this.parts.calendar.scrollToNode(cell.node);
  }

  private addCell(): DayCell {
    const node = this.parts.vip_day.instantiate();
    this.parts.content.addChild(node);
    const cell = this.addChildView(
      new DayCell((claimDate) => void this.claimOrExplain(claimDate)),
    ).bindNode(node);
    this.cells.push(cell);
    return cell;
  }

  private async claimOrExplain(claimDate: number): Promise<void> {
    if (this.isClaiming) return;
    if (!StoreHotSaleController.instance.isVipValid()) {
      pulseOnce(this.parts.card_btn.node);
      return;
    }
    // There is nothing to claim on this day. The list of rewards pulses instead, because it shows
    // what each day gives.
    if (claimDate > TickManager.timestamp || isVipDailyRewardClaimedIn(claimDate)) {
      pulseOnce(this.parts.tiles);
      return;
    }
    const isToday = TickManager.isTimeToday(claimDate);
    if (!isToday && !canClaimMissedVipDay(claimDate)) {
      tip('vip_made_up_today');
      return;
    }
    this.isClaiming = true;
    const isClaimed = await (isToday
      ? requestGetStoreCardReward(claimDate)
      : claimVipDayByVideo(claimDate));
    this.isClaiming = false;
    // For a missed day without a watched video, no request was sent, for example because the
    // player left the video early, so there is no failure to report.
    if (!isClaimed && (isToday || isVideoWatchedFor(claimDate))) tip('vip_failed');
    this.refresh();
    // Today's reward is the reason for the visit, so the window closes.
    if (isClaimed && isToday) this.close();
  }
}

class DayCell extends ChildView {
  private readonly parts = this.needs({
    date: Label,
    gift: Node,
    today: Node,
    tick: Node,
    lock: Node,
    make_up: Node,
  });
  /**
   * The state that the gift's opacity last stood for. As showDay runs every second, comparing with
   * it keeps the tween from starting again each time.
   */
  private isClaimed = false;

  constructor(private readonly claim: (claimDate: number) => void) {
    super();
  }

  showDay({ time, claimed, valid }: VipDay): void {
    const { date, gift, today, tick, lock, make_up } = this.parts;
    // Times of days are in seconds, but CalendarTime takes milliseconds. Its months count from 0,
    // so monthIndex 2 and day 5 become "3/5".
    const { monthIndex, day } = new CalendarTime(time * 1000);
    const isToday = TickManager.isTimeToday(time);
    const isOpen = valid && !claimed && time <= TickManager.timestamp;
    this.show();
    date.string = isToday ? i18nManager.getLabel('vip_today') : `${monthIndex + 1}/${day}`;
    if (this.isClaimed !== claimed) {
      // A gift that wasn't on screen changes at once, so opening the window shows no fading.
      tween(gift)
        .to(gift.wasVisibleLastFrame ? 0.15 : 0, { opacity: claimed ? 110 : 255 })
        .start();
    }
    this.isClaimed = claimed;
    fade(today, isToday);
    fade(tick, claimed);
    fade(lock, !valid);
    fade(make_up, isOpen && !isToday);
    // Set on every call, because the cell may now show another day and must claim that one.
    this.node.component(PLButton).onTouchEnd = () => this.claim(time);
  }
}
