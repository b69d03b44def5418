import type { Insets } from '../base/geometry';
import { Component } from '../scene/component';
import { defineLiveProperties } from '../scene/live-properties';
import type { Node } from '../scene/node';
import { registered } from '../scene/registry';
import { stage } from '../stage';

/**
 * A distance in design units, or a part of the parent's side, such as "10%". Null if the node isn't
 * pinned there.
 */
export type Pin = number | `${number}%` | null;

/**
 * Keeps its node at a distance from the parent's edges or middle. Two opposite pins also set the
 * node's size. It aligns the node when a pin, the node's size or the parent's size changes, so
 * other code may move the node in between.
 */
@registered('Widget')
export class Widget extends Component {
  declare top: Pin;
  declare right: Pin;
  declare bottom: Pin;
  declare left: Pin;
  /**
   * Distance from the parent's middle to the node's middle: `centerX` to the right, `centerY`
   * upwards.
   */
  declare centerX: Pin;
  declare centerY: Pin;
  /**
   * Whether the margins of the screen's safe area are added to the pins. Use this if the parent
   * reaches the screen's edges. With "top", nothing is added at the lower edge, so that a list can
   * extend behind the phone's bar.
   */
  declare safeArea: boolean | 'top';

  private watched: Node | null = null;
  private aligning = false;

  override onEnable(): void {
    stage.on('resize', this.align, this);
    this.align();
  }

  override onDisable(): void {
    stage.offOwner(this);
    this.listenToParent(null);
  }

  override onResize(): void {
    this.refresh();
  }

  refresh(): void {
    if (this.isRunning) this.align();
  }

  /** Aligns the node now, even if the widget is disabled. */
  align(): void {
    const { node } = this;
    const { parent } = node;
    if (this.isRunning) this.listenToParent(parent);
    if (!parent || this.aligning) return;
    this.aligning = true;
    const { top, right, left } = this.safeArea ? stage.safeArea : NO_INSETS;
    const { bottom } = this.safeArea === true ? stage.safeArea : NO_INSETS;
    const width = stretchedSize(parent.width, this.left, this.right, left + right) ?? node.width;
    const height = stretchedSize(parent.height, this.bottom, this.top, bottom + top) ?? node.height;
    node.setSize(width, height);
    const x = edgeDistance(parent.width, width, this.left, this.right, this.centerX, left, right);
    const y = edgeDistance(parent.height, height, this.bottom, this.top, this.centerY, bottom, top);
    node.setPosition(
      x === null ? node.x : x - parent.anchorX * parent.width + node.anchorX * width,
      y === null ? node.y : y - parent.anchorY * parent.height + node.anchorY * height,
    );
    this.aligning = false;
  }

  private listenToParent(parent: Node | null): void {
    if (parent === this.watched) return;
    this.watched?.offOwner(this);
    this.watched = parent;
    parent
      ?.on('size-changed', this.align, this)
      .on('children-changed', this.alignIfReparented, this);
  }

  private alignIfReparented(): void {
    if (this.node.parent !== this.watched) this.align();
  }
}

defineLiveProperties(Widget, 'refresh', {
  top: null,
  right: null,
  bottom: null,
  left: null,
  centerX: null,
  centerY: null,
  safeArea: false,
});

const NO_INSETS: Insets = { top: 0, right: 0, bottom: 0, left: 0 };

const pinLength = (pin: number | string, side: number): number =>
  typeof pin === 'number' ? pin : (Number.parseFloat(pin) / 100) * side;

/** Returns the size between two opposite pins, or null if one of them isn't set. */
function stretchedSize(side: number, low: Pin, high: Pin, insets: number): number | null {
  if (low === null || high === null) return null;
  return Math.max(side - pinLength(low, side) - pinLength(high, side) - insets, 0);
}

/**
 * Returns the distance from the parent's left or lower edge to the node's, or null if no pin is
 * set.
 */
function edgeDistance(
  side: number,
  size: number,
  low: Pin,
  high: Pin,
  middle: Pin,
  lowInset: number,
  highInset: number,
): number | null {
  if (low !== null) return pinLength(low, side) + lowInset;
  if (high !== null) return side - size - pinLength(high, side) - highInset;
  if (middle === null) return null;
  return (side + lowInset - highInset - size) / 2 + pinLength(middle, side);
}
