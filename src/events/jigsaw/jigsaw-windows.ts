import { ActivityType } from '../../activities/activity-type';
import type { LinkSource } from '../../activities/links/ports';
import { PopupJudge } from '../../activities/popups/popup-judge';
import { preloadWindows } from '../../activities/popups/show-view-task';
import { HeldAssets } from '../../core/assets/held-assets';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { tip } from '../../core/tips-manager';
import { untilUntouched } from '../../core/until';
import { type Frame, registered, timers } from '../../engine';
import { isLessonRunning } from '../../guide/guide-gates';
import type { LaunchQuery } from '../../platform/launch-options';
import { whileWaiting } from '../../player/while-waiting';
import { pbMsg } from '../../protocol/messages';
import { RewardType } from '../../ui/reward/reward-define';
import { RewardViewController } from '../../ui/reward/reward-view-controller';
import { EventPackViewController } from '../common/event-pack-view-controller';
import { PassRulesViewController } from '../common/event-poster-view-controller';
import { EventViewController } from '../common/event-view-controller';
import { JigsawController } from './jigsaw-controller';
import { GiveViewType, largePieces, smallPieces } from './jigsaw-define';
import { findGift, type PieceGift } from './jigsaw-gifts';
import type { GiveJigsawView } from './views/give-jigsaw-view';
import type { JigsawRecordView } from './views/jigsaw-record-view';
import type { JigsawView } from './views/jigsaw-view';

/** Seconds for which a gift's picture holds up other pop-ups, and its window the player who followed the link. */
const LOAD_TIMEOUT = 10;

/** The piece with that number, as a reward. */
export const pieceReward = (point: number): pbMsg.RewardItem =>
  pbMsg.RewardItem.create({
    type: pbMsg.EnRewardType.REWARD_TYPE_OMNIPOTENT_PUZZLE,
    itemId: String(point),
    amount: 1,
  });

export function showPiece(point: number, onClosed?: () => void): void {
  const rewards = Entry.require(RewardViewController);
  rewards.showRewardView(RewardType.PUZZLE, [pieceReward(point)], onClosed);
}

@registered('JigsawViewController')
export class JigsawViewController extends EventViewController<JigsawView> {
  readonly prefab = 'remote/-jigsaw/mainview/jigsaw_view';
  readonly event = JigsawController.instance;
  override readonly sounds = [AudioPath.JIGSAW_USE, AudioPath.JIGSAW_FINISH];
  /** The small pieces, which the strip and the reward window show too; until the run ends. */
  readonly atlases = new HeldAssets();

  async getNumJigsawImageByPoint(point: number): Promise<Frame | null> {
    const atlas = await this.atlases.load(smallPieces(this.event.pictureIndex), 'atlas');
    return atlas.frame(`puzzle_${point}`);
  }
}

@registered('GiveJigsawViewController')
export class GiveJigsawViewController extends EventViewController<GiveJigsawView> {
  readonly prefab = 'remote/-jigsaw/mainview/give_jigsaw_view';
  readonly event = JigsawController.instance;
  override readonly sounds = [AudioPath.BOX_OPEN];
  /** Some hosts tell of one link twice: as the launch, and as the first showing. */
  private readonly pending = new Set<string | undefined>();
  /** Pieces that came by links, and are yet to be offered. */
  private readonly gifts: PieceGift[] = [];
  private readonly pictures = new HeldAssets();

  get hasGift(): boolean {
    return this.gifts.length > 0;
  }

  showViewByType(point: number, type: GiveViewType, { recordId = '' } = {}): void {
    this.showView({ point, type, recordId });
  }

  /**
   * Who comes back to the game by a link has tapped for its gift, and sees it over whatever is open.
   * One that has started the game waits for its turn.
   */
  async getGiveJigsaw(query: LaunchQuery, source: LinkSource): Promise<void> {
    const { recordId } = query;
    if (this.pending.has(recordId)) return;
    this.pending.add(recordId);
    const gift = await findGift(query);
    if (!gift) {
      this.pending.delete(recordId);
      return;
    }
    this.gifts.push(gift);
    const isDue = () => source === 'Show' && !this.isViewVisible && !isLessonRunning();
    // The server's word may have taken a while, and the player has gone on.
    if (isDue()) await untilUntouched();
    const isReady =
      isDue() && (await whileWaiting(timers.atMost(LOAD_TIMEOUT, this.prepareGift())));
    if (isReady && isDue()) await this.offerGifts();
    else PopupJudge.request('JigsawGiftTask');
  }

  /** No button was tapped for a gift, so it must not open empty. Returns false when something did not come. */
  async prepareGift(): Promise<boolean> {
    const path = largePieces(this.event.pictureIndex);
    const picture = this.pictures.load(path, 'atlas').catch(() => null);
    return (await preloadWindows(this)) && (await timers.atMost(LOAD_TIMEOUT, picture)) !== null;
  }

  async offerGifts(): Promise<void> {
    for (let gift = this.gifts.shift(); gift; gift = this.gifts.shift()) {
      // The run may have closed while it waited.
      if (this.event.isActivityOpen) {
        this.showViewByType(gift.point, GiveViewType.ReceiveView, gift);
        await this.untilClosed();
      } else tip('activity_offline');
      this.pending.delete(gift.recordId);
    }
    this.pictures.release();
  }
}

@registered('JigsawRecordViewController')
export class JigsawRecordViewController extends EventViewController<JigsawRecordView> {
  readonly prefab = 'remote/-jigsaw/record/jigsaw_record_view';
  readonly event = JigsawController.instance;

  /** Meanwhile a friend may have opened a link. */
  override onAppEnterForeground(): void {
    if (this.isViewVisible) void this.loadedView?.refresh();
  }
}

@registered('JigsawRuleViewController')
export class JigsawRuleViewController extends PassRulesViewController {
  readonly prefab = 'remote/-jigsaw/window/jigsaw_rule_view';
  readonly event = JigsawController.instance;
}

@registered('ActivityPackageViewController')
export class ActivityPackageViewController extends EventPackViewController {
  readonly prefab = 'remote/-jigsaw/window/activity_package_view';
  readonly packType = ActivityType.ActivityPackage;
  readonly event = JigsawController.instance;
}
