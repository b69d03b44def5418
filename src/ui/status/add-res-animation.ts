import { AudioPath } from '../../core/audio-path';
import { GameUtils } from '../../core/game-utils';
import {
  clock,
  type Frame,
  Node,
  type Point,
  random,
  Sprite,
  stage,
  tween,
  uiSound,
} from '../../engine';
import { FlightGoal } from './flight-goal';

/**
 * A flight of several icons from one point to another, in world coordinates. All callbacks except
 * `firstCall` are made even if the flight is interrupted.
 */
export interface ResAnimationModel {
  /** Start of the flight. The caller may still change both points until the next frame. */
  starPoint: Point;
  endPoint: () => Point;
  /** The amount that the icons represent. Most flights show ten icons, whatever the amount. */
  readonly value: number;
  /** Whether an amount below ten sends exactly that many icons. */
  readonly isRealNumber?: boolean;
  /**
   * `everyDelay`: seconds between the starts of two icons. `bezerTime`: seconds that each icon
   * flies.
   */
  readonly everyDelay?: number;
  readonly bezerTime?: number;
  /**
   * Whether all icons fly in a curve to the same side, like a flock. By default they fan out to
   * both sides. The amount decides how many icons a flock has, from four to ten.
   */
  readonly arc?: boolean;
  /**
   * Whether the icons first spread into a ring, so that the player can count them. Works only with
   * `isRealNumber`.
   */
  readonly animClear?: boolean;
  /** The sound that each icon makes when it lands. */
  readonly sound?: string;
  /** Whether each icon pulses once after its landing, before it disappears. */
  readonly isPulsing?: boolean;
  /**
   * Whether the player can't see the place where the icons land, for example because a window
   * covers it. If so, landings have no sound and no effect.
   */
  readonly isCovered?: () => boolean;
  /**
   * Called when an icon lands. `share` is the part of all icons that has landed by then, from 0 to
   * 1.
   */
  readonly everyCall?: (share: number) => void;
  /** Called when the first icon lands, but only if the player sees it. */
  readonly firstCall?: () => void;
  /** Called when the last icon has landed. */
  readonly call?: () => void;
}

const FEWEST_IN_FLOCK = 4;
const MOST = 10;
const SIZE = 62;
/** Radius of the ring, and degrees between two icons on it. */
const RING = { radius: 100, step: 40 } as const;
/** How far the curved path of the flying icons bends to the side, in design units. */
const SWING = 200;

/** Icons that land less than this many seconds apart belong to the same shower. */
const SHOWER_PAUSE = 0.3;
/**
 * The latest shower of landing icons: the time of its last landing, and their number. Icons of all
 * flights count together.
 */
const shower = { last: Number.NEGATIVE_INFINITY, landings: 0 };

/**
 * Plays the sound of a landing icon, more softly with each icon of the same shower. Otherwise, ten
 * icons would be far louder than everything else. The volume has a lower limit, so that a long
 * shower doesn't fade away.
 */
function playLandingSound(sound: string): void {
  const isFirst = clock.time - shower.last >= SHOWER_PAUSE;
  shower.landings = isFirst ? 1 : Math.min(shower.landings + 1, MOST);
  shower.last = clock.time;
  uiSound.play(sound, 1 / Math.sqrt(shower.landings));
}

export class AddResAnimation {
  private landed = 0;

  constructor(
    private readonly layer: Node,
    private readonly model: ResAnimationModel,
    private readonly makeIcon: () => Node,
  ) {}

  play(): void {
    const { everyDelay = 0.04 } = this.model;
    const count = iconCount(this.model);
    const goal = new FlightGoal(this.layer, this.model.endPoint);
    uiSound.play(AudioPath.WHEEL_CUP_SHOW);
    for (let i = 0; i < count; i++) this.launchIcon(goal, i, i * everyDelay, count);
  }

  /** Sends off one icon. It first swings to one side, then curves towards its target. */
  private launchIcon(end: FlightGoal, index: number, delay: number, count: number): void {
    const { layer, model } = this;
    const start = layer.toLocal(model.starPoint);
    const seconds = model.bezerTime ?? 0.45 + random.next() * 0.2;
    const isRing = model.isRealNumber && model.animClear;
    const from = isRing ? pointOnRing(start, index) : start;
    const lean = model.arc
      ? flockControlPoint(from, end)
      : fanControlPoint(from, end, index % 2 ? 1 : -1);
    const control = keepOnScreen(lean, layer);
    const icon = this.makeIcon();
    icon.setPosition(start.x, start.y).setScale(0.2);
    icon.active = false;
    layer.addChild(icon);

    let isOnItsWay = true;
    const land = (hasArrived: boolean) => {
      if (!isOnItsWay) return;
      isOnItsWay = false;
      if (hasArrived && model.isPulsing) pulseAndDestroy(icon);
      else icon.destroy();
      this.handleLandedIcon(count, hasArrived);
      if (this.landed === count) end.stopFollowing();
    };
    const flight = tween(icon)
      .delay(delay)
      .call(() => {
        icon.active = true;
      });
    if (isRing) flight.to(0.3, { ...from, scale: 1 }, { easing: 'sineOut' }).delay(0.2);
    flight
      .parallel(
        tween(icon).bezierTo(seconds, control, end, { easing: 'circOut' }),
        tween(icon)
          .to(seconds * 0.3, { scale: 1.15 }, { easing: 'backOut' })
          .to(seconds * 0.7, { scale: 0.8 }, { easing: 'sineIn' }),
      )
      .call(() => land(true))
      .start();
    // If the flight is interrupted, the icon still counts as landed. Otherwise, the amount that it
    // represents would be missing on the screen.
    void flight.done.then(() => land(false));
  }

  private handleLandedIcon(iconCount: number, hasArrived: boolean): void {
    const { everyCall, firstCall, call, sound, isCovered } = this.model;
    const isSeen = hasArrived && !isCovered?.();
    this.landed++;
    if (isSeen && sound) playLandingSound(sound);
    everyCall?.(this.landed / iconCount);
    if (isSeen && this.landed === 1) firstCall?.();
    if (this.landed === iconCount) call?.();
  }
}

function iconCount({ value, isRealNumber, arc }: ResAnimationModel): number {
  if (!isRealNumber && !arc) return MOST;
  return Math.round(GameUtils.clamp(value, isRealNumber ? 1 : FEWEST_IN_FLOCK, MOST));
}

function pulseAndDestroy(icon: Node): void {
  tween(icon)
    .to(0.05, { scale: 1.1 }, { easing: 'sineOut' })
    .to(0.05, { scale: 0.8 }, { easing: 'sineOut' })
    .call(() => icon.destroy())
    .start();
}

function pointOnRing({ x, y }: Point, index: number): Point {
  const turn = (index * RING.step * Math.PI) / 180;
  return { x: x - RING.radius * Math.cos(turn), y: y - RING.radius * Math.sin(turn) };
}

/**
 * Returns the control point of the curve for a flock. The icons first fly towards the middle of the
 * screen, away from the target.
 */
function flockControlPoint(start: Point, end: Point): Point {
  return {
    x: start.x + (start.x > 0 ? -SWING : SWING),
    y: start.y - Math.abs(end.y - start.y) / 2,
  };
}

/**
 * Returns the control point of the curve for icons that fan out. It lies beside the straight line,
 * at a random distance.
 */
function fanControlPoint(start: Point, end: Point, side: number): Point {
  const reach = side * (0.15 + random.next() * 0.3);
  const [x, y] = [end.x - start.x, end.y - start.y];
  return { x: start.x + x * 0.3 - y * reach, y: start.y + y * 0.3 + x * reach };
}

/**
 * Moves the control point of a curve between the left and right edges of the screen, and above its
 * lower edge. Otherwise, icons that start near an edge would leave the screen.
 */
function keepOnScreen(point: Point, layer: Node): Point {
  const { x, y } = layer.toWorld(point);
  return layer.toLocal({
    x: GameUtils.clamp(x, SIZE / 2, stage.size.width - SIZE / 2),
    y: Math.max(y, SIZE / 2),
  });
}

export function createFlyingIcon(frame: Frame | null, size = SIZE): Node {
  const node = new Node('flyer');
  node.setSize(size, size);
  node.addComponent(Sprite).frame = frame;
  return node;
}
