import type { Point, Rect } from '../../engine';
import type { BaseTask } from '../base-task';
import type { BaseTaskBottom } from '../cards/base-task-bottom';
import type { CardPools } from '../cards/card-pools';

type Places = Map<BaseTaskBottom, Rect>;

/** The order cards of a strip, from left to right. */
export class TaskCards {
  /** With those that are leaving. */
  all: readonly BaseTaskBottom[] = [];

  /** On the screen, at the last look and at the one before. */
  private places: Places = new Map();
  private earlier: Places = new Map();
  /** Before the strip began to scroll by itself. */
  private resting: Places = new Map();

  constructor(
    private readonly pools: CardPools,
    /** A card has played its way out. */
    private readonly onGone: () => void,
  ) {}

  get staying(): BaseTaskBottom[] {
    return this.all.filter(({ isLeaving }) => !isLeaving);
  }

  get isAnyLeaving(): boolean {
    return this.all.some(({ isLeaving }) => isLeaving);
  }

  cardOf(task: BaseTask): BaseTaskBottom | undefined {
    return this.all.find((card) => card.task === task && !card.isLeaving);
  }

  /** Called every tenth of a second. */
  notePlaces(): void {
    const seen = this.all.filter((card) => card.isActive());
    this.earlier = this.places;
    this.places = new Map(seen.map((card) => [card, card.getViewRect()]));
  }

  /** The strip is about to scroll by itself. */
  noteRest(): void {
    this.resting = new Map(this.places);
  }

  /** What a finger was on its way to that comes down while the strip scrolls by itself. */
  restingAt(point: Point): BaseTaskBottom | undefined {
    return this.all.find((card) => isIn(this.resting, card, point));
  }

  /**
   * Cards pass each other: a finger aims at what the player saw a moment before it came down. That may be
   * an order that was just delivered, which lies over the others; then a second tap is meant for none.
   */
  meantBy(point: Point, touched: BaseTaskBottom): BaseTaskBottom {
    const leaving = this.all.filter(({ isLeaving }) => isLeaving);
    const candidates = [touched, ...leaving, ...this.staying];
    return candidates.find((card) => isIn(this.earlier, card, point)) ?? touched;
  }

  /** A leaving card keeps its place, and new ones come when it is gone. Returns the new ones. */
  lineUp(tasks: readonly BaseTask[], animated: boolean): BaseTaskBottom[] {
    for (const card of this.staying) {
      if (!tasks.includes(card.task) || this.pools.isOutdated(card)) this.dismiss(card, 0);
    }
    if (!animated) this.remove(this.all.filter(({ isLeaving }) => isLeaving));
    const { all: before, isAnyLeaving } = this;
    const line = tasks.flatMap(
      (task) => this.cardOf(task) ?? (isAnyLeaving ? null : this.pools.take(task)) ?? [],
    );
    for (const [index, card] of before.entries()) if (card.isLeaving) line.splice(index, 0, card);
    this.all = line;
    return line.filter((card) => !before.includes(card));
  }

  dismiss(card: BaseTaskBottom, delay: number): void {
    card.leave(delay, () => {
      this.remove([card]);
      this.onGone();
    });
  }

  private remove(gone: readonly BaseTaskBottom[]): void {
    this.all = this.all.filter((card) => !gone.includes(card));
    for (const card of gone) {
      this.pools.give(card);
      // It may soon show another order.
      for (const places of [this.places, this.earlier, this.resting]) places.delete(card);
    }
  }
}

function isIn(places: Places, card: BaseTaskBottom, { x }: Point): boolean {
  const place = places.get(card);
  return place !== undefined && x >= place.x && x < place.x + place.width;
}
