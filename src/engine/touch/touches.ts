import type { Node } from '../scene/node';
import { listenersAt } from './hit-test';
import { strayTaps } from './stray-taps';
import { Touch } from './touch';

/**
 * Passes touches to the nodes under the fingers. Points are in screen space. Nodes are notified at
 * once when a finger comes down or is lifted, because browsers open keyboards and links, and start
 * sound, only during the finger's own event. They are notified of movements once in each frame.
 */
export class Touches {
  /** If false, other fingers are ignored while one is down. */
  allowsSeveralFingers = true;

  private readonly touches = new Map<number, Touch>();
  /**
   * Nodes that have covered a part of the screen since the last update. Touches on the nodes below
   * them are cancelled at the next update, because only then are the places and sizes of the
   * covering nodes final.
   */
  private readonly covers: Node[] = [];

  constructor(private readonly root: Node) {}

  /** Whether a finger taps or drags, so that nothing should appear under it. */
  get isTappingOrDragging(): boolean {
    for (const touch of this.touches.values()) if (touch.isTappingOrDragging) return true;
    return false;
  }

  down(id: number, x: number, y: number): void {
    this.sendMoves();
    // Ends this finger's last touch, in case the host hasn't reported its end.
    this.cancel(id);
    if (!this.allowsSeveralFingers && this.touches.size > 0) return;
    const touch = new Touch(id, x, y, this.root);
    this.touches.set(id, touch);
    strayTaps.noteFingerDownOrUp();
    touch.sendStart();
  }

  recordMove(id: number, x: number, y: number): void {
    this.touches.get(id)?.recordPosition(x, y);
  }

  up(id: number, x: number, y: number): void {
    this.recordMove(id, x, y);
    this.sendMoves();
    const touch = this.touches.get(id);
    if (!touch) return;
    this.touches.delete(id);
    strayTaps.noteFingerDownOrUp();
    touch.sendEnd();
    strayTaps.noteTouchEnd(touch.startPoint, touch.point);
  }

  cancel(id: number): void {
    const touch = this.touches.get(id);
    this.touches.delete(id);
    touch?.cancel();
  }

  cancelAll(): void {
    for (const id of this.touches.keys()) this.cancel(id);
  }

  /**
   * Called when a node has covered a part of the screen. Touches on the nodes below it are then
   * cancelled.
   */
  cancelTouchesCoveredBy(node: Node): void {
    this.covers.push(node);
  }

  /** `deltaX` and `deltaY` are the distance that a finger would have moved. */
  wheel(x: number, y: number, deltaX: number, deltaY: number): void {
    const touch = new Touch(-1, x, y, this.root);
    touch.delta.x = deltaX;
    touch.delta.y = deltaY;
    touch.offerWheel(listenersAt(this.root, touch.point)[0]);
  }

  /**
   * Notifies the nodes of the fingers' movements since the last call. Before that, it cancels
   * touches that were covered.
   */
  sendMoves(): void {
    if (this.covers.length > 0) this.cancelCoveredTouches();
    if (this.touches.size === 0) return;
    for (const touch of this.touches.values()) touch.sendMoves();
  }

  private cancelCoveredTouches(): void {
    for (const cover of this.covers.splice(0)) {
      for (const [id, touch] of this.touches) {
        const listeners = listenersAt(this.root, touch.startPoint);
        const place = listeners.indexOf(cover);
        if (place >= 0 && !listeners.slice(0, place).includes(touch.target)) this.cancel(id);
      }
    }
  }
}
