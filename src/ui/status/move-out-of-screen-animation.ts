import {
  Component,
  type EaseName,
  type Node,
  type Point,
  registered,
  stage,
  type Tween,
  tween,
  Widget,
} from '../../engine';

export interface Departure {
  /** Returns a point in the parent's coordinates. Called again when the screen's size changes. */
  readonly destination: () => Point;
  readonly duration?: number;
  readonly animating?: boolean;
}

/**
 * Moves its node off the screen and back to its place, even if that place has changed in the
 * meantime.
 */
@registered('MoveOutOfScreenAnimation')
export class MoveOutOfScreenAnimation extends Component {
  /**
   * Position to which the node returns. This is (0, 0) until the node has left for the first time.
   */
  readonly originPosition: Point = { x: 0, y: 0 };
  /**
   * Whether the node crosses buttons on its way. If so, it takes no touches until it is back, so
   * that the buttons get them.
   */
  crossesButtons = false;

  private destination: (() => Point) | null = null;
  private way: Tween<Node> | null = null;

  get isMovedOut(): boolean {
    return this.destination !== null;
  }

  moveTo({ destination, duration = 0.3, animating = true }: Departure): void {
    const { node } = this;
    const isAtHome = !this.isMovedOut && !this.way?.isRunning;
    if (isAtHome) {
      Object.assign(this.originPosition, { x: node.x, y: node.y });
      if (this.crossesButtons) node.addTouchBlock();
    }
    this.destination = destination;
    this.setWidgetEnabled(false);
    this.startMoving(destination(), animating ? duration : 0, 'sineIn');
  }

  moveBack(animating = true, duration = 0.3): void {
    if (!this.isMovedOut) return;
    this.destination = null;
    this.realignOrigin();
    this.startMoving(this.originPosition, animating ? duration : 0, 'backOut').call(() => {
      this.setWidgetEnabled(true);
      if (this.crossesButtons) this.node.removeOneTouchBlock();
    });
  }

  override onEnable(): void {
    stage.on('resize', this.jumpToDestination, this);
    // The screen's size may have changed while a window covered this node.
    this.jumpToDestination();
  }

  override onDisable(): void {
    stage.offOwner(this);
  }

  private jumpToDestination(): void {
    if (this.destination) this.startMoving(this.destination(), 0, 'linear');
  }

  private startMoving({ x, y }: Point, seconds: number, easing: EaseName): Tween<Node> {
    this.way?.stop();
    if (seconds === 0) this.node.setPosition(x, y);
    this.way = tween(this.node).to(seconds, { x, y }, { easing }).start();
    return this.way;
  }

  /**
   * If the node has a widget, the widget works out the place again, because the screen's size may
   * have changed since the node left.
   */
  private realignOrigin(): void {
    const { node } = this;
    const widget = node.getComponent(Widget);
    if (!widget) return;
    const { x, y } = node;
    widget.align();
    Object.assign(this.originPosition, { x: node.x, y: node.y });
    node.setPosition(x, y);
  }

  /**
   * Switches the node's widget off while the node is away. Otherwise the widget would pull the node
   * back.
   */
  private setWidgetEnabled(enabled: boolean): void {
    const widget = this.node.getComponent(Widget);
    if (widget) widget.enabled = enabled;
  }
}
