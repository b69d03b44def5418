import { Component, fade, type Point, registered, type Tween, tween } from '../engine';
import { RedDotManager, type RedDotType } from './red-dot-manager';

/**
 * A small badge on a button. It shows while the player can take something behind that button. The
 * badge has one or more types, each for one kind of thing to take. If there is only something new
 * to look at, it shows its child node `news` instead, or stays hidden if it has no such child.
 */
@registered('RedDot')
export class RedDot extends Component {
  types: RedDotType[] = [];
  /**
   * Distinguishes this dot from others with the same type. If it is empty, the manager uses a
   * number.
   */
  id = '';
  /** Whether the dot hops to attract attention. */
  isShow = true;
  /** Whether the badge should show. Already false while it fades out. */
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
    this.endHopAndStartNext();
  }

  override onDestroy(): void {
    this.stopAnimation();
    RedDotManager.unregisterRedDot(this.types, this);
  }

  /** Shows or hides the dot, depending on what waits for the player now. */
  resetShow(): void {
    const news = this.node.find('news');
    const canTake = RedDotManager.getIsShowByTypes(this.types);
    const hasNews = () => this.types.some((type) => RedDotManager.showFactor(type) === 'news');
    this.isOn = canTake || (news !== null && hasNews());
    if (news && this.isOn) news.active = !canTake;
    fade(this.node, this.isOn);
  }

  /** Sets the position to which the dot returns after each hop. */
  resetOrgPosition({ x, y }: Readonly<Point> = this.node): void {
    this.restPosition.x = x;
    this.restPosition.y = y;
  }

  /** Adds a type. The dot then also appears when something of this type waits for the player. */
  add(type: RedDotType): void {
    if (!this.types.includes(type)) this.types.push(type);
    this.registerAndRefresh();
  }

  /** Removes all types, so that the dot hides. */
  clear(): void {
    RedDotManager.unregisterRedDot(this.types, this);
    this.types = [];
    this.resetShow();
  }

  registerAndRefresh(): void {
    RedDotManager.registerRedDot(this.types, this);
    this.resetShow();
  }

  /** Lets the dot hop in turn with the others, until `stopAnimation` is called. */
  showAmination(): void {
    hoppers.add(this);
    startNextHop();
  }

  stopAnimation(): void {
    hoppers.delete(this);
    this.endHopAndStartNext();
  }

  /**
   * Plays one hop: the dot squats on its lower edge, jumps and lands. It stays nearly round all the
   * time. `done` is called after a pause.
   */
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
      .markDecorative()
      .start();
  }

  private applyPose(scaleX: number, scaleY: number, lift: number): void {
    const { node, restPosition } = this;
    node.setScale(scaleX, scaleY);
    node.setPosition(
      restPosition.x,
      restPosition.y + lift - node.anchorY * node.height * (1 - scaleY),
    );
  }

  private endHopAndStartNext(): void {
    if (!this.motion) return;
    this.motion.stop();
    this.motion = null;
    this.applyPose(1, 1, 0);
    if (hopping === this) hopping = null;
    startNextHop();
  }
}

/**
 * All dots that hop. They take turns, so that only one dot on the screen asks for attention at a
 * time.
 */
const hoppers = new Set<RedDot>();
let hopping: RedDot | null = null;

function startNextHop(): void {
  if (hopping) return;
  for (const dot of hoppers) {
    if (!dot.isRunning) continue;
    hopping = dot;
    dot.hop(() => {
      // Moves the dot to the end of the queue.
      hoppers.delete(dot);
      hoppers.add(dot);
      hopping = null;
      startNextHop();
    });
    return;
  }
}
