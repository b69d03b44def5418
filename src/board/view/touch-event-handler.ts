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

/** Makes taps and drags of the touches on its node. It follows one finger; others wait their turn. */
@registered('TouchEventHandler')
export class TouchEventHandler extends Component {
  /** Keeps the touches from the nodes beneath. */
  blockEvent = false;
  delegate: TouchEventProtocol | null = null;

  private finger: number | null = null;
  private dragging = false;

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
    if (this.finger !== null) this.lose();
  }

  override onDestroy(): void {
    this.delegate = null;
  }

  private onTouchStart(event: TouchEvent): void {
    if (!this.blockEvent) event.passOn();
    if (this.finger !== null) return;
    this.finger = event.id;
    this.delegate?.onPress?.(event.point);
  }

  private onTouchMove({ id, startPoint, point, delta }: TouchEvent): void {
    if (id !== this.finger) return;
    if (!this.dragging) {
      if (distance(startPoint, point) <= DRAG_DISTANCE) return;
      this.dragging = true;
      this.delegate?.onDragStart?.(startPoint);
    }
    this.delegate?.onDragMove?.(startPoint, point, delta);
  }

  private onTouchEnd({ id, startPoint, point }: TouchEvent): void {
    if (id !== this.finger) return;
    const { dragging } = this;
    this.forget();
    if (dragging) this.delegate?.onDragEnd?.(startPoint, point);
    else this.delegate?.onTouch?.(point);
  }

  private onTouchLost({ id }: TouchEvent): void {
    if (id === this.finger) this.lose();
  }

  private lose(): void {
    this.forget();
    this.delegate?.onTouchLost?.();
  }

  private forget(): void {
    this.finger = null;
    this.dragging = false;
  }
}
