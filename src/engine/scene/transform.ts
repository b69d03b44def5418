import { Container } from 'pixi.js';
import { Emitter } from '../base/emitter';
import { boundsOf, type Point, type Rect } from '../base/geometry';
import type { NodeEvents } from './node';

/**
 * A node's position, rotation, size and opacity. Positions are measured from the parent's anchor
 * point, and y points up. `angle` is in degrees, counter-clockwise.
 */
export abstract class Transform extends Emitter<NodeEvents> {
  /**
   * What PixiJS draws for this node: the components' pictures first, then the children. For engine
   * files only.
   */
  view = new Container();

  private px = 0;
  private py = 0;
  private sx = 1;
  private sy = 1;
  private turn = 0;
  private alpha = 255;
  private w = 0;
  private h = 0;
  private ax = 0.5;
  private ay = 0.5;

  abstract get parent(): Transform | null;

  /**
   * Must be called when something visible on this node has changed, because a frame is drawn only
   * then.
   */
  abstract markChanged(): this;

  protected abstract notifyResized(): this;

  get x(): number {
    return this.px;
  }
  set x(value: number) {
    this.setPosition(value, this.py);
  }
  get y(): number {
    return this.py;
  }
  set y(value: number) {
    this.setPosition(this.px, value);
  }
  setPosition(x: number, y: number): this {
    if (x === this.px && y === this.py) return this;
    this.px = x;
    this.py = y;
    this.view.position.set(x, -y);
    return this.markChanged();
  }

  get scaleX(): number {
    return this.sx;
  }
  set scaleX(value: number) {
    this.setScale(value, this.sy);
  }
  get scaleY(): number {
    return this.sy;
  }
  set scaleY(value: number) {
    this.setScale(this.sx, value);
  }
  /** Sets both scales at once. Reading it returns `scaleX`. */
  get scale(): number {
    return this.sx;
  }
  set scale(value: number) {
    this.setScale(value);
  }
  setScale(x: number, y = x): this {
    if (x === this.sx && y === this.sy) return this;
    this.sx = x;
    this.sy = y;
    this.view.scale.set(x, y);
    return this.markChanged();
  }

  get angle(): number {
    return this.turn;
  }
  set angle(value: number) {
    if (value === this.turn) return;
    this.turn = value;
    this.view.angle = -value;
    this.markChanged();
  }

  /** From 0 to 255. Also applies to the children. */
  get opacity(): number {
    return this.alpha;
  }
  set opacity(value: number) {
    if (value === this.alpha) return;
    this.alpha = value;
    this.view.alpha = Math.min(Math.max(value / 255, 0), 1);
    this.markChanged();
  }

  get width(): number {
    return this.w;
  }
  set width(value: number) {
    this.setSize(value, this.h);
  }
  get height(): number {
    return this.h;
  }
  set height(value: number) {
    this.setSize(this.w, value);
  }
  setSize(width: number, height: number): this {
    if (width === this.w && height === this.h) return this;
    this.w = width;
    this.h = height;
    return this.notifyResized();
  }

  /**
   * The part of the width that lies to the left of the node's position; `anchorY` is the part of
   * the height below it.
   */
  get anchorX(): number {
    return this.ax;
  }
  get anchorY(): number {
    return this.ay;
  }
  setAnchor(x: number, y: number): this {
    if (x === this.ax && y === this.ay) return this;
    this.ax = x;
    this.ay = y;
    return this.notifyResized();
  }

  /**
   * Lets the GPU move all nodes below this one as a group from now on. That costs an extra draw
   * call, so it only pays where hundreds of pictures move together, as in a list. For engine files
   * only.
   */
  enableRenderGroup(): void {
    this.view.isRenderGroup = true;
  }

  // ---- coordinate spaces ----

  /**
   * Converts a point from this node's space to the screen's, whose origin is the lower left corner.
   */
  toWorld(point: Point, out: Point = { x: 0, y: 0 }): Point {
    let { x, y } = point;
    for (let at: Transform | null = this; at; at = at.parent) {
      x *= at.sx;
      y *= at.sy;
      if (at.turn !== 0) {
        const radians = (at.turn * Math.PI) / 180;
        const cos = Math.cos(radians);
        const sin = Math.sin(radians);
        const turned = x * cos - y * sin;
        y = x * sin + y * cos;
        x = turned;
      }
      x += at.px;
      y += at.py;
    }
    out.x = x;
    out.y = y;
    return out;
  }

  /**
   * Converts a point from screen coordinates to coordinates of this node. On an axis with scale 0,
   * the coordinate becomes 0.
   */
  toLocal(point: Point, out: Point = { x: 0, y: 0 }): Point {
    if (!this.parent) return this.parentToLocal(point.x, point.y, out);
    this.parent.toLocal(point, out);
    return this.parentToLocal(out.x, out.y, out);
  }

  parentToLocal(parentX: number, parentY: number, out: Point = { x: 0, y: 0 }): Point {
    let x = parentX - this.px;
    let y = parentY - this.py;
    if (this.turn !== 0) {
      const radians = (-this.turn * Math.PI) / 180;
      const cos = Math.cos(radians);
      const sin = Math.sin(radians);
      const turned = x * cos - y * sin;
      y = x * sin + y * cos;
      x = turned;
    }
    out.x = this.sx === 0 ? 0 : x / this.sx;
    out.y = this.sy === 0 ? 0 : y / this.sy;
    return out;
  }

  get worldPosition(): Point {
    return this.toWorld({ x: 0, y: 0 });
  }
  set worldPosition(point: Point) {
    const local = this.parent ? this.parent.toLocal(point) : point;
    this.setPosition(local.x, local.y);
  }

  /** The node's content rectangle in its own space, whose origin is the anchor point. */
  get localBounds(): Rect {
    return { x: -this.ax * this.w, y: -this.ay * this.h, width: this.w, height: this.h };
  }

  /** The smallest upright rectangle on the screen that contains the node's content rectangle. */
  get worldBounds(): Rect {
    const { x, y, width, height } = this.localBounds;
    const [right, top] = [x + width, y + height];
    const bounds = boundsOfCorners(this.toWorld({ x, y }), this.toWorld({ x: right, y: top }));
    if (!this.isRotatedInWorld) return bounds;
    const others = boundsOfCorners(this.toWorld({ x: right, y }), this.toWorld({ x, y: top }));
    return boundsOf([bounds, others]);
  }

  private get isRotatedInWorld(): boolean {
    for (let at: Transform | null = this; at; at = at.parent) if (at.turn !== 0) return true;
    return false;
  }
}

const boundsOfCorners = (one: Point, other: Point): Rect => ({
  x: Math.min(one.x, other.x),
  y: Math.min(one.y, other.y),
  width: Math.abs(other.x - one.x),
  height: Math.abs(other.y - one.y),
});
