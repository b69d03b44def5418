import { listenersAt, type Node, reachable, stage, timers } from '../../../engine';
import { MainUI } from '../../../ui/main-ui';
import type { ButtonBox, HostButton } from './host';

/** Seconds between two looks at what lies over it. */
const GLANCE = 0.1;

/**
 * A button of the host that lies unseen over a node of the game, and takes its taps. The host knows of
 * no windows, so the button is there only while a finger would reach the node.
 */
export class LaidButton {
  private timer = 0;
  private isShown = true;

  constructor(
    private readonly button: HostButton,
    private readonly boxOf: (node: Node) => ButtonBox,
  ) {
    this.hide();
  }

  /** From now on it follows that node. */
  lay(place: Node): void {
    timers.cancel(this.timer);
    this.timer = timers.loop(GLANCE, GLANCE, () => this.look(place));
    this.look(place);
  }

  hide(): void {
    timers.cancel(this.timer);
    this.set(false);
  }

  destroy(): void {
    timers.cancel(this.timer);
    this.button.destroy();
  }

  private look(place: Node): void {
    const isFree = isWithinReach(place);
    if (isFree) Object.assign(this.button.style, this.boxOf(place));
    this.set(isFree);
  }

  private set(isShown: boolean): void {
    if (isShown === this.isShown) return;
    this.isShown = isShown;
    if (isShown) this.button.show();
    else this.button.hide();
  }
}

/** Nothing that takes touches lies over its middle but what belongs to the same window. */
function isWithinReach(node: Node): boolean {
  if (!node.isValid || !reachable(node)) return false;
  const { x, y, width, height } = node.worldBounds;
  const [top] = listenersAt(stage.root, { x: x + width / 2, y: y + height / 2 });
  return !top || windowOf(top) === windowOf(node);
}

/** What stands in a layer of the screen: a window, a page, or the mask below one. */
function windowOf(node: Node): Node {
  const layers = MainUI.instance?.node;
  let window = node;
  while (window.parent && window.parent.parent !== layers) window = window.parent;
  return window;
}
