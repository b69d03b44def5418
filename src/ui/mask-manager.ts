import { BaseManager } from '../core/base-manager';
import { Entry } from '../core/entry';
import { ViewLayer } from '../core/framework-enum';
import {
  clock,
  Drawing,
  GLANCE_SECONDS,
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

/** Identifies a mask by a number above 0. The value 0 means that there is no mask. */
export type MaskHandle = number;

export interface MaskOptions {
  readonly viewLayer: ViewLayer;
  /** From 0 to 255. A mask with opacity 0 is invisible and only blocks touches. */
  readonly maskOpacity: number;
  /**
   * Whether the mask stays dark after `hideMask`, until the mask of the next window takes over.
   * Only read by `hideMask`, so it may change while the mask is shown.
   */
  readonly shadeStays?: boolean;
  readonly hideWhenClickMask: boolean;
  readonly showMask: boolean;
}

interface Mask {
  readonly node: Node;
  readonly options: MaskOptions;
  /**
   * Value of `clock.realSeconds` from which clicks on the mask count, or infinity as long as they
   * don't.
   */
  openSince: number;
  /** Whether `fadeToTransparent` has started to fade out the mask's dark colour. */
  isUndimming?: boolean;
}

/**
 * Seconds in which a new mask ignores clicks. Otherwise, a double tap on a button would open a
 * window and close it again.
 */
const DOUBLE_TAP = 0.2;
/** Seconds in which a mask fades in, and in which it fades out. */
const FADE_IN = 0.15;
const FADE_OUT = 0.24;
/**
 * Seconds for which a hidden mask stays dark while it waits for the next window. It waits longer
 * only if the game is waiting for the server.
 */
const LONGEST_LINGER = 2;

/**
 * Shows masks. A mask covers a whole layer and takes every touch that is meant for something below
 * it.
 */
@registered('MaskManager')
export class MaskManager extends BaseManager {
  private readonly masks = new Map<MaskHandle, Mask>();
  private lastHandle: MaskHandle = 0;
  /**
   * The mask that was hidden last, as long as it is still visible. `isLingering` says whether it
   * stays dark until the next mask appears.
   */
  private fading: Node | null = null;
  private isLingering = false;

  /**
   * Blocks touches until `hideMask` is called, or until the player clicks on the mask if the
   * options allow that.
   */
  showMaskInLayer(options: MaskOptions): MaskHandle {
    const handle = this.showMaskWithViewOptions(options, () => this.hideMask(handle));
    this.unlockMask(handle);
    return handle;
  }

  /** Blocks all touches of the player with an invisible mask, until `hideMask` is called. */
  blockTouches(): MaskHandle {
    return this.showMaskInLayer({
      viewLayer: ViewLayer.Top,
      maskOpacity: 0,
      hideWhenClickMask: false,
      showMask: true,
    });
  }

  /**
   * Shows the mask for a view that will be placed on top of its layer right afterwards. Clicks on
   * the mask only count after `unlockMask`.
   */
  showMaskWithViewOptions(options: MaskOptions, onClick: () => void): MaskHandle {
    const container = MainUI.uiContainerForLayer(options.viewLayer);
    if (!options.showMask || !container) return 0;
    const node = new Node('mask');
    const mask: Mask = { node, options, openSince: Infinity };
    fillParent(node);
    node.addComponent(TouchBlocker);
    node.on('touch-end', ({ startPoint }) => {
      // If the player was still tapping here when the window opened, this tap would close the
      // window before they have seen it. So clicks are ignored for longer.
      const wait = strayTaps.wasJustTapped(startPoint) ? GLANCE_SECONDS : DOUBLE_TAP;
      if (options.hideWhenClickMask && clock.realSeconds - mask.openSince >= wait) onClick();
    });
    if (options.maskOpacity > 0) dim(node, options.maskOpacity, this.takeOverDimming(container));
    container.addChild(node);
    this.masks.set(++this.lastHandle, mask);
    return this.lastHandle;
  }

  /** Makes the mask react to clicks from now on. It blocks touches before and after this call. */
  unlockMask(handle: MaskHandle): void {
    const mask = this.masks.get(handle);
    if (mask) mask.openSince = clock.realSeconds;
  }

  /**
   * Whether any mask is shown, either for a window or to block touches during a change of scene.
   */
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

  /**
   * Fades out the mask's dark colour at an even pace, because another dark area fades in at the
   * same time. The mask still blocks touches.
   */
  fadeToTransparent(handle: MaskHandle): void {
    const mask = this.masks.get(handle);
    if (!mask) return;
    mask.isUndimming = true;
    tweens.stopAllOf(mask.node);
    tween(mask.node).to(FADE_OUT, { opacity: 0 }).start();
  }

  /**
   * Fades out the mask and lets touches through at once. But a mask with `shadeStays` stays dark
   * and blocks touches, until the next mask takes over or the wait for it ends.
   */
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

  /**
   * Removes a mask at once if it is still fading out, but not if it stays dark for the next window.
   */
  removeFadingMask(): void {
    if (!this.isLingering) this.fading?.destroy();
  }

  /**
   * Fades out a mask that stayed dark for the next window. Called when no window follows, or when
   * the player has gone to another page or window.
   */
  fadeLingeringMask(): void {
    if (this.isLingering && this.fading?.isValid) fadeAndDestroy(this.fading, FADE_OUT);
    this.isLingering = false;
  }

  /**
   * Returns the opacity with which a new mask starts. If the mask of the previous window is still
   * visible, the new one replaces it and starts with its opacity, so that the screen doesn't
   * brighten up between two windows. If something visible lies above the previous mask, that mask
   * fades out, and the new one starts at 0.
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
  node.addTouchBlock();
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
    const { x, y, width, height } = node.localBounds;
    drawing.clear().rect(x, y, width, height).fill();
  };
  node.on('size-changed', fill);
  node.opacity = before;
  tween(node).to(FADE_IN, { opacity }).tolerateSlowStart().start();
}
