import { popupHooks } from '../../activities/popups/ports';
import { isInBoard, isScreenFree } from '../../activities/popups/screen-state';
import { BoardController } from '../../board/model/board-controller';
import { stage, type Tween, tween } from '../../engine';
import type { StripView } from '../../tasks/strip/strip-view';
import type { PassCard } from '../model/pass-card';
import { passWindowOf } from '../window/pass-card-view-controller';

/** Seconds without a finger on the screen: the window must not come between two taps. */
const REST = 0.9;

/** Holds a new level back until the player rests on the card's board, and then celebrates it. */
export class LevelUpWait {
  private rest: Tween | null = null;

  constructor(
    private readonly card: StripView,
    private readonly pass: PassCard,
    private readonly onOver = () => {},
  ) {}

  get isWaiting(): boolean {
    return this.rest !== null;
  }

  start(): void {
    let hasRested = true;
    this.stop();
    this.rest = tween(this)
      .follow(REST, () => {
        hasRested &&= stage.touches.count === 0;
      })
      .call(() => {
        // The player may have been quicker, and claimed it.
        if (!this.pass.isHasUnGeted()) this.end();
        else if (hasRested && isWatched(this.card) && mayPopUp()) this.celebrate();
        else this.start();
      })
      .start();
  }

  celebrate(): void {
    passWindowOf(this.pass.name).showView(true);
    this.end();
  }

  stop(): void {
    this.rest?.stop();
    this.rest = null;
  }

  private end(): void {
    this.stop();
    this.onOver();
  }
}

const mayPopUp = (): boolean => isScreenFree() && !popupHooks.cantPopup.some();

/** The board of this card is the page in front. */
export const isWatched = (card: StripView): boolean =>
  isInBoard() && card.boardType === BoardController.curBoardType;
