import { distance, type Point, type Rect, rectContains } from '../engine';

export enum RectMerge {
  None = 0,
  /** One hole round all rectangles. */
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

/** On the screen, as all points of a guide are. */
export type Shape = (Rect | Circle) & {
  /** From its middle to the fingertip, where the hand would hide what the step is about. */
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

/** What the overlay passes on of the one finger that it follows. */
export interface TutorialTouches {
  /** The finger came down; it may become a tap or a drag. */
  onTutorialPress?(point: Readonly<Point>): void;
  onTutorialTouch?(point: Readonly<Point>): void;
  onTutorialDragStart?(start: Readonly<Point>): void;
  onTutorialDragMove?(start: Readonly<Point>, point: Readonly<Point>): void;
  onTutorialDragEnd?(start: Readonly<Point>, end: Readonly<Point>): void;
  /** The finger is gone without having been lifted, or the step is over. */
  onTutorialTouchLost?(): void;
  onTutorialRunActions?(): void;
}

/** Where a step points at one moment. */
export interface TutorialTargets {
  readonly stencilRects: readonly Rect[];
  readonly stencilCircles: readonly Circle[];
  /** Also where a drag starts. Null while the target is not on the screen. */
  readonly clickAtLocation: Point | null;
  readonly dragEndLocation: Point | null;
}

/** One step, as the overlay shows it. */
export interface TutorialParams extends TutorialTargets, Required<TutorialTouches> {
  readonly option: number;
  readonly overlay: boolean;
  readonly overlayAlpha: number;
  /** No touch reaches the game below. */
  readonly blockEvent: boolean;
  readonly rectMerge: RectMerge;
  /** From the middle of the screen. The speaker gives way where it would cover a target. */
  readonly npcLocation: Point;
  readonly npcImage: string;
  readonly npcSpeakLanguage: string;
  readonly npcLanguageParams: readonly string[];
}
