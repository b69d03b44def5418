/*
 * Draws the event's card with a miniature of the picture, in which placed pieces are opaque and
 * the others faint. Update events redraw it from the controller's state, while a gained piece has
 * its icon loaded first and is then handed to the inherited `receive`. Closing a window starts a
 * delayed check for the lesson about placing pieces.
 */
import { type CardState, EntranceCardView } from '../../../activities/entrances/entrance-card-view';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { FrameworkEvent } from '../../../core/framework-enum';
import { Node, type Point, Sprite } from '../../../engine';
import { GuideTrigger } from '../../../guide/guide-trigger';
import { ResourceType } from '../../../player/resource-type';
import { RewardManager, showReward } from '../../../ui/reward/reward-manager';
import { JigsawController } from '../jigsaw-controller';
import { ActivityTriggerType } from '../jigsaw-define';
import { JigsawViewController, pieceIcon } from '../jigsaw-windows';

/** Seconds until a piece has arrived. */
const CAUGHT = 1.2;
/** The opacity of a piece that is not placed yet. */
const MISSING = 45;

const jigsaw = () => JigsawController.instance;

/** The picture in small, as far as it has come. New pieces fly into it. */
export class JigsawEntrance extends EntranceCardView {
  private readonly parts = this.needs({ miniature: Node });
  /**
   * Picture whose icons were requested last. It starts at -1, so that the first `updateView` finds
   * a difference and loads the icons.
   */
  private pictureIndex = -1;

  protected override onInit(): void {
    super.onInit();
    void jigsaw().tryRequestUserGroup();
    this.addEventListener(EventName.UPDATE_JIGSAW, (update) => {
      // An update marked `delayUpdate` leaves the card as it is until a later `updateView`.
      if (!update?.delayUpdate) this.updateView();
    });
    this.addEventListener(EventName.JIGSAW_GAIN, ({ idx, startWorldPosition }) => {
      void this.catchPiece(idx, startWorldPosition);
    });
    // A new piece is shown in a window, and the pass may follow with another.
    this.addEventListener(FrameworkEvent.HideView, () => {
      // Each closed window starts its own delay, which gives a piece from that window time to
      // arrive. The strip scrolls to this card only if the trigger reports success.
      this.delayCall(CAUGHT, () => {
        if (GuideTrigger.run('JigsawPlaceChecker')) this.strip.bringIntoView(this);
      });
    });
  }

  override updateView(): void {
    super.updateView();
    const isNewPicture = this.pictureIndex !== jigsaw().pictureIndex;
    this.pictureIndex = jigsaw().pictureIndex;
    for (const piece of this.parts.miniature.children) {
      const point = Number(piece.name);
      // Icons are requested again only when the picture changes, but the opacity is set on each
      // update, because pieces get placed within the same picture.
      if (isNewPicture) void showReward(piece.component(Sprite), pieceIcon(point));
      piece.opacity = jigsaw().isPlaced(point) ? 255 : MISSING;
    }
  }

  protected read(): CardState {
    const { activityData, points } = jigsaw();
    const hasDot = jigsaw().hasUnUse();
    // With 4 boards and 9 points, for example, the card gets `current` 4 and `need` 9.
    return { current: activityData.boards.length, need: points.length, hasDot };
  }

  protected secondsLeft(): number {
    return jigsaw().activity?.intervalToClose() ?? 0;
  }

  protected onTap(): void {
    Entry.require(JigsawViewController).showView(ActivityTriggerType.BoardClick);
  }

  private async catchPiece(point: number, animationPoint: Point): Promise<void> {
    const frame = await RewardManager.loadFrameSoon(pieceIcon(point));
    // The card may have been destroyed while the icon was loading.
    if (!this.isValid()) return;
    this.receive({ resourceType: ResourceType.Jigsaw, isRealNumber: true, animationPoint }, frame);
  }
}
