import {
  isTouchable,
  listenersAt,
  type Node,
  type Point,
  stage,
  strayTaps,
  timers,
} from '../../../engine';
import { MainUI } from '../../../ui';
import type { ButtonBox, HostButton } from './host';

/** Seconds between two looks at what lies over it. */
const CHECK_INTERVAL = 0.1;

/**
 * A button of the host that lies unseen over a node of the game, and takes its taps. The host knows of
 * no windows, so the button is there only while a finger would reach the node. Nor does it know of double
 * taps, and it leads out of the game: so it comes only when no finger taps on there.
 */
export class OverlayButton {
  private timer = 0;
  private isShown = true;

  constructor(
    private readonly button: HostButton,
    private readonly boxOf: (node: Node) => ButtonBox,
  ) {
    this.hide();
  }

  /** From now on it follows that node. */
  follow(place: Node): void {
    timers.cancel(this.timer);
    this.timer = timers.loop(CHECK_INTERVAL, CHECK_INTERVAL, () => this.updateVisibility(place));
    this.updateVisibility(place);
  }

  hide(): void {
    timers.cancel(this.timer);
    this.setShown(false);
  }

  destroy(): void {
    timers.cancel(this.timer);
    this.button.destroy();
  }

  private updateVisibility(place: Node): void {
    const isFree = isReachedByTaps(place) && (this.isShown || !isLikelyStrayTap(place));
    if (isFree) Object.assign(this.button.style, this.boxOf(place));
    this.setShown(isFree);
  }

  private setShown(isShown: boolean): void {
    if (isShown === this.isShown) return;
    this.isShown = isShown;
    if (isShown) this.button.show();
    else this.button.hide();
  }
}

/** Whoever taps there now can't have seen what it leads to. */
const isLikelyStrayTap = (node: Node): boolean =>
  strayTaps.isTooNewToTap(node, true) || strayTaps.wasJustTappedWithin(node.worldBounds);

/**
 * No list has scrolled its middle out of sight, and nothing that takes touches lies over it but what
 * belongs to the same window.
 */
function isReachedByTaps(node: Node): boolean {
  if (!node.isValid || !isTouchable(node)) return false;
  const { x, y, width, height } = node.worldBounds;
  const middle = { x: x + width / 2, y: y + height / 2 };
  if (isClipped(node, middle)) return false;
  const [top] = listenersAt(stage.root, middle);
  return !top || windowOf(top) === windowOf(node);
}

function isClipped(node: Node, point: Point): boolean {
  for (let place = node.parent; place; place = place.parent) {
    const { x, y } = place.toLocal(point);
    if (place.clip && !place.clip(x, y)) return true;
  }
  return false;
}

/** What stands in a layer of the screen: a window, a page, or the mask below one. */
function windowOf(node: Node): Node {
  const layers = MainUI.instance?.node;
  let window = node;
  while (window.parent && window.parent.parent !== layers) window = window.parent;
  return window;
}
