/*
 * Shows the jigsaw event as a card with a miniature of the current picture, and opens the event's
 * window on a tap. The card keeps no progress itself but reads the controller at each update.
 * Events drive it: one about changed pieces redraws it, another about a gained piece loads that
 * piece's icon and hands it to the card.
 */
import { type CardState, EntranceCardView } from '../../activities/entrances/entrance-card-view';
import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import { Node, type Point } from '../../engine';
import { ResourceType } from '../../player/resource-type';
import { RewardManager } from '../../ui/reward/reward-manager';
import { JigsawController } from './jigsaw-controller';
import { ActivityTriggerType } from './jigsaw-define';
import { JigsawViewController, pieceIcon } from './jigsaw-windows';

const jigsaw = () => JigsawController.instance;

/** The picture in small, as far as it has come. New pieces fly into it. */
export class JigsawEntrance extends EntranceCardView {
  private readonly parts = this.needs({ miniature: Node });

  protected override onInit(): void {
    super.onInit();
    void jigsaw().tryRequestUserGroup();
    // `addJigsawRes` sets `delayUpdate`, so a piece that was merely gained causes no redraw here.
    // `placePiece` dispatches without it, and the card redraws at once.
    this.addEventListener(EventName.UPDATE_JIGSAW, (update) => {
      if (!update?.delayUpdate) this.updateView();
    });
    this.addEventListener(EventName.JIGSAW_GAIN, ({ idx, startWorldPosition }) => {
      void this.catchPiece(idx, startWorldPosition);
    });
  }

  override updateView(): void {
    super.updateView();
    // The children must be named by piece number: the child "5" shows once 5 is in `boards`.
    // Finishing a picture empties `boards`, which hides them all again.
    for (const piece of this.parts.miniature.children) {
      piece.active = jigsaw().isPlaced(Number(piece.name));
    }
  }

  protected read(): CardState {
    const { activityData, points } = jigsaw();
    const hasDot = jigsaw().hasUnUse();
    return { current: activityData.boards.length, need: points.length, hasDot };
  }

  protected secondsLeft(): number {
    return jigsaw().activity?.intervalToClose() ?? 0;
  }

  protected onTap(): void {
    Entry.require(JigsawViewController).showView(ActivityTriggerType.BoardClick);
  }

  private async catchPiece(point: number, animationPoint: Point): Promise<void> {
    const frame = await RewardManager.loadFrame(pieceIcon(point));
    // The card may have gone while the icon was loading, so this check must follow the await.
    if (this.isValid()) this.receive({ resourceType: ResourceType.Jigsaw, animationPoint }, frame);
  }
}
