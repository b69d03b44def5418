import { EventName } from '../../../core/event-name';
import { i18nManager } from '../../../core/i18n-manager';
import { tip } from '../../../core/tips-manager';
import { fade, Label, Node, registered, tween } from '../../../engine';
import { GuideTrigger } from '../../../guide/guide-trigger';
import { showRewards } from '../../../player/show-rewards';
import { PLButton, pulseOnce } from '../../../ui';
import { EventView } from '../../common/event-view';
import { isOwnUserId } from '../../common/match/own-racer';
import { CandyController } from '../candy-controller';
import type { CandyPopRewardViewController } from '../candy-windows';
import type { CandyRoom } from '../match-room-data';
import { showPrize } from './racer-look';

/**
 * Shows a room's two rewards: a free one for all players who arrive, and a big one for the first
 * player who pays its price in candy.
 */
@registered('CandyPopRewardView')
export class CandyPopRewardView extends EventView<number> {
  declare viewController: CandyPopRewardViewController;
  private readonly parts = this.needs({
    title: Label,
    houses: Node,
    freeItem: PLButton,
    expensiveItem: PLButton,
    chosen: Node,
    cost_num: Label,
    detail_num: Label,
    tip: Label,
    go_btn: PLButton,
    go_label: Label,
  });
  private readonly candy = CandyController.instance;
  private isSelected = false;
  /**
   * Whether the free reward is on its way to the player, or the server is being asked for the big
   * reward.
   */
  isBusy = false;

  private get shownRoom(): CandyRoom | undefined {
    return this.candy.matchRoomData.room(this.param);
  }

  /** Number of rooms from the player to this room. It is positive while the room is still ahead. */
  private get roomsFromPlayer(): number {
    return this.param - this.candy.candyData.currentRoomId;
  }

  protected override onInit(): void {
    super.onInit();
    const { freeItem, expensiveItem, go_btn } = this.parts;
    freeItem.onTouchEnd = () => this.claimFreeRewardOrExplain();
    expensiveItem.onTouchEnd = () => this.toggleSelectionOrExplain();
    go_btn.chooseActionOnPress(() => {
      const action = this.isSelected ? () => this.buyBigRewardAndClose() : () => this.close();
      return () => this.isBusy || action();
    });
    this.addEventListener(
      EventName.CANDY_DATA_CAHNGE,
      () => this.isActive() && this.redrawAfterChange(),
    );
  }

  protected override onOpen(roomId: number): void {
    super.onOpen(roomId);
    const { parts, shownRoom } = this;
    this.isSelected = false;
    parts.title.string = i18nManager.getLabel(`candy_room_${roomId}`);
    for (const [index, house] of parts.houses.children.entries()) {
      house.active = index + 1 === roomId;
    }
    showPrize(parts.freeItem.node, shownRoom?.freeReward ?? '');
    showPrize(parts.expensiveItem.node, shownRoom?.bigReward ?? '');
    this.updateView();
  }

  protected override onOpenAnimationComplete(): void {
    if (this.roomsFromPlayer !== 0 || !this.candy.hasFreeReward) return;
    if (!GuideTrigger.run('CandyFirstCheckPointChecker')) void this.claimAndShowFreeReward();
  }

  async claimAndShowFreeReward(): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    await tween(this.parts.freeItem.node)
      .delay(0.25)
      .to(0.15, { scale: 0.9 }, { easing: 'sineIn' })
      .to(0.2, { scale: 1 }, { easing: 'backOut' })
      .start().done;
    // The player gets the reward even if the window was closed in the meantime.
    const rewards = this.candy.claimFreeReward();
    if (this.isActive()) this.updateView();
    await showRewards(rewards);
    this.isBusy = false;
    // The player may have closed the window while the chest with the reward was closing.
    if (this.viewController.isViewVisible && !this.shownRoom?.occupyUser)
      GuideTrigger.run('CandyWelFreeRewardChecker');
  }

  private claimFreeRewardOrExplain(): void {
    if (this.candy.candyData.isFreeRewardTaken(this.param)) tip('has_received_freeitem');
    else if (this.roomsFromPlayer === 0) void this.claimAndShowFreeReward();
    else if (this.roomsFromPlayer > 0) tip('no_arrive_target');
  }

  private toggleSelectionOrExplain(): void {
    const { shownRoom, roomsFromPlayer } = this;
    if (!shownRoom || this.isBusy) return;
    if (shownRoom.occupyUser) {
      tip(isOwnUserId(shownRoom.occupyUser) ? 'has_received_expensiveitem' : 'has_occupied');
    } else if (roomsFromPlayer !== 0) {
      tip(roomsFromPlayer > 0 ? 'no_arrive_target' : 'candy_room_passed');
    } else if (this.candy.candyData.candyNum < shownRoom.occupyCost) {
      tip('no_enough_candy');
    } else {
      this.isSelected = !this.isSelected;
      this.updateView();
      pulseOnce(this.parts.go_label.node);
    }
  }

  /** Buys the big reward and closes the window. If the request fails, the window stays open. */
  private async buyBigRewardAndClose(): Promise<void> {
    this.isBusy = true;
    const outcome = await this.candy.occupyRoom(this.param);
    this.isBusy = false;
    if (outcome === 'failed') {
      // If the event has closed, the network is not to blame, and the closing window has already
      // told the player why.
      if (this.viewController.canStayOpen) tip('UI_internet_error');
      return;
    }
    if (outcome === 'taken') tip('has_occupied');
    this.isSelected = false;
    this.viewController.hasBoughtBigReward = outcome === 'held';
    this.viewController.hideView();
  }

  /**
   * Redraws the window after a change. If the big reward belongs to a rival by now, or to the
   * player after a late reply, it can't be selected any more.
   */
  private redrawAfterChange(): void {
    if (this.shownRoom?.occupyUser) this.isSelected = false;
    this.updateView();
  }

  private updateView(): void {
    const { parts, isSelected } = this;
    const { candyData } = this.candy;
    const { occupyUser = '', occupyCost = 0 } = this.shownRoom ?? {};
    const isFreeTaken = candyData.isFreeRewardTaken(this.param);
    showStamp(parts.freeItem.node, isFreeTaken ? 'candy_received' : '');
    const holder = isOwnUserId(occupyUser) ? 'candy_held' : 'candy_taken';
    showStamp(parts.expensiveItem.node, occupyUser && holder);
    fade(parts.chosen, isSelected);
    parts.cost_num.string = String(occupyCost);
    parts.detail_num.string = String(candyData.candyNum);
    parts.tip.string = i18nManager.getLabel(this.hintKey);
    parts.go_label.string = i18nManager.getLabel(isSelected ? 'candy_exchange' : 'candy_go_on');
  }

  private get hintKey(): string {
    const { shownRoom, roomsFromPlayer } = this;
    if (shownRoom?.occupyUser)
      return isOwnUserId(shownRoom.occupyUser) ? 'candy_hint_held' : 'candy_hint_taken';
    if (roomsFromPlayer !== 0)
      return roomsFromPlayer > 0 ? 'candy_hint_ahead' : 'candy_room_passed';
    const isShort = this.candy.candyData.candyNum < (shownRoom?.occupyCost ?? 0);
    return isShort ? 'candy_hint_short' : 'candy_hint_choose';
  }
}

/**
 * Shows a stamp with the label `key` in place of the card's price. If `key` is empty, shows the
 * price again.
 */
function showStamp(card: Node, key: string): void {
  fade(card.child('gone'), key !== '');
  fade(card.child('cost'), key === '');
  if (key) card.child('gone/stamp/words').component(Label).string = i18nManager.getLabel(key);
}
