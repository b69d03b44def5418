import { clock, Node, type Point, type Rect, Widget } from '../../engine';
import { PLButton } from '../../ui';
import type { BaseTask } from '../base-task';
import type { BaseTaskBottom } from '../order-cards/base-task-bottom';
import type { StripPart } from './strip-part';
import type { TaskCards } from './task-cards';

/** Seconds between two snapshots, which remember where the orders are on the screen. */
export const SNAPSHOT_INTERVAL = 0.1;
/** Seconds that the player needs to touch something after seeing it. */
const REACTION = 2 * SNAPSHOT_INTERVAL;

/** Where everything was on the screen at one moment. */
interface Snapshot {
  readonly orders: ReadonlyMap<BaseTask, Rect>;
  /** Areas of the views that lay over the orders. */
  readonly covers: readonly Rect[];
}

const nothing: Snapshot = { orders: new Map(), covers: [] };

/**
 * Finds out which order a tap was meant for. A thumb goes to where the player saw the order,
 * although the card may have moved since. While the strip scrolls by itself or a view slides over
 * it, a transparent tap catcher lies over the strip. It takes the taps in places where an order was
 * before. All other taps reach the strip itself.
 */
export class AimedTaps {
  private readonly tapCatcher = new Node('tap_catcher');
  private readonly button: PLButton;
  private movesUntil = Number.NEGATIVE_INFINITY;
  /** The latest snapshot, and the one before it. */
  private latest = nothing;
  private earlier = nothing;

  constructor(
    strip: Node,
    private readonly cards: TaskCards,
    /** Returns the views that lie over the orders now. */
    private readonly covers: () => readonly StripPart[],
  ) {
    const { tapCatcher } = this;
    tapCatcher.active = false;
    tapCatcher.clip = (x, y) => this.findAimedCard(tapCatcher.toWorld({ x, y })) !== undefined;
    Object.assign(tapCatcher.addComponent(Widget), { top: 0, right: 0, bottom: 0, left: 0 });
    this.button = tapCatcher.addComponent(PLButton);
    // The tap catcher covers several orders. A second tap right after the first may be meant for
    // another order, so it must not be ignored.
    this.button.clickGap = 0;
    this.button.chooseActionOnPress(({ point }) => {
      const card = this.findAimedCard(point);
      return card && (() => card.tap());
    });
    strip.addChild(tapCatcher);
  }

  /**
   * The tap catcher lies over the strip while the orders move, and for a moment after that. Call
   * this whenever the strip scrolls, and before each snapshot.
   */
  showOrHideTapCatcher(isScrolling: boolean): void {
    const { tapCatcher } = this;
    const wasMoving = tapCatcher.active;
    if (isScrolling) this.movesUntil = Math.max(this.movesUntil, clock.time);
    tapCatcher.active = this.button.isPressed || clock.time - this.movesUntil < REACTION;
    if (wasMoving && !tapCatcher.active) this.latest = this.earlier = nothing;
  }

  /**
   * Call this when a view starts to slide over the orders. `seconds` is the duration of the slide.
   * Until shortly after it, a tap reaches the order that the player saw at that place.
   */
  redirectTapsFor(seconds: number): void {
    this.movesUntil = clock.time + seconds;
    this.showOrHideTapCatcher(false);
  }

  rememberOrderPositions(): void {
    if (this.tapCatcher.active) return;
    const seen = this.cards.all.filter((card) => card.isActive());
    this.earlier = this.latest;
    this.latest = {
      orders: new Map(seen.map((card) => [card.task, card.getViewRect()])),
      covers: this.covers().map((view) => view.getViewRect()),
    };
  }

  /**
   * Returns the card that the player meant to touch: the one that lay there a moment ago, before
   * the cards moved. `touched` is the card that lies there now. The card of a delivered order lies
   * over the others while it leaves, so a second tap on it isn't meant for them.
   */
  findAimedCard({ x }: Point, touched?: BaseTaskBottom): BaseTaskBottom | undefined {
    const { orders, covers } = this.earlier;
    if (covers.some((place) => isWithin(place, x))) return touched;
    const { all, stayingCards } = this.cards;
    const leaving = all.filter(({ isLeaving }) => isLeaving);
    const wasThere = ({ task }: BaseTaskBottom) => {
      const place = orders.get(task);
      return place !== undefined && isWithin(place, x);
    };
    if (touched && wasThere(touched)) return touched;
    return [...leaving, ...stayingCards].find(wasThere) ?? touched;
  }
}

const isWithin = ({ x: left, width }: Rect, x: number): boolean => x >= left && x < left + width;
