import { clock, Node, type Point, type Rect, Widget } from '../../engine';
import { PLButton } from '../../ui';
import type { BaseTask } from '../base-task';
import type { BaseTaskBottom } from '../cards/base-task-bottom';
import type { TaskCards } from './task-cards';

/** Seconds between two looks. */
export const LOOK_EVERY = 0.1;
/** Seconds from what the player sees to the touch. */
const REACTION = 2 * LOOK_EVERY;

type Places = ReadonlyMap<BaseTask, Rect>;

/**
 * A thumb goes to where an order was when it set out, though the cards have moved since. While the strip
 * scrolls by itself, nobody's eye follows: then a sheet lies over it, and takes the taps for what stood
 * there before. Where no order did, the strip itself answers.
 */
export class QuickThumb {
  private readonly sheet = new Node('scroll_sheet');
  private readonly button: PLButton;
  private movesUntil = Number.NEGATIVE_INFINITY;
  /** Where the orders were on the screen, at the last look and at the one before. */
  private latest: Places = new Map();
  private earlier: Places = new Map();

  constructor(
    strip: Node,
    private readonly cards: TaskCards,
  ) {
    const { sheet } = this;
    sheet.active = false;
    sheet.clip = (x, y) => this.aimedAt(sheet.toWorld({ x, y })) !== undefined;
    Object.assign(sheet.addComponent(Widget), { top: 0, right: 0, bottom: 0, left: 0 });
    this.button = sheet.addComponent(PLButton);
    // It stands for several orders.
    this.button.clickGap = 0;
    this.button.onPress(({ point }) => {
      const card = this.aimedAt(point);
      return card && (() => card.tap());
    });
    strip.addChild(sheet);
  }

  /** Called at every step of a scroll, and at every look. */
  watch(isScrolling: boolean): void {
    const { sheet } = this;
    const wasScrolling = sheet.active;
    if (isScrolling) this.movesUntil = Math.max(this.movesUntil, clock.time);
    sheet.active = this.button.pressed || clock.time - this.movesUntil < REACTION;
    if (wasScrolling && !sheet.active) this.latest = this.earlier = new Map();
  }

  /** For so many seconds something moves over the orders by itself. */
  cover(seconds: number): void {
    this.movesUntil = clock.time + seconds;
    this.watch(false);
  }

  look(): void {
    if (this.sheet.active) return;
    const seen = this.cards.all.filter((card) => card.isActive());
    this.earlier = this.latest;
    this.latest = new Map(seen.map((card) => [card.task, card.getViewRect()]));
  }

  /**
   * `touched` lies there now. An order that was just delivered lies over the others: a second tap on it
   * is meant for none.
   */
  aimedAt({ x }: Point, touched?: BaseTaskBottom): BaseTaskBottom | undefined {
    const { all, staying } = this.cards;
    const leaving = all.filter(({ isLeaving }) => isLeaving);
    const wasThere = ({ task }: BaseTaskBottom) => {
      const place = this.earlier.get(task);
      return place !== undefined && x >= place.x && x < place.x + place.width;
    };
    if (touched && wasThere(touched)) return touched;
    return [...leaving, ...staying].find(wasThere) ?? touched;
  }
}
