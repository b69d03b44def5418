import type { Point } from '../base/geometry';
import type { Node } from '../scene/node';
import { clock } from '../time/clock';
import type { TouchEvent } from '../touch/touch-event';

interface Draggable {
  /** Whether a finger that has moved this far wants to drag the list. */
  acceptsDrag(movedX: number, movedY: number): boolean;
  /** Whether the list moves so fast that a finger can only mean to stop it. */
  readonly isMovingFast: boolean;
  grab(): void;
  /** Called for each movement of the finger. */
  drag(delta: Readonly<Point>, secondsTaken: number): void;
  /** `restedSeconds` is how long the finger stood still before it was lifted. */
  drop(restedSeconds: number): void;
}

/**
 * Distinguishes drags of a list from taps on its content. A finger belongs to the button under it
 * until it moves along the list's axis. Then the list claims the finger, and the button gets a
 * cancel event. Meanwhile, the hand that holds the phone may rest on the list.
 */
export class DragWatch {
  /**
   * The finger that drags the list. `movedAt` is the time of its last real movement: trembling
   * doesn't count.
   */
  private finger: number | null = null;
  private movedAt = 0;
  /** Seconds for which the dragging finger has only trembled, or not moved at all. */
  private rested = 0;
  /** Where each finger has moved to, without its trembling. */
  private readonly places = new Map<number, Readonly<Point>>();

  constructor(
    private readonly node: Node,
    private readonly target: Draggable,
  ) {}

  enable(): void {
    this.node
      .on('capture-start', this.catchMovingList, this)
      .on('capture-move', this.move, this)
      .on('capture-end', this.end, this)
      .on('capture-cancel', this.end, this);
  }

  disable(): void {
    this.node.offOwner(this);
    this.places.clear();
    if (this.finger !== null) this.endDrag();
  }

  private catchMovingList(event: TouchEvent): void {
    this.places.set(event.id, { ...event.point });
    if (this.finger === null && this.target.isMovingFast) this.tryGrab(event);
  }

  private move(event: TouchEvent): void {
    const { id, point, startPoint, delta, seconds } = event;
    const place = this.places.get(id) ?? startPoint;
    const [x, y] = [point.x - place.x, point.y - place.y];
    const isFar = Math.max(Math.abs(x), Math.abs(y)) > DRAG_LIMIT;
    const canGrab = this.mayGrab(id);
    // If the finger swipes across the list instead of along it, the starting point is kept. The
    // direction is then judged by the whole swipe, however much the finger wobbles.
    if (isFar && (!canGrab || this.target.acceptsDrag(x, y))) {
      this.places.set(id, { ...point });
      if (canGrab) this.tryGrab(event);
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
    this.endDrag();
  }

  /**
   * Whether this finger may grab the list. It may even take the list from another finger that has
   * rested for a while, because a hand that only lies on the screen must not block the list.
   */
  private mayGrab(finger: number): boolean {
    if (this.finger === null) return true;
    return finger !== this.finger && clock.time - this.movedAt > REST;
  }

  private tryGrab(event: TouchEvent): void {
    if (!event.claim()) return;
    this.finger = event.id;
    this.movedAt = clock.time;
    this.rested = 0;
    this.target.grab();
  }

  private endDrag(): void {
    this.finger = null;
    this.target.drop(this.rested);
  }
}

/**
 * Distance in design units from which a movement counts as a drag. Other drags in the game begin at
 * the same distance.
 */
const DRAG_LIMIT = 10;

/** Seconds without a movement after which a finger counts as resting. */
const REST = 0.3;
