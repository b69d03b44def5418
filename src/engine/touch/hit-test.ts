import { type Point, rectContains } from '../base/geometry';
import type { Node } from '../scene/node';
import type { TouchEvents } from './touch-event';

const touchEvents: readonly (keyof TouchEvents)[] = [
  'touch-start',
  'touch-move',
  'touch-end',
  'touch-cancel',
  'capture-start',
  'capture-move',
  'capture-end',
  'capture-cancel',
  'wheel',
];

/** Returns the nodes that would receive a touch at this point of the screen, the topmost first. */
export function listenersAt(root: Node, point: Point): Node[] {
  const found: Node[] = [];
  collectListeners(root, point.x, point.y, found);
  return found;
}

/**
 * Adds the nodes that would receive a touch at this point to `found`, the topmost first. `x` and
 * `y` are in the space of the node's parent.
 */
function collectListeners(node: Node, x: number, y: number, found: Node[]): void {
  if (!node.active || node.isTouchBlocked || node.scaleX === 0 || node.scaleY === 0) return;
  const local = node.parentToLocal(x, y, scratch);
  const localX = local.x;
  const localY = local.y;
  if (node.clip && !node.clip(localX, localY)) return;
  const { children } = node;
  for (let i = children.length - 1; i >= 0; i--) {
    collectListeners(children[i] as Node, localX, localY, found);
  }
  if (hasTouchListener(node) && rectContains(node.localBounds, localX, localY)) found.push(node);
}

const scratch: Point = { x: 0, y: 0 };

function hasTouchListener(node: Node): boolean {
  for (const name of touchEvents) if (node.hasListener(name)) return true;
  return false;
}

/**
 * Whether a finger that came down on the node is still over it. A small distance outside the
 * content rectangle is allowed, because a thumb rolls, and a pressed button shrinks under it.
 */
export function isStillOver(node: Node, point: Point): boolean {
  const { x, y } = node.toLocal(point, scratch);
  const { x: left, y: bottom, width, height } = node.localBounds;
  const outside = Math.max(left - x, x - left - width, bottom - y, y - bottom - height);
  return outside <= SLOP;
}

/**
 * Distance in design units that a finger may move during a tap, or may be outside the node that it
 * presses.
 */
export const SLOP = 24;

/** Whether the node is active, and neither it nor any of its ancestors blocks touches. */
export function isTouchable(node: Node): boolean {
  if (!node.activeInHierarchy) return false;
  for (let place: Node | null = node; place; place = place.parent) {
    if (place.isTouchBlocked) return false;
  }
  return true;
}
