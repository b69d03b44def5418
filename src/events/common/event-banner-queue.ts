import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { registered } from '../../engine';

export interface BannerTurn {
  /** Whose banner it is. */
  readonly owner: { readonly canStayOpen: boolean };
  show(): void;
  /** It does not come any more. */
  drop(): void;
}

/** All events have one place for their banners, where one stands at a time. */
@registered('EventBannerQueue')
export class EventBannerQueue extends BaseController {
  private shown: BannerTurn['owner'] | null = null;
  private waiting: readonly BannerTurn[] = [];

  static get instance(): EventBannerQueue {
    return Entry.require(EventBannerQueue);
  }

  /** Newer news of the same owner takes the place of the older, whether that is seen or waits. */
  add(turn: BannerTurn): void {
    const { owner } = turn;
    const older = this.waiting.find((one) => one.owner === owner);
    this.waiting = this.waiting.filter((one) => one !== older);
    older?.drop();
    if (this.shown && this.shown !== owner) this.waiting = [...this.waiting, turn];
    else this.start(turn);
  }

  /** The owner's banner is gone, or could not come. */
  endTurn(owner: BannerTurn['owner']): void {
    if (owner !== this.shown) return;
    this.shown = null;
    const [next, ...others] = this.waiting.filter((turn) => {
      if (!turn.owner.canStayOpen) turn.drop();
      return turn.owner.canStayOpen;
    });
    this.waiting = others;
    if (next) this.start(next);
  }

  /** Its banner stands, or is on its way. */
  isTurnOf(owner: BannerTurn['owner']): boolean {
    return owner === this.shown;
  }

  private start(turn: BannerTurn): void {
    this.shown = turn.owner;
    turn.show();
  }
}
