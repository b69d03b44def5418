import type { Point } from '../../base/geometry';
import type { Node } from '../../scene/node';
import { stage } from '../../stage';
import type { Screen } from './open-screen';

/**
 * Where a finger touches the screen: a point, the middle of a node, or the middle of the first
 * visible node with this path, such as "ok_btn" or "window/ok_btn".
 */
export type Place = Point | Node | string;

/**
 * A player's finger in a test. It touches the screen and not a certain node, so a node that covers
 * another one gets the touch. After each action, a frame of the game runs.
 */
export class Finger {
  private readonly at: Point = { x: 0, y: 0 };

  constructor(
    private readonly screen: Screen,
    private readonly id = 1,
  ) {}

  get lastPoint(): Point {
    return { ...this.at };
  }

  press(place: Place): this {
    this.setPoint(place);
    return this.sendAndRunFrame('pointer-down');
  }

  moveTo(place: Place): this {
    this.setPoint(place);
    return this.sendAndRunFrame('pointer-move');
  }

  moveBy(x: number, y: number): this {
    return this.moveTo({ x: this.at.x + x, y: this.at.y + y });
  }

  release(): this {
    return this.sendAndRunFrame('pointer-up');
  }

  tap(place: Place): this {
    return this.press(place).release();
  }

  /** Moves evenly, and lifts the finger while it is still moving. So lists glide on afterwards. */
  drag(from: Place, to: Place, seconds = 0.2): this {
    const end = pointOf(to);
    this.press(from);
    const start = { ...this.at };
    const frames = Math.max(1, Math.round(seconds * 60));
    for (let frame = 1; frame <= frames; frame++) {
      const part = frame / frames;
      this.moveTo({
        x: start.x + (end.x - start.x) * part,
        y: start.y + (end.y - start.y) * part,
      });
    }
    return this.release();
  }

  /** Ends the touch as the system does, for example for a call. */
  cancel(): this {
    this.screen.host.events.emit('pointer-lost', this.id);
    this.screen.wait(0);
    return this;
  }

  private setPoint(place: Place): void {
    Object.assign(this.at, pointOf(place));
  }

  private sendAndRunFrame(event: 'pointer-down' | 'pointer-move' | 'pointer-up'): this {
    const x = this.at.x * stage.scale;
    const y = (stage.size.height - this.at.y) * stage.scale;
    this.screen.host.events.emit(event, this.id, x, y);
    this.screen.wait(0);
    return this;
  }
}

function pointOf(place: Place): Point {
  if (typeof place === 'object' && !('worldBounds' in place)) return { x: place.x, y: place.y };
  const { x, y, width, height } = (typeof place === 'string' ? requireShown(place) : place)
    .worldBounds;
  return { x: x + width / 2, y: y + height / 2 };
}

/** Returns the first visible node with this name or path. */
export function findVisibleNode(path: string, above = stage.root): Node | null {
  if (!above.active) return null;
  const found = above.find(path);
  if (found?.activeInHierarchy) return found;
  for (const child of above.children) {
    const below = findVisibleNode(path, child);
    if (below) return below;
  }
  return null;
}

function requireShown(path: string): Node {
  const node = findVisibleNode(path);
  if (!node) throw new Error(`No node "${path}" is on the screen.`);
  return node;
}
