import { distance, type Point, type Rect, rectContains } from '../engine';

export enum RectMerge {
  None = 0,
  /** Puts a single hole around all rectangles. */
  Union = 1,
}

export class Circle {
  readonly center: Point;

  constructor(
    center: Readonly<Point>,
    readonly radius: number,
  ) {
    this.center = { x: center.x, y: center.y };
  }

  contains(point: Readonly<Point>): boolean {
    return distance(this.center, point) <= this.radius;
  }
}

/** The area of a guide's target, in screen coordinates like all positions in the guides. */
export type Shape = (Rect | Circle) & {
  /**
   * Distance from the middle of the target to the fingertip. It keeps the hand from hiding
   * something important.
   */
  readonly delta?: Point;
};

export const centerOf = (shape: Shape): Point =>
  shape instanceof Circle
    ? shape.center
    : { x: shape.x + shape.width / 2, y: shape.y + shape.height / 2 };

export function fingertipPosition(shape: Shape): Point {
  const { x, y } = centerOf(shape);
  return { x: x + (shape.delta?.x ?? 0), y: y + (shape.delta?.y ?? 0) };
}

export const shapeContains = (shape: Shape, point: Readonly<Point>): boolean =>
  shape instanceof Circle ? shape.contains(point) : rectContains(shape, point.x, point.y);

export const rectAround = ({ x, y }: Readonly<Point>, width: number, height = width): Rect => ({
  x: x - width / 2,
  y: y - height / 2,
  width,
  height,
});

/** The touches that the overlay passes to a step. It follows only one finger. */
export interface TutorialTouches {
  /** The finger has come down. This can become a tap or a drag. */
  onTutorialPress?(point: Readonly<Point>): void;
  onTutorialTouch?(point: Readonly<Point>): void;
  onTutorialDragStart?(start: Readonly<Point>): void;
  onTutorialDragMove?(start: Readonly<Point>, point: Readonly<Point>): void;
  onTutorialDragEnd?(start: Readonly<Point>, end: Readonly<Point>): void;
  /** The touch was cancelled, or the step is over. */
  onTutorialTouchLost?(): void;
  onTutorialRunActions?(): void;
}

/** The places on the screen that a guide's step points at, as measured at one moment. */
export interface TutorialTargets {
  readonly stencilRects: readonly Rect[];
  readonly stencilCircles: readonly Circle[];
  /** Where to tap, or where a drag starts. Null while the target isn't on the screen. */
  readonly clickAtLocation: Point | null;
  readonly dragEndLocation: Point | null;
}

/** Everything that the overlay needs to show a step. */
export interface TutorialParams extends TutorialTargets, Required<TutorialTouches> {
  readonly option: number;
  readonly overlay: boolean;
  readonly overlayAlpha: number;
  /** Whether the overlay keeps all touches from the game below it. */
  readonly blockEvent: boolean;
  readonly rectMerge: RectMerge;
  /**
   * Where the speaker stands, measured from the middle of the screen. It moves if it would hide a
   * target there.
   */
  readonly npcLocation: Point;
  readonly npcImage: string;
  readonly npcSpeakLanguage: string;
  readonly npcLanguageParams: readonly string[];
}
