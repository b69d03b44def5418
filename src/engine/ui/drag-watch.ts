import { distance, type Point } from '../base/geometry';
import type { Node } from '../scene/node';
import { clock } from '../time/clock';
import type { TouchEvent } from '../touch/touch-event';

interface Draggable {
  /** Whether a finger that went this way means to drag it. */
  wants(x: number, y: number): boolean;
  /** Whether it moves so fast that a finger can only mean to stop it. */
  readonly rushing: boolean;
  grab(): void;
  drag(delta: Readonly<Point>): void;
  drop(): void;
}

/**
 * Tells taps on what a list holds from drags of the list: the finger belongs to the button under it
 * until it moves along the list's axis, then the button gets a cancel and the list the finger. The hand that
 * holds the phone may rest on the list meanwhile.
 */
export class DragWatch {
  /** The one that drags. */
  private finger: number | null = null;
  /** Where it last came to, but for its trembling, and when. */
  private readonly place: Point = { x: 0, y: 0 };
  private movedAt = 0;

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
    if (this.finger !== null) this.drop();
  }

  private start(event: TouchEvent): void {
    if (this.finger === null && this.target.rushing) this.grab(event);
  }

  private move(event: TouchEvent): void {
    if (event.id !== this.finger && this.isFree) {
      const x = event.point.x - event.startPoint.x;
      const y = event.point.y - event.startPoint.y;
      if (Math.max(Math.abs(x), Math.abs(y)) <= DRAG_LIMIT || !this.target.wants(x, y)) return;
      this.grab(event);
    }
    if (event.id !== this.finger) return;
    if (distance(event.point, this.place) > DRAG_LIMIT) this.notePlace(event);
    this.target.drag(event.delta);
  }

  private end(event: TouchEvent): void {
    if (event.id === this.finger) this.drop();
  }

  /** A hand that has slipped, or has stopped the list, and rests there now leaves it to the next finger. */
  private get isFree(): boolean {
    return this.finger === null || clock.time - this.movedAt > REST;
  }

  private notePlace({ point }: TouchEvent): void {
    this.place.x = point.x;
    this.place.y = point.y;
    this.movedAt = clock.time;
  }

  private grab(event: TouchEvent): void {
    if (!event.take()) return;
    this.finger = event.id;
    this.notePlace(event);
    this.target.grab();
  }

  private drop(): void {
    this.finger = null;
    this.target.drop();
  }
}

/** In design units; the game's own drags begin at the same distance. */
const DRAG_LIMIT = 10;

/** In seconds. */
const REST = 0.3;
