import { Component, fade, type Point, registered, type Tween, tween } from '../engine';
import { RedDotManager, type RedDotType } from './red-dot-manager';

/**
 * A badge that shows while at least one of its types has something for the player. If it has a
 * child `news`, that picture shows when there are only news.
 */
@registered('RedDot')
export class RedDot extends Component {
  types: RedDotType[] = [];
  /** Tells it from other dots of its types; a number when empty. */
  id = '';
  /** Whether it hops. */
  isShow = true;
  /** Something waits. One that still fades is off. */
  isOn = false;

  private readonly restPosition: Point = { x: 0, y: 0 };
  private motion: Tween | null = null;

  override start(): void {
    this.resetOrgPosition();
    this.registerAndRefresh();
    if (this.isShow) this.showAmination();
  }

  override onEnable(): void {
    startNextHop();
  }

  override onDisable(): void {
    this.endHop();
  }

  override onDestroy(): void {
    this.stopAnimation();
    RedDotManager.unregisterRedDot(this.types, this);
  }

  resetShow(): void {
    const news = this.node.find('news');
    const canTake = RedDotManager.getIsShowByTypes(this.types);
    this.isOn = canTake || (news !== null && RedDotManager.hasNews(this.types));
    if (news && this.isOn) news.active = !canTake;
    fade(this.node, this.isOn);
  }

  /** Where it rests between its hops. */
  resetOrgPosition({ x, y }: Readonly<Point> = this.node): void {
    this.restPosition.x = x;
    this.restPosition.y = y;
  }

  add(type: RedDotType): void {
    if (!this.types.includes(type)) this.types.push(type);
    this.registerAndRefresh();
  }

  /** Drops all its types, so it hides. */
  clear(): void {
    RedDotManager.unregisterRedDot(this.types, this);
    this.types = [];
    this.resetShow();
  }

  registerAndRefresh(): void {
    RedDotManager.registerRedDot(this.types, this);
    this.resetShow();
  }

  showAmination(): void {
    hoppers.add(this);
    startNextHop();
  }

  stopAnimation(): void {
    hoppers.delete(this);
    this.endHop();
  }

  /** One hop, off its foot: it squats, jumps and lands, and stays round enough to be a dot. */
  hop(done: () => void): void {
    const pose = { x: 1, y: 1, lift: 0 };
    const onUpdate = () => this.applyPose(pose.x, pose.y, pose.lift);
    const squat = { x: 1.1, y: 0.9 };
    const soft = { onUpdate, easing: 'backOut' } as const;
    this.motion = tween(pose)
      .to(0.4, squat, { onUpdate })
      .parallel(
        tween(pose).to(0.3, { lift: 9 }, { onUpdate, easing: 'circOut' }),
        tween(pose).to(0.15, { x: 0.94, y: 1.08 }, { onUpdate }),
      )
      .to(0.2, { lift: 0 }, { onUpdate, easing: 'circIn' })
      .to(0.2, squat, soft)
      .to(0.15, { x: 1, y: 1 }, soft)
      .delay(0.8)
      .call(done)
      .markIdle()
      .start();
  }

  private applyPose(x: number, y: number, lift: number): void {
    const { node, restPosition } = this;
    node.setScale(x, y);
    node.setPosition(restPosition.x, restPosition.y + lift - node.anchorY * node.height * (1 - y));
  }

  private endHop(): void {
    if (!this.motion) return;
    this.motion.stop();
    this.motion = null;
    this.applyPose(1, 1, 0);
    if (hopping === this) hopping = null;
    startNextHop();
  }
}

/** They hop in turns: only one dot on the screen asks for attention at a time. */
const hoppers = new Set<RedDot>();
let hopping: RedDot | null = null;

function startNextHop(): void {
  if (hopping) return;
  for (const dot of hoppers) {
    if (!dot.isRunning) continue;
    hopping = dot;
    dot.hop(() => {
      // To the end of the line.
      hoppers.delete(dot);
      hoppers.add(dot);
      hopping = null;
      startNextHop();
    });
    return;
  }
}
