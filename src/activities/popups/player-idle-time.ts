import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import type { Scope } from '../../core/port';
import { clock, stage } from '../../engine';
import { MaskManager } from '../../ui/mask-manager';

/** Measures for how long the player hasn't touched the game. */
export class PlayerRest {
  /**
   * True from the start of the game, or from a new level, until the player begins to play or has
   * seen a pop-up with news or an offer.
   */
  hasBegunNothing = false;
  private lastTouch = Number.NEGATIVE_INFINITY;

  /** `isAnswer` says whether a touch belongs to a pop-up. Such touches don't count as play. */
  constructor(
    scope: Scope,
    private readonly isAnswer: () => boolean,
  ) {
    stage.root.on('capture-end', this.onTouch, this);
    scope.defer(() => stage.root.off('capture-end', this.onTouch, this));
    // A player who has just come to a page isn't in the middle of anything there.
    EventManager.instance.addListener(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, () => {
      this.lastTouch = Number.NEGATIVE_INFINITY;
    });
  }

  get secondsWithoutTouch(): number {
    return stage.touches.isTappingOrDragging ? 0 : clock.time - this.lastTouch;
  }

  /** Starts counting the seconds without a touch again. */
  countFromNow(): void {
    this.lastTouch = clock.time;
  }

  private onTouch(): void {
    if (this.isAnswer()) return;
    this.countFromNow();
    // A touch on something in front of the page, such as a chest with a gift, isn't the beginning
    // of play yet.
    if (!Entry.require(MaskManager).hasAnyMask) this.hasBegunNothing = false;
  }
}
