import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { registered } from '../../engine';

export interface BannerTurn {
  /**
   * The controller that shows this banner. A new banner replaces an older one of the same
   * controller.
   */
  readonly owner: { readonly canStayOpen: boolean };
  show(): void;
  /** Called instead of `show` if the banner won't appear any more. */
  drop(): void;
}

/**
 * Shows the banners (short messages over the board) of all live events one after the other, because
 * they share one place on the screen.
 */
@registered('EventBannerQueue')
export class EventBannerQueue extends BaseController {
  private shown: BannerTurn['owner'] | null = null;
  private waiting: readonly BannerTurn[] = [];

  static get instance(): EventBannerQueue {
    return Entry.require(EventBannerQueue);
  }

  /**
   * Shows the banner now, or later if the banner of another controller is visible. It replaces an
   * older banner of the same controller, whether that is visible or still waiting.
   */
  showInTurn(turn: BannerTurn): void {
    const { owner } = turn;
    const older = this.waiting.find((one) => one.owner === owner);
    this.waiting = this.waiting.filter((one) => one !== older);
    older?.drop();
    if (this.shown && this.shown !== owner) this.waiting = [...this.waiting, turn];
    else this.showNow(turn);
  }

  /**
   * Called when the banner of this controller has closed or could not open. Shows the next banner.
   */
  endTurn(owner: BannerTurn['owner']): void {
    if (owner !== this.shown) return;
    this.shown = null;
    const [next, ...others] = this.waiting.filter((turn) => {
      if (!turn.owner.canStayOpen) turn.drop();
      return turn.owner.canStayOpen;
    });
    this.waiting = others;
    if (next) this.showNow(next);
  }

  /** Whether the banner of `owner` is visible or about to appear. */
  isTurnOf(owner: BannerTurn['owner']): boolean {
    return owner === this.shown;
  }

  private showNow(turn: BannerTurn): void {
    this.shown = turn.owner;
    turn.show();
  }
}
