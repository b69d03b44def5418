import { ActivityType } from '../../activities/activity-type';
import type { LinkSource } from '../../activities/deep-links/ports';
import { PopupJudge } from '../../activities/popups/popup-judge';
import { preloadWindows } from '../../activities/popups/show-view-task';
import { HeldAssets } from '../../core/assets/held-assets';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { tip } from '../../core/tips-manager';
import { waitUntilUntouched } from '../../core/until';
import { type Frame, registered, timers } from '../../engine';
import { isLessonRunning } from '../../guide/guide-gates';
import type { LaunchQuery } from '../../platform/launch-options';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { pbMsg } from '../../protocol/messages';
import { RewardType } from '../../ui/reward/reward-define';
import { RewardViewController } from '../../ui/reward/reward-view-controller';
import { EventPackViewController } from '../common/event-pack-view-controller';
import { PassRulesViewController } from '../common/event-poster-view-controller';
import { EventViewController } from '../common/event-view-controller';
import { JigsawController } from './jigsaw-controller';
import { GiveViewType, largePiecesPath, smallPiecesPath } from './jigsaw-define';
import { findGiftOrExplain, type PieceGift } from './jigsaw-gifts';
import type { GiveJigsawView } from './views/give-jigsaw-view';
import type { JigsawRecordView } from './views/jigsaw-record-view';
import type { JigsawView } from './views/jigsaw-view';

/**
 * Maximum number of seconds for loading a gift's picture or window. A longer wait would hold up
 * other pop-ups, or the player who has followed the gift's link.
 */
const LOAD_TIMEOUT = 10;

/** Returns a piece as a reward, for the views that show rewards. */
export const pieceAsReward = (pieceNumber: number): pbMsg.RewardItem =>
  pbMsg.RewardItem.create({
    type: pbMsg.EnRewardType.REWARD_TYPE_OMNIPOTENT_PUZZLE,
    itemId: String(pieceNumber),
    amount: 1,
  });

export function showPieceAsReward(pieceNumber: number, onClosed?: () => void): void {
  const rewards = Entry.require(RewardViewController);
  rewards.showRewardView(RewardType.PUZZLE, [pieceAsReward(pieceNumber)], onClosed);
}

@registered('JigsawViewController')
export class JigsawViewController extends EventViewController<JigsawView> {
  readonly prefab = 'remote/-jigsaw/mainview/jigsaw_view';
  readonly event = JigsawController.instance;
  override readonly sounds = [AudioPath.JIGSAW_USE, AudioPath.JIGSAW_FINISH];
  /**
   * Holds the atlas with the small pieces, which the row of order cards and the reward window show,
   * too. It stays loaded until the event's run ends.
   */
  readonly atlases = new HeldAssets();

  /** Returns the small picture of a piece. */
  async getNumJigsawImageByPoint(pieceNumber: number): Promise<Frame | null> {
    const atlas = await this.atlases.load(smallPiecesPath(this.event.pictureIndex), 'atlas');
    return atlas.frame(`puzzle_${pieceNumber}`);
  }
}

@registered('GiveJigsawViewController')
export class GiveJigsawViewController extends EventViewController<GiveJigsawView> {
  readonly prefab = 'remote/-jigsaw/mainview/give_jigsaw_view';
  readonly event = JigsawController.instance;
  override readonly sounds = [AudioPath.BOX_OPEN];
  /**
   * Ids of the gifts that are being handled. Some hosts report a link twice: when it starts the
   * game, and when the game is first shown.
   */
  private readonly pending = new Set<string | undefined>();
  /** Gifts from links that still have to be offered to the player. */
  private readonly gifts: PieceGift[] = [];
  private readonly pictures = new HeldAssets();

  get hasWaitingGifts(): boolean {
    return this.gifts.length > 0;
  }

  showViewByType(pieceNumber: number, type: GiveViewType, { recordId = '' } = {}): void {
    this.showView({ pieceNumber, type, recordId });
  }

  /**
   * Offers the gift of a link that the player has followed. Players who return to the running game
   * by a link have tapped for its gift, so they see it at once, over any open window. If the link
   * has started the game, the gift waits for its turn as a pop-up.
   */
  async getGiveJigsaw(giftLinkQuery: LaunchQuery, source: LinkSource): Promise<void> {
    const { recordId } = giftLinkQuery;
    if (this.pending.has(recordId)) return;
    this.pending.add(recordId);
    const gift = await findGiftOrExplain(giftLinkQuery);
    if (!gift) {
      this.pending.delete(recordId);
      return;
    }
    this.gifts.push(gift);
    const isDue = () => source === 'Show' && !this.isViewVisible && !isLessonRunning();
    // The server's reply may have taken a while, and the player may be dragging something by now.
    if (isDue()) await waitUntilUntouched();
    const isReady =
      isDue() &&
      (await withWaitingScreen(timers.withTimeout(LOAD_TIMEOUT, this.preloadGiftWindow())));
    if (isReady && isDue()) await this.showWaitingGifts();
    else PopupJudge.request('JigsawGiftTask');
  }

  /**
   * Loads a gift's window and its picture. This happens in advance, because a window that opens
   * without a tap must not be empty. Returns false if something didn't load.
   */
  async preloadGiftWindow(): Promise<boolean> {
    const path = largePiecesPath(this.event.pictureIndex);
    const picture = this.pictures.load(path, 'atlas').catch(() => null);
    return (
      (await preloadWindows(this)) && (await timers.withTimeout(LOAD_TIMEOUT, picture)) !== null
    );
  }

  async showWaitingGifts(): Promise<void> {
    for (let gift = this.gifts.shift(); gift; gift = this.gifts.shift()) {
      // The run may have closed while the gift was waiting.
      if (this.event.isActivityOpen) {
        this.showViewByType(gift.pieceNumber, GiveViewType.ReceiveView, gift);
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

  /**
   * Updates the list, because a friend may have taken a gift while the player was in another app.
   */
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
