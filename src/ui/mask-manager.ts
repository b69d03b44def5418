import { BaseManager } from '../core/base-manager';
import { Entry } from '../core/entry';
import { ViewLayer } from '../core/framework-enum';
import {
  clock,
  Drawing,
  GLANCE,
  Node,
  registered,
  strayTaps,
  TouchBlocker,
  type Tween,
  tween,
  tweens,
} from '../engine';
import { LoadingManager } from './loading-manager';
import { fillParent, MainUI } from './main-ui';

/** A number above 0; 0 stands for "no mask". */
export type MaskHandle = number;

export interface MaskOptions {
  readonly viewLayer: ViewLayer;
  /** 0 to 255; one of 0 only keeps touches away. */
  readonly maskOpacity: number;
  /** After its end it still lies there until the next one takes over. Read then. */
  readonly shadeStays?: boolean;
  readonly hideWhenClickMask: boolean;
  readonly showMask: boolean;
}

interface Mask {
  readonly node: Node;
  readonly options: MaskOptions;
  /** When clicks began to count, on the game's clock. */
  openSince: number;
  /** What is seen of it has begun to fade. */
  isUndimming?: boolean;
}

/** Seconds: the rest of a double tap on what opened a window must not close it again. */
const DOUBLE_TAP = 0.2;
/** Seconds in which a mask comes, and in which it goes. */
const FADE_IN = 0.15;
const FADE_OUT = 0.24;
/** Seconds for which one stays at most that waits for the next, unless the game waits for the server. */
const LONGEST_LINGER = 2;

/** Sheets over a whole layer that take every touch meant for what lies below. */
@registered('MaskManager')
export class MaskManager extends BaseManager {
  private readonly masks = new Map<MaskHandle, Mask>();
  private lastHandle: MaskHandle = 0;
  /** What is still seen of the last one, and whether it waits for the next. */
  private fading: Node | null = null;
  private isLingering = false;

  /** Keeps touches away until `hideMask`, or until a click if the options let one end it. */
  showMaskInLayer(options: MaskOptions): MaskHandle {
    const handle = this.showMaskWithViewOptions(options, () => this.hideMask(handle));
    this.unlockMask(handle);
    return handle;
  }

  /** An unseen sheet over everything that the player can touch, until `hideMask`. */
  blockTouches(): MaskHandle {
    return this.showMaskInLayer({
      viewLayer: ViewLayer.Top,
      maskOpacity: 0,
      hideWhenClickMask: false,
      showMask: true,
    });
  }

  /** For a view that is about to stand on top of its layer. Clicks count after `unlockMask`. */
  showMaskWithViewOptions(options: MaskOptions, onClick: () => void): MaskHandle {
    const container = MainUI.uiContainerForLayer(options.viewLayer);
    if (!options.showMask || !container) return 0;
    const node = new Node('mask');
    const mask: Mask = { node, options, openSince: Infinity };
    fillParent(node);
    node.addComponent(TouchBlocker);
    node.on('touch-end', ({ startPoint }) => {
      // A thumb that has drummed until the window came would close it unseen.
      const wait = strayTaps.isTappingOn(startPoint) ? GLANCE : DOUBLE_TAP;
      if (options.hideWhenClickMask && clock.now - mask.openSince >= wait) onClick();
    });
    if (options.maskOpacity > 0) dim(node, options.maskOpacity, this.takeOverDimming(container));
    container.addChild(node);
    this.masks.set(++this.lastHandle, mask);
    return this.lastHandle;
  }

  unlockMask(handle: MaskHandle): void {
    const mask = this.masks.get(handle);
    if (mask) mask.openSince = clock.now;
  }

  /** A window's, or one that keeps touches away during a change of scene. */
  get hasAnyMask(): boolean {
    return this.masks.size > 0;
  }

  maskNode(handle: MaskHandle): Node | null {
    return this.masks.get(handle)?.node ?? null;
  }

  reorderMaskLayer(handle: MaskHandle, layer: ViewLayer): void {
    const mask = this.masks.get(handle);
    if (mask) MainUI.uiContainerForLayer(layer)?.addChild(mask.node);
  }

  /** What is seen of it fades, as evenly as what takes over comes. It keeps touches away all the same. */
  undim(handle: MaskHandle): void {
    const mask = this.masks.get(handle);
    if (!mask) return;
    mask.isUndimming = true;
    tweens.stopAllOf(mask.node);
    tween(mask.node).to(FADE_OUT, { opacity: 0 }).start();
  }

  /** Lets touches through at once, unless the next one follows; what is seen of it fades. */
  hideMask(handle: MaskHandle | null | undefined): void {
    const mask = this.masks.get(handle ?? 0);
    if (!mask) return;
    const { node, options } = mask;
    this.masks.delete(handle ?? 0);
    mask.openSince = Infinity;
    const isSeen = node.getComponent(Drawing) !== null;
    const stays = isSeen && options.shadeStays === true;
    if (isSeen) {
      this.fading = node;
      this.isLingering = stays;
    }
    if (stays) linger(node);
    else if (mask.isUndimming)
      fadeAndDestroy(node, (FADE_OUT * node.opacity) / options.maskOpacity, 'linear');
    else fadeAndDestroy(node, isSeen ? FADE_OUT : 0);
  }

  /** What is still seen of the last one is gone at once, unless it waits for the next. */
  removeFadingMask(): void {
    if (!this.isLingering) this.fading?.destroy();
  }

  /** The player has turned to something else: no shade waits for what was to follow. */
  fadeLingeringMask(): void {
    if (this.isLingering && this.fading?.isValid) fadeAndDestroy(this.fading, FADE_OUT);
    this.isLingering = false;
  }

  /**
   * One window often follows another: the screen stays dim, and doesn't flash up between them. Over
   * what is still seen of the last one the next shade comes up softly.
   */
  private takeOverDimming(container: Node): number {
    const { fading } = this;
    if (!fading?.isValid || fading.parent !== container) return 0;
    const above = container.children.slice(fading.siblingIndex + 1);
    if (above.some(({ active }) => active)) {
      fadeAndDestroy(fading, FADE_IN).tolerateSlowStart();
      return 0;
    }
    const { opacity } = fading;
    fading.destroy();
    return opacity;
  }
}

function linger(node: Node): void {
  tweens.stopAllOf(node);
  const isAwaited = () => Entry.getManager(LoadingManager)?.isWaiting;
  tween(node)
    .delay(LONGEST_LINGER)
    .call(() => (isAwaited() ? linger(node) : fadeAndDestroy(node, FADE_OUT)))
    .start();
}

function fadeAndDestroy(
  node: Node,
  seconds: number,
  easing: 'cubicIn' | 'linear' = 'cubicIn',
): Tween<Node> {
  node.blockTouches();
  tweens.stopAllOf(node);
  return tween(node)
    .to(seconds, { opacity: 0 }, { easing })
    .call(() => node.destroy())
    .start();
}

const DIM = '#2B1433';

function dim(node: Node, opacity: number, before: number): void {
  const drawing = node.addComponent(Drawing);
  drawing.fillColor = DIM;
  const fill = () => {
    const { x, y, width, height } = node.bounds;
    drawing.clear().rect(x, y, width, height).fill();
  };
  node.on('size-changed', fill);
  node.opacity = before;
  tween(node).to(FADE_IN, { opacity }).tolerateSlowStart().start();
}
