import type { Node } from '../scene/node';
import { listenersAt } from './hit-test';
import { strayTaps } from './stray-taps';
import { Touch } from './touch';

/**
 * Gives the fingers on the screen to the nodes under them. Points are in screen space. A press and
 * a lift act at once, because browsers open keyboards, links and sound only from within the
 * finger's own event; moves are told once a frame.
 */
export class Touches {
  /** Off: while one finger is down, others are not noticed. */
  allowsSeveralFingers = true;

  private readonly touches = new Map<number, Touch>();
  /** Since the last update. Only by the next one do they have their place and size. */
  private readonly covers: Node[] = [];

  constructor(private readonly root: Node) {}

  /** A finger taps or drags, and nothing should come up under it. */
  get isBusy(): boolean {
    for (const touch of this.touches.values()) if (touch.isBusy) return true;
    return false;
  }

  down(id: number, x: number, y: number): void {
    this.update();
    // The host forgot to tell of its end.
    this.cancel(id);
    if (!this.allowsSeveralFingers && this.touches.size > 0) return;
    const touch = new Touch(id, x, y, this.root);
    this.touches.set(id, touch);
    strayTaps.noteFinger();
    touch.start();
  }

  move(id: number, x: number, y: number): void {
    this.touches.get(id)?.moveTo(x, y);
  }

  up(id: number, x: number, y: number): void {
    this.move(id, x, y);
    this.update();
    const touch = this.touches.get(id);
    if (!touch) return;
    this.touches.delete(id);
    strayTaps.noteFinger();
    touch.end();
    strayTaps.noteTouch(touch.startPoint, touch.point);
  }

  cancel(id: number): void {
    const touch = this.touches.get(id);
    this.touches.delete(id);
    touch?.cancelAll();
  }

  cancelAll(): void {
    for (const id of this.touches.keys()) this.cancel(id);
  }

  /** This node has come over a part of the screen, and over what fingers hold there. */
  noteCover(node: Node): void {
    this.covers.push(node);
  }

  /** `deltaX`, `deltaY`: the way that a finger would have gone. */
  wheel(x: number, y: number, deltaX: number, deltaY: number): void {
    const touch = new Touch(-1, x, y, this.root);
    touch.delta.x = deltaX;
    touch.delta.y = deltaY;
    touch.offerWheel(listenersAt(this.root, touch.point)[0]);
  }

  /** Tells the nodes where the fingers went since the last time. */
  update(): void {
    if (this.covers.length > 0) this.cancelCovered();
    if (this.touches.size === 0) return;
    for (const touch of this.touches.values()) touch.update();
  }

  private cancelCovered(): void {
    for (const cover of this.covers.splice(0)) {
      for (const [id, touch] of this.touches) {
        const listeners = listenersAt(this.root, touch.startPoint);
        const place = listeners.indexOf(cover);
        if (place >= 0 && !listeners.slice(0, place).includes(touch.target)) this.cancel(id);
      }
    }
  }
}
