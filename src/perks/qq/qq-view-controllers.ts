import { PopupJudge } from '../../activities/popups/popup-judge';
import { TickManager } from '../../core/tick-manager';
import { tip } from '../../core/tips-manager';
import { registered } from '../../engine';
import { hostCallSucceeds } from '../../platform/hosts/host-call';
import { qq } from '../../platform/hosts/qq/host';
import { PlatformManager } from '../../platform/platform-manager';
import { PlayerManager } from '../../player/player-manager';
import { GetType } from '../../player/resource-type';
import { type ButtonAction, PerkViewController } from '../perk-view-controller';

const player = () => PlayerManager.instance.userData.playerData;

/**
 * Reward for agreeing to something that QQ asks in a dialog of its own. QQ reports whether the
 * player has agreed.
 */
export abstract class QqRequestViewController extends PerkViewController {
  /** Whether the window has opened by itself since the game was started. */
  hadShow = false;
  /**
   * Minutes of play after which the window may open by itself. Each of these windows has a
   * different number, so that they don't open right after each other.
   */
  protected abstract readonly minutesOnline: number;
  protected abstract readonly buttonText: string;

  protected abstract tryHostRequest(): Promise<boolean>;

  isOnlineTimeEnough(): boolean {
    return TickManager.onlineTime >= this.minutesOnline * 60;
  }

  get buttonAction(): ButtonAction {
    return { text: this.buttonText, run: () => this.askPlayerAndGrantReward() };
  }

  private async askPlayerAndGrantReward(): Promise<void> {
    if (await this.tryHostRequest()) this.grantRewardOnceAndClose();
    // After a double tap QQ asks twice. If the player has agreed once and then refuses, the reward
    // is already paid, and this tip would be wrong.
    else if (this.hasRewardLeft) tip('perk_not_done');
  }
}

/** The host's codes for a start from the phone's desktop, and from the player's collection. */
const shortcutScenes = ['1023', '3003'];

@registered('QqCollectionViewController')
export class QqCollectionViewController extends QqRequestViewController {
  protected readonly propsId = '230951';
  protected readonly getType = GetType.QQAddToDesk;
  protected readonly minutesOnline = 5;
  protected readonly buttonText = 'qq_collection_go';

  get hasRewardLeft(): boolean {
    return !player().getAddReward;
  }

  /**
   * Pays the reward if the player has opened the game with the shortcut. This proves that the
   * shortcut exists, even if the player created it in the host's own menu.
   */
  checkCanGetReward(launchScene: string | undefined): void {
    if (!this.hasRewardLeft || !shortcutScenes.includes(launchScene ?? '')) return;
    player().addToDesk = true;
    PlayerManager.sync();
    this.checkGetAddReward();
  }

  get isRewardOwed(): boolean {
    return this.hasRewardLeft && player().addToDesk;
  }

  /** Pays the reward if it is owed: at once if this window is open, or else as a pop-up. */
  checkGetAddReward(): void {
    if (this.isViewVisible && this.isRewardOwed) this.grantRewardOnceAndClose();
    else PopupJudge.request('QqShortcutRewardTask');
  }

  protected tryHostRequest(): Promise<boolean> {
    return hostCallSucceeds(qq().saveAppToDesktop, {});
  }

  protected markRewardTaken(): void {
    player().addToDesk = true;
    player().getAddReward = true;
  }
}

@registered('QqSignsViewController')
export class QqSignsViewController extends QqRequestViewController {
  protected readonly propsId = '230952';
  protected readonly getType = GetType.QQAddToSigns;
  protected readonly minutesOnline = 12;
  protected readonly buttonText = 'qq_signs_go';

  get hasRewardLeft(): boolean {
    return !player().addToSigns;
  }

  protected tryHostRequest(): Promise<boolean> {
    return hostCallSucceeds(qq().addColorSign, {});
  }

  protected markRewardTaken(): void {
    player().addToSigns = true;
  }
}

@registered('QqSubscribeViewController')
export class QqSubscribeViewController extends QqRequestViewController {
  protected readonly propsId = '230953';
  protected readonly getType = GetType.QQSubscribe;
  protected readonly minutesOnline = 20;
  protected readonly buttonText = 'qq_subscribe_go';

  get hasRewardLeft(): boolean {
    return !player().addToSubscribtion;
  }

  protected tryHostRequest(): Promise<boolean> {
    return hostCallSucceeds(qq().subscribeAppMsg, { subscribe: true });
  }

  protected markRewardTaken(): void {
    player().addToSubscribtion = true;
  }
}

/**
 * Reward for sharing the game once a day. The host doesn't report whether a card was sent, so it is
 * enough to open the host's share sheet.
 */
@registered('QqShareViewController')
export class QqShareViewController extends PerkViewController {
  protected readonly propsId = '230954';
  protected readonly getType = GetType.Invite;
  /**
   * Whether the player has shared and not yet taken the reward. They may take it after midnight.
   */
  private hasShared = false;

  /** The reward can be taken again every day. */
  get hasRewardLeft(): boolean {
    return !TickManager.isTimeToday(player().dailyShareTime);
  }

  get buttonAction(): ButtonAction {
    if (this.hasShared) return this.claim;
    return { text: 'qq_share_go', run: () => this.share() };
  }

  /**
   * Called when a share has failed, so that it isn't rewarded. If this window is closed, the failed
   * share came from another part of the game.
   */
  cancelShareReward(): void {
    if (!this.isViewVisible) return;
    this.hasShared = false;
    this.refreshView();
  }

  protected markRewardTaken(): void {
    player().dailyShareTime = TickManager.timestamp;
    this.hasShared = false;
  }

  private share(): void {
    PlatformManager.instance.platform.shareAppMessage();
    this.hasShared = true;
    this.refreshView();
  }
}
