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

/** Seconds between two checks of whether something lies over the node. */
const CHECK_INTERVAL = 0.1;

/**
 * An invisible button of the host that lies over a node of the game and takes its taps. The host
 * doesn't know the game's windows, so the button is shown only while a finger could reach the node.
 *
 * The host doesn't know about double taps either, and the button leads out of the game. So it
 * appears only when the player isn't still tapping there.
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

  keepOver(place: Node): void {
    timers.cancel(this.timer);
    this.timer = timers.loop(CHECK_INTERVAL, CHECK_INTERVAL, () => this.placeOrHide(place));
    this.placeOrHide(place);
  }

  hide(): void {
    timers.cancel(this.timer);
    this.setShown(false);
  }

  destroy(): void {
    timers.cancel(this.timer);
    this.button.destroy();
  }

  private placeOrHide(place: Node): void {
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

/**
 * Whether a tap on the node would probably be a mistake, because the player hasn't had time to see
 * what is there now.
 */
const isLikelyStrayTap = (node: Node): boolean =>
  strayTaps.isTooNewToTap(node, true) || strayTaps.wasJustTappedWithin(node.worldBounds);

/**
 * Whether a finger can reach the middle of the node. It can't if a list has scrolled the node out
 * of sight, or if something of another window lies over the node and takes touches.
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

/**
 * Returns the window, page or mask to which the node belongs. These are the children of the
 * screen's layers.
 */
function windowOf(node: Node): Node {
  const layers = MainUI.instance?.node;
  let window = node;
  while (window.parent && window.parent.parent !== layers) window = window.parent;
  return window;
}
