import { Component, distance, type Point, registered, type TouchEvent } from '../../engine';

/**
 * Receives taps and drags. Points are positions on the screen. Copy them to keep them, because the
 * objects are reused.
 */
export interface TouchEventProtocol {
  /** Called when a finger touches the node. A tap or a drag may follow. */
  onPress?(point: Readonly<Point>): void;
  /** Called when a finger is lifted without a drag, however long it was down. */
  onTouch?(point: Readonly<Point>): void;
  onDragStart?(start: Readonly<Point>): void;
  onDragMove?(start: Readonly<Point>, point: Readonly<Point>, delta: Readonly<Point>): void;
  onDragEnd?(start: Readonly<Point>, point: Readonly<Point>): void;
  /**
   * Called when the touch ends without the player's intention: the system has taken it away, for
   * example for a phone call, or the node was disabled. Nothing should be dropped.
   */
  onTouchLost?(): void;
}

/** Distance beyond which a moving finger counts as dragging. */
const DRAG_DISTANCE = 10;

/**
 * Turns the touches on its node into taps and drags. The hand that holds the phone may rest on the
 * node, so any finger can tap or start to drag while others are down. During a drag, all other
 * fingers are ignored.
 */
@registered('TouchEventHandler')
export class TouchEventHandler extends Component {
  /** Whether touches stop at this node, so that the nodes below don't receive them. */
  blockEvent = false;
  delegate: TouchEventProtocol | null = null;

  /** Ids of the fingers that are down and haven't moved yet. */
  private readonly resting = new Set<number>();
  private dragging: TouchEvent | null = null;
  /**
   * Id of the finger whose press was last reported to the delegate. Null when that finger is up or
   * drags.
   */
  private pressing: number | null = null;

  override onEnable(): void {
    this.node
      .on('touch-start', this.onTouchStart, this)
      .on('touch-move', this.onTouchMove, this)
      // These events arrive even if the finger is lifted outside the node.
      .on('capture-end', this.onTouchEnd, this)
      .on('capture-cancel', this.onTouchLost, this);
  }

  override onDisable(): void {
    this.node.offOwner(this);
    this.resting.clear();
    if (this.dragging || this.pressing !== null) this.cancelTouch();
  }

  override onDestroy(): void {
    this.delegate = null;
  }

  private onTouchStart(event: TouchEvent): void {
    if (!this.blockEvent) event.passOn();
    // The current drag may be an accident: a finger of the hand that holds the phone has slipped a
    // little, and now rests on the screen. Such a drag ends here, so that the new finger can tap or
    // drag.
    if (this.dragging && !this.dragging.isTappingOrDragging) this.cancelTouch();
    if (this.dragging) return;
    this.resting.add(event.id);
    this.reportTouchdownOnce(event);
  }

  private onTouchMove(event: TouchEvent): void {
    const { id, startPoint, point, delta } = event;
    if (this.resting.has(id) && distance(startPoint, point) > DRAG_DISTANCE) {
      this.reportTouchdownOnce(event);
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
      this.reportTouchdownOnce(event);
      this.pressing = null;
      this.delegate?.onTouch?.(point);
    }
  }

  private onTouchLost(event: TouchEvent): void {
    this.resting.delete(event.id);
    if (event === this.dragging || event.id === this.pressing) this.cancelTouch();
  }

  /**
   * Reports a press, unless this finger was the last one reported. The delegate handles one finger
   * at a time.
   */
  private reportTouchdownOnce({ id, startPoint }: TouchEvent): void {
    if (id === this.pressing) return;
    this.pressing = id;
    this.delegate?.onPress?.(startPoint);
  }

  private cancelTouch(): void {
    this.dragging = null;
    this.pressing = null;
    this.delegate?.onTouchLost?.();
  }
}
