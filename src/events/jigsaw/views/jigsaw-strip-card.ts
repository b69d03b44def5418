import { type CardContent, EntranceCardView } from '../../../activities/entrances/event-strip-card';
import { isAtBoard } from '../../../activities/pages';
import { AudioPath } from '../../../core/audio-path';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { FrameworkEvent } from '../../../core/framework-enum';
import { Node, type Point, Sprite, tween } from '../../../engine';
import { GuideTrigger } from '../../../guide/guide-trigger';
import { playSoundIfPageUncovered, pulseOnce } from '../../../ui';
import { RewardManager, setRewardPicture } from '../../../ui/reward/reward-manager';
import { createFlyingIcon } from '../../../ui/status/add-res-animation';
import { StatusBarViewController } from '../../../ui/status/status-bar-view-controller';
import { JigsawController } from '../jigsaw-controller';
import { ActivityTriggerType } from '../jigsaw-define';
import { JigsawViewController, pieceAsReward } from '../jigsaw-windows';

/**
 * Seconds from the closing of a window to the lesson about placing a piece. In this time, a new
 * piece from that window can reach the card.
 */
const LESSON_DELAY = 1.2;
/**
 * Seconds of a new piece's way to the card: it waits while the row of order cards scrolls to the
 * card (COMING), and then flies there (FLIGHT).
 */
const COMING = 0.3;
const FLIGHT = 0.5;
/** Side length of a flying piece. */
const PIECE = 100;
/** The opacity of a piece that is not placed yet. */
const MISSING = 45;

const jigsaw = () => JigsawController.instance;

/**
 * The event's card in the row of order cards. It shows a small version of the picture, as far as
 * that is finished. New pieces fly into it.
 */
export class JigsawEntrance extends EntranceCardView {
  private readonly parts = this.needs({ miniature: Node });
  private pictureIndex = -1;

  protected override onInit(): void {
    super.onInit();
    void jigsaw().tryRequestUserGroup();
    this.addEventListener(EventName.UPDATE_JIGSAW, (update) => {
      if (!update?.delayUpdate) this.updateView();
    });
    this.addEventListener(EventName.JIGSAW_GAIN, ({ idx, startWorldPosition }) => {
      if (isAtBoard(this.boardType)) void this.flyPieceIn(idx, startWorldPosition);
      else this.updateView();
    });
    // Tries to start the lesson after each window that closes, because each new piece is shown in a
    // window, and the pass's window may follow.
    this.addEventListener(FrameworkEvent.HideView, () => {
      this.delayCall(LESSON_DELAY, () => {
        if (GuideTrigger.run('JigsawPlaceChecker')) this.strip.bringIntoView(this);
      });
    });
  }

  override updateView(): void {
    super.updateView();
    const isNewPicture = this.pictureIndex !== jigsaw().pictureIndex;
    this.pictureIndex = jigsaw().pictureIndex;
    for (const piece of this.parts.miniature.children) {
      const pieceNumber = Number(piece.name);
      if (isNewPicture) void setRewardPicture(piece.component(Sprite), pieceAsReward(pieceNumber));
      piece.opacity = jigsaw().isPlaced(pieceNumber) ? 255 : MISSING;
    }
  }

  protected readContent(): CardContent {
    const { activityData, allPieceNumbers } = jigsaw();
    const hasDot = jigsaw().hasUnUse();
    return { current: activityData.boards.length, need: allPieceNumbers.length, hasDot };
  }

  protected secondsLeft(): number {
    return jigsaw().activity?.intervalToClose() ?? 0;
  }

  protected onTap(): void {
    Entry.require(JigsawViewController).showView(ActivityTriggerType.BoardClick);
  }

  /**
   * Lets a new piece fly to the card. The piece waits in the air until the card has come into view.
   */
  private async flyPieceIn(pieceNumber: number, from: Point): Promise<void> {
    const piece = createFlyingIcon(
      await RewardManager.loadFrameOrFallback(pieceAsReward(pieceNumber)),
      PIECE,
    );
    if (!this.isValid()) return;
    Entry.require(StatusBarViewController).showAnimationNode(piece);
    const placeOf = (point: Point) => piece.parent?.toLocal(point) ?? point;
    Object.assign(piece, placeOf(from));
    this.strip.bringIntoView(this);
    await tween(piece).delay(COMING).start().done;
    if (this.isValid()) {
      const { node: token } = this.card.token;
      const { x, y } = placeOf(token.worldPosition);
      await tween(piece).to(FLIGHT, { x, y, scale: 0.4 }, { easing: 'sineInOut' }).start().done;
      playSoundIfPageUncovered(this, AudioPath.COLLECT_COIN);
      pulseOnce(token);
      this.updateView();
    }
    piece.destroy();
  }
}
