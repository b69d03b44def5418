import { Component, distance, type Point, registered, type TouchEvent } from '../../engine';

/** Who hears of taps and drags. Points are those of the screen; copy what is needed later. */
export interface TouchEventProtocol {
  /** A finger came down; it may become a tap or a drag. */
  onPress?(point: Readonly<Point>): void;
  /** Lifted without having been dragged, however long that took. */
  onTouch?(point: Readonly<Point>): void;
  onDragStart?(start: Readonly<Point>): void;
  onDragMove?(start: Readonly<Point>, point: Readonly<Point>, delta: Readonly<Point>): void;
  onDragEnd?(start: Readonly<Point>, point: Readonly<Point>): void;
  /** The system took the finger away, as for a call, or the node went: nobody meant to drop. */
  onTouchLost?(): void;
}

/** A finger that moves further than this drags. */
const DRAG_DISTANCE = 10;

/**
 * Makes taps and drags of the touches on its node. Any finger can tap or begin to drag while others rest
 * there, as may the hand that holds the phone; while one drags, all others are ignored.
 */
@registered('TouchEventHandler')
export class TouchEventHandler extends Component {
  /** Keeps the touches from the nodes beneath. */
  blockEvent = false;
  delegate: TouchEventProtocol | null = null;

  /** Fingers that are down and haven't moved yet. */
  private readonly resting = new Set<number>();
  private dragging: TouchEvent | null = null;
  /** The resting one of which the delegate has heard last. */
  private pressing: number | null = null;

  override onEnable(): void {
    this.node
      .on('touch-start', this.onTouchStart, this)
      .on('touch-move', this.onTouchMove, this)
      // A node hears these wherever the finger was lifted.
      .on('capture-end', this.onTouchEnd, this)
      .on('capture-cancel', this.onTouchLost, this);
  }

  override onDisable(): void {
    this.node.offOwner(this);
    this.resting.clear();
    if (this.dragging || this.pressing !== null) this.reportTouchLost();
  }

  override onDestroy(): void {
    this.delegate = null;
  }

  private onTouchStart(event: TouchEvent): void {
    if (!this.blockEvent) event.passOn();
    // The hand that holds the phone may have slipped before it came to rest.
    if (this.dragging && !this.dragging.isBusy) this.reportTouchLost();
    if (this.dragging) return;
    this.resting.add(event.id);
    this.reportPress(event);
  }

  private onTouchMove(event: TouchEvent): void {
    const { id, startPoint, point, delta } = event;
    if (this.resting.has(id) && distance(startPoint, point) > DRAG_DISTANCE) {
      this.reportPress(event);
      this.pressing = null;
      this.resting.clear();
      this.dragging = event;
      this.delegate?.onDragStart?.(startPoint);
    }
    if (event === this.dragging) this.delegate?.onDragMove?.(startPoint, point, delta);
  }

  private onTouchEnd(event: TouchEvent): void {
    const { id, startPoint, point } = event;
    if (event === this.dragging) {
      this.dragging = null;
      this.delegate?.onDragEnd?.(startPoint, point);
    } else if (this.resting.delete(id)) {
      this.reportPress(event);
      this.pressing = null;
      this.delegate?.onTouch?.(point);
    }
  }

  private onTouchLost(event: TouchEvent): void {
    this.resting.delete(event.id);
    if (event === this.dragging || event.id === this.pressing) this.reportTouchLost();
  }

  /** The delegate knows one finger at a time. */
  private reportPress({ id, startPoint }: TouchEvent): void {
    if (id === this.pressing) return;
    this.pressing = id;
    this.delegate?.onPress?.(startPoint);
  }

  private reportTouchLost(): void {
    this.dragging = null;
    this.pressing = null;
    this.delegate?.onTouchLost?.();
  }
}
