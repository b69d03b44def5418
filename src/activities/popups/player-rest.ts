import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import type { Scope } from '../../core/port';
import { clock, stage } from '../../engine';
import { MaskManager } from '../../ui/mask-manager';

/** Knows how long the player has let the game rest. */
export class PlayerRest {
  /** Since the start or a new level, the player has begun nothing yet. */
  hasBegunNothing = false;
  private lastTouch = Number.NEGATIVE_INFINITY;

  /** Touches that `isAnswer` says belong to a pop-up are no moves. */
  constructor(
    scope: Scope,
    private readonly isAnswer: () => boolean,
  ) {
    stage.root.on('capture-end', this.onTouch, this);
    scope.defer(() => stage.root.off('capture-end', this.onTouch, this));
    // Who has just come to a page is not in the middle of anything there.
    EventManager.instance.addListener(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, () => {
      this.lastTouch = Number.NEGATIVE_INFINITY;
    });
  }

  get seconds(): number {
    return stage.touches.isBusy ? 0 : clock.time - this.lastTouch;
  }

  /** The rest begins now. */
  restart(): void {
    this.lastTouch = clock.time;
  }

  private onTouch(): void {
    if (this.isAnswer()) return;
    this.restart();
    // What lies over the page may still belong to the welcome, as a chest with a gift.
    if (!Entry.require(MaskManager).hasAnyMask) this.hasBegunNothing = false;
  }
}
