import type { Point } from '../base/geometry';
import type { Node } from '../scene/node';
import { clock } from '../time/clock';
import type { TouchEvent } from '../touch/touch-event';

interface Draggable {
  /** Whether a finger that went this way means to drag it. */
  acceptsDrag(x: number, y: number): boolean;
  /** Whether it moves so fast that a finger can only mean to stop it. */
  readonly isMovingFast: boolean;
  grab(): void;
  /** `seconds`: what that way took. */
  drag(delta: Readonly<Point>, seconds: number): void;
  /** `rested`: for how many seconds the finger had stood still. */
  drop(restedSeconds: number): void;
}

/**
 * Tells taps on what a list holds from drags of the list: the finger belongs to the button under it
 * until it moves along the list's axis, then the button gets a cancel and the list the finger. The hand that
 * holds the phone may rest on the list meanwhile.
 */
export class DragWatch {
  /** The one that drags, and when it last moved on. */
  private finger: number | null = null;
  private movedAt = 0;
  /** For how many seconds it has at most trembled since. */
  private rested = 0;
  /** Where each finger last came to. Its trembling there leads nowhere. */
  private readonly places = new Map<number, Readonly<Point>>();

  constructor(
    private readonly node: Node,
    private readonly target: Draggable,
  ) {}

  enable(): void {
    this.node
      .on('capture-start', this.start, this)
      .on('capture-move', this.move, this)
      .on('capture-end', this.end, this)
      .on('capture-cancel', this.end, this);
  }

  disable(): void {
    this.node.offOwner(this);
    this.places.clear();
    if (this.finger !== null) this.drop();
  }

  private start(event: TouchEvent): void {
    this.places.set(event.id, { ...event.point });
    if (this.finger === null && this.target.isMovingFast) this.grab(event);
  }

  private move(event: TouchEvent): void {
    const { id, point, startPoint, delta, seconds } = event;
    const place = this.places.get(id) ?? startPoint;
    const [x, y] = [point.x - place.x, point.y - place.y];
    const isFar = Math.max(Math.abs(x), Math.abs(y)) > DRAG_LIMIT;
    const canGrab = id !== this.finger && this.isFree;
    // A swipe across the list stays one as a whole, however it wobbles.
    if (isFar && (!canGrab || this.target.acceptsDrag(x, y))) {
      this.places.set(id, { ...point });
      if (canGrab) this.grab(event);
      else if (id === this.finger) this.movedAt = clock.time;
    }
    if (id !== this.finger) return;
    this.rested = isFar ? 0 : this.rested + seconds;
    this.target.drag(delta, seconds);
  }

  private end({ id, seconds }: TouchEvent): void {
    this.places.delete(id);
    if (id !== this.finger) return;
    this.rested += seconds;
    this.drop();
  }

  /** A hand that has slipped, or has stopped the list, and rests there now leaves it to the next finger. */
  private get isFree(): boolean {
    return this.finger === null || clock.time - this.movedAt > REST;
  }

  private grab(event: TouchEvent): void {
    if (!event.claim()) return;
    this.finger = event.id;
    this.movedAt = clock.time;
    this.rested = 0;
    this.target.grab();
  }

  private drop(): void {
    this.finger = null;
    this.target.drop(this.rested);
  }
}

/** In design units; the game's own drags begin at the same distance. */
const DRAG_LIMIT = 10;

/** In seconds. */
const REST = 0.3;
