import { clock, Node, type Point, type Rect, Widget } from '../../engine';
import { PLButton } from '../../ui';
import type { BaseTask } from '../base-task';
import type { BaseTaskBottom } from '../order-cards/base-task-bottom';
import type { StripPart } from './strip-part';
import type { TaskCards } from './task-cards';

/** Seconds between two looks. */
export const LOOK_INTERVAL = 0.1;
/** Seconds from what the player sees to the touch. */
const REACTION = 2 * LOOK_INTERVAL;

/** On the screen. */
interface Look {
  readonly orders: ReadonlyMap<BaseTask, Rect>;
  /** What lay over the orders. */
  readonly covers: readonly Rect[];
}

const nothing: Look = { orders: new Map(), covers: [] };

/**
 * A thumb goes to where an order was when it set out, though the cards have moved since. While the strip
 * scrolls by itself, or a card slides over it, nobody's eye follows: then a sheet lies over it, and takes
 * the taps for the orders that were seen there before. Elsewhere the strip itself answers.
 */
export class QuickThumb {
  private readonly sheet = new Node('thumb_sheet');
  private readonly button: PLButton;
  private movesUntil = Number.NEGATIVE_INFINITY;
  /** The last look at the strip, and the one before. */
  private latest = nothing;
  private earlier = nothing;

  constructor(
    strip: Node,
    private readonly cards: TaskCards,
    /** Those that stand over the orders now. */
    private readonly covers: () => readonly StripPart[],
  ) {
    const { sheet } = this;
    sheet.active = false;
    sheet.clip = (x, y) => this.findAimedCard(sheet.toWorld({ x, y })) !== undefined;
    Object.assign(sheet.addComponent(Widget), { top: 0, right: 0, bottom: 0, left: 0 });
    this.button = sheet.addComponent(PLButton);
    // It stands for several orders.
    this.button.clickGap = 0;
    this.button.onPress(({ point }) => {
      const card = this.findAimedCard(point);
      return card && (() => card.tap());
    });
    strip.addChild(sheet);
  }

  /** Called at every step of a scroll, and at every look. */
  updateSheet(isScrolling: boolean): void {
    const { sheet } = this;
    const wasMoving = sheet.active;
    if (isScrolling) this.movesUntil = Math.max(this.movesUntil, clock.time);
    sheet.active = this.button.pressed || clock.time - this.movesUntil < REACTION;
    if (wasMoving && !sheet.active) this.latest = this.earlier = nothing;
  }

  /** For so many seconds something moves over the orders by itself. */
  expectMotion(seconds: number): void {
    this.movesUntil = clock.time + seconds;
    this.updateSheet(false);
  }

  rememberPositions(): void {
    if (this.sheet.active) return;
    const seen = this.cards.all.filter((card) => card.isActive());
    this.earlier = this.latest;
    this.latest = {
      orders: new Map(seen.map((card) => [card.task, card.getViewRect()])),
      covers: this.covers().map((view) => view.getViewRect()),
    };
  }

  /**
   * `touched` lies there now. An order that was just delivered lies over the others: a second tap on it
   * is meant for none.
   */
  findAimedCard({ x }: Point, touched?: BaseTaskBottom): BaseTaskBottom | undefined {
    const { orders, covers } = this.earlier;
    if (covers.some((place) => isWithin(place, x))) return touched;
    const { all, staying } = this.cards;
    const leaving = all.filter(({ isLeaving }) => isLeaving);
    const wasThere = ({ task }: BaseTaskBottom) => {
      const place = orders.get(task);
      return place !== undefined && isWithin(place, x);
    };
    if (touched && wasThere(touched)) return touched;
    return [...leaving, ...staying].find(wasThere) ?? touched;
  }
}

const isWithin = ({ x: left, width }: Rect, x: number): boolean => x >= left && x < left + width;
