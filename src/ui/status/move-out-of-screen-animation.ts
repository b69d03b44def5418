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

const SECONDS = 0.3;

/** Lets its node leave the screen and come back to where it belongs, also when that has moved. */
@registered('MoveOutOfScreenAnimation')
export class MoveOutOfScreenAnimation extends Component {
  /** Where it stands when it is not away. */
  private readonly home: Point = { x: 0, y: 0 };
  private destination: (() => Point) | null = null;
  private way: Tween<Node> | null = null;

  /** `destination` is in the parent's space, and asked again when the screen changes its size. */
  moveTo(destination: () => Point, animating: boolean): void {
    const { node } = this;
    const isAtHome = !this.destination && !this.way?.running;
    if (isAtHome) Object.assign(this.home, { x: node.x, y: node.y });
    this.destination = destination;
    this.hold(false);
    this.go(destination(), animating ? SECONDS : 0, 'sineIn');
  }

  moveBack(animating: boolean): void {
    if (!this.destination) return;
    this.destination = null;
    this.findHome();
    this.go(this.home, animating ? SECONDS : 0, 'backOut').call(() => this.hold(true));
  }

  override onEnable(): void {
    stage.on('resize', this.stayOut, this);
  }

  override onDisable(): void {
    stage.offOwner(this);
  }

  private stayOut(): void {
    if (this.destination) this.go(this.destination(), 0, 'linear');
  }

  private go({ x, y }: Point, seconds: number, easing: EaseName): Tween<Node> {
    this.way?.stop();
    if (seconds === 0) this.node.setPosition(x, y);
    this.way = tween(this.node).to(seconds, { x, y }, { easing }).start();
    return this.way;
  }

  /** A widget knows better than the past: the screen may have another size by now. */
  private findHome(): void {
    const { node } = this;
    const widget = node.getComponent(Widget);
    if (!widget) return;
    const { x, y } = node;
    widget.align();
    Object.assign(this.home, { x: node.x, y: node.y });
    node.setPosition(x, y);
  }

  /** A widget would pull the node back. */
  private hold(enabled: boolean): void {
    const widget = this.node.getComponent(Widget);
    if (widget) widget.enabled = enabled;
  }
}
