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

/** Icons that fly from one point of the world to another. Each call is made once, come what may. */
export interface ResAnimationModel {
  /** Whoever asked for the flight may still move both until the next frame. */
  starPoint: Point;
  endPoint: () => Point;
  /** How many icons are wanted: one for each of a few, a handful for many. */
  readonly value: number;
  /** Even one or two icons are enough. */
  readonly isRealNumber?: boolean;
  /** Seconds between two icons, and those of one way. */
  readonly everyDelay?: number;
  readonly bezerTime?: number;
  /** All swing wide on one side, like a flock, instead of fanning out. */
  readonly arc?: boolean;
  /** With `isRealNumber` they first spread into a ring, where they can be counted. */
  readonly animClear?: boolean;
  /** Of each landing. */
  readonly sound?: string;
  /** A window lies over the place where they land: that is neither heard nor seen. */
  readonly isCovered?: () => boolean;
  /** As an icon lands; `share` of them all have landed. */
  readonly everyCall?: (share: number) => void;
  /** Only if the player sees it land. */
  readonly firstCall?: () => void;
  /** The last one has landed. */
  readonly call?: () => void;
}

const FEWEST = 5;
const MOST = 10;
const SIZE = 62;
const RING = 100;
/** How far a flock swings out. */
const SWING = 200;

/** Seconds without a landing that end a shower. */
const SHOWER_PAUSE = 0.3;
/** Of all flights. */
const shower = { last: Number.NEGATIVE_INFINITY, landings: 0 };

/**
 * Each next one of a shower is softer: ten icons at full level would be far louder than all else. A long
 * one doesn't fade away.
 */
function playLandingSound(sound: string): void {
  const isFirst = clock.time - shower.last >= SHOWER_PAUSE;
  shower.landings = isFirst ? 1 : Math.min(shower.landings + 1, MOST);
  shower.last = clock.time;
  uiSound.play(sound, 1 / Math.sqrt(shower.landings));
}

/** Plays one flight of icons in a layer. */
export class AddResAnimation {
  private landed = 0;

  constructor(
    private readonly layer: Node,
    private readonly model: ResAnimationModel,
    private readonly makeIcon: () => Node,
  ) {}

  play(): void {
    const { value, isRealNumber, everyDelay = 0.04 } = this.model;
    const count = Math.round(GameUtils.clamp(value, isRealNumber ? 1 : FEWEST, MOST));
    const goal = new FlightGoal(this.layer, this.model.endPoint);
    uiSound.play(AudioPath.WHEEL_CUP_SHOW);
    for (let i = 0; i < count; i++) this.launchIcon(goal, i, i * everyDelay, count);
  }

  /** It leaps out to one side, and is drawn in by its target. */
  private launchIcon(end: FlightGoal, index: number, delay: number, count: number): void {
    const { layer, model } = this;
    const start = layer.toLocal(model.starPoint);
    const seconds = model.bezerTime ?? 0.45 + random.next() * 0.2;
    const isRing = model.isRealNumber && model.animClear;
    const from = isRing ? pointOnRing(start, index / count) : start;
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
      icon.destroy();
      this.onIconLanded(count, hasArrived);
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
    // Whoever ends the flight early doesn't keep from the player what it brought.
    void flight.done.then(() => land(false));
  }

  private onIconLanded(count: number, hasArrived: boolean): void {
    const { everyCall, firstCall, call, sound, isCovered } = this.model;
    const isSeen = hasArrived && !isCovered?.();
    this.landed++;
    if (isSeen && sound) playLandingSound(sound);
    everyCall?.(this.landed / count);
    if (isSeen && this.landed === 1) firstCall?.();
    if (this.landed === count) call?.();
  }
}

function pointOnRing({ x, y }: Point, share: number): Point {
  const turn = 2 * Math.PI * share;
  return { x: x - RING * Math.cos(turn), y: y - RING * Math.sin(turn) };
}

/** Towards the middle of the screen, and away from the target first. */
function flockControlPoint(start: Point, end: Point): Point {
  return {
    x: start.x + (start.x > 0 ? -SWING : SWING),
    y: start.y - Math.abs(end.y - start.y) / 2,
  };
}

/** Where the curve leans to: beside the way, some further than others. */
function fanControlPoint(start: Point, end: Point, side: number): Point {
  const reach = side * (0.15 + random.next() * 0.3);
  const [x, y] = [end.x - start.x, end.y - start.y];
  return { x: start.x + x * 0.3 - y * reach, y: start.y + y * 0.3 + x * reach };
}

/** Between two places near an edge, half of the icons would fly outside the screen. */
function keepOnScreen(point: Point, layer: Node): Point {
  const { x, y } = layer.toWorld(point);
  return layer.toLocal({ x: GameUtils.clamp(x, SIZE / 2, stage.size.width - SIZE / 2), y });
}

export function createFlyingIcon(frame: Frame | null, size = SIZE): Node {
  const node = new Node('flyer');
  node.setSize(size, size);
  node.addComponent(Sprite).frame = frame;
  return node;
}
