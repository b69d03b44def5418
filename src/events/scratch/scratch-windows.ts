import { SCRATCH_WELCOME_COINS } from '../../../content/tables/tunables';
import { ActivityType } from '../../activities/activity-type';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { GamePreferenceKey } from '../../core/game-const';
import { registered } from '../../engine';
import { checkerGuides } from '../../guide/guide-defines';
import { GuideManager } from '../../guide/guide-manager';
import { pbMsg } from '../../protocol/messages';
import { ActivityGiftpackController } from '../../store/scratch-packs/activity-giftpack-controller';
import {
  type DelayedOffer,
  EventPackViewController,
  type PackOptions,
  PackTrigger,
} from '../common/event-pack-view-controller';
import {
  EventPosterViewController,
  PassRulesViewController,
  type PosterContent,
} from '../common/event-poster-view-controller';
import { EventQuestionViewController } from '../common/event-question-view-controller';
import { EventViewController } from '../common/event-view-controller';
import { ScratchController } from './scratch-controller';
import { ScratchViewOpenType } from './scratch-define';
import type { CommonInfoView } from './views/common-info-view';
import type { ScratchGetRewardInfoView } from './views/scratch-get-reward-info-view';
import type { ScratchView } from './views/scratch-view';

export const WINDOWS = 'remote/-activity/-scratch/main/prefab';
/** Seconds that the player must spend at the card before the gift packs may be offered. */
const OFFER_AFTER = 90;

@registered('ScratchViewController')
export class ScratchViewController extends EventViewController<ScratchView> {
  readonly prefab = `${WINDOWS}/scratch_view`;
  readonly event = ScratchController.instance;
  override readonly sounds = [
    AudioPath.SCRATCH_RUB,
    AudioPath.SFX_GET,
    AudioPath.SCRATCH_PRIZE_BALL,
    AudioPath.SCRATCH_REFRESH,
  ];
  hasAutoShown = false;

  get shownView(): ScratchView | null {
    return this.isViewVisible && this.view?.isValid() ? this.view : null;
  }

  /**
   * Whether the card should open without a tap: for the first ticket of a run, and once after each
   * start of the game when the coins are enough for the whole card.
   */
  get isAutoShowDue(): boolean {
    const { event, isFirstShow, hasAutoShown } = this;
    const hasEnough = event.scratchCoinCount >= event.allRewardConsume;
    return event.isActivityValid() && (isFirstShow || (!hasAutoShown && hasEnough));
  }

  /**
   * Once the player has opened this window, the invitation to it isn't shown any more. It would
   * promise the first coins to a player who may have used them already.
   */
  override viewWillAppear(): void {
    super.viewWillAppear();
    this.event.markInvitationSeen();
  }

  override viewWillDisappear(): void {
    this.loadedView?.stopMusic();
    // The finger that points at the card must disappear together with the card.
    Entry.getManager(GuideManager)?.finishGuideById(checkerGuides.ScratchPromptChecker);
  }
}

@registered('ScratchStartViewController')
export class ScratchStartViewController extends EventPosterViewController {
  readonly prefab = `${WINDOWS}/scratch_start_view`;
  readonly event = ScratchController.instance;

  override get isFirstShow(): boolean {
    return !this.event.scratchData.startViewOpen;
  }

  override viewWillAppear(): void {
    super.viewWillAppear();
    this.event.markInvitationSeen();
  }

  override content(): PosterContent {
    const type = pbMsg.EnRewardType.REWARD_TYPE_SCRATCH;
    const rewards = [pbMsg.RewardItem.create({ type, amount: SCRATCH_WELCOME_COINS })];
    return { rewards, isCelebration: true };
  }

  override onConfirm(): void {
    Entry.require(ScratchViewController).showView(ScratchViewOpenType.MAIN);
  }
}

@registered('ScratchRuleViewController')
export class ScratchRuleViewController extends PassRulesViewController {
  readonly prefab = `${WINDOWS}/scratch_rule_view`;
  readonly event = ScratchController.instance;
}

@registered('ScratchGetRewardInfoViewController')
export class ScratchGetRewardInfoViewController extends EventViewController<ScratchGetRewardInfoView> {
  readonly prefab = `${WINDOWS}/scratch_get_reward_info_view`;
  readonly event = ScratchController.instance;
}

@registered('CommonInfoViewController')
export class CommonInfoViewController extends EventQuestionViewController<CommonInfoView, boolean> {
  protected get isQuestionStillValid(): boolean {
    return ScratchController.instance.isActivityValid();
  }
}

@registered('ActivityGiftpackViewController')
export class ActivityGiftpackViewController extends EventPackViewController {
  readonly prefab = `${WINDOWS}/activity_giftpack_view`;
  readonly packType = ActivityType.Scratch;
  readonly event = ScratchController.instance;

  override viewDidAppear(): void {
    const { triggerType }: PackOptions = this.view?.param ?? { triggerType: PackTrigger.Button };
    Entry.require(ActivityGiftpackController).trackViewOpenEvent(triggerType);
  }

  override get delayedOffer(): DelayedOffer {
    return {
      task: 'ScratchPackTask',
      preference: GamePreferenceKey.ActivityGiftPackShowCountKey,
      seconds: OFFER_AFTER,
      triggerType: PackTrigger.Countdown,
    };
  }

  /** The packs are only offered to players who have no coins left. */
  override get canShowDelayedOffer(): boolean {
    return super.canShowDelayedOffer && this.event.scratchCoinCount === 0;
  }
}
