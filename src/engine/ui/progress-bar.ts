import { Sprite } from '../draw/sprite';
import { Component } from '../scene/component';
import { defineLiveProperties } from '../scene/live-properties';
import type { Node } from '../scene/node';
import { registered } from '../scene/registry';

/** Shows a share of 0 to 1; tween `progress` to let it run. */
@registered('ProgressBar')
export class ProgressBar extends Component {
  declare progress: number;
  /**
   * - `width`, `height`: the bar grows in that direction from its anchor, for pictures with borders
   *   that keep their size;
   * - `fill`: more of the bar's sprite is shown, also in a circle; its type must be `filled`.
   */
  declare mode: 'width' | 'height' | 'fill';
  /** The node that grows; the one named "bar" when it isn't set. */
  declare bar: Node | null;
  /** The bar's length at 1; what it is in the prefab when it isn't set. */
  declare totalLength: number;

  private loaded = false;

  override onLoad(): void {
    this.bar ??= this.node.find('bar');
    if (this.bar && this.totalLength === 0 && this.mode !== 'fill') {
      this.totalLength = this.bar[this.mode];
    }
    this.loaded = true;
    this.apply();
  }

  apply(): void {
    const { bar, mode, totalLength } = this;
    if (!bar || !this.loaded) return;
    const share = Math.min(Math.max(this.progress, 0), 1);
    if (mode === 'fill') {
      const sprite = bar.getComponent(Sprite);
      if (sprite) sprite.fillRange = share;
      return;
    }
    // Its shortest form is a full round cap, so that the ends keep their shape.
    const cap = Math.min(mode === 'width' ? bar.height : bar.width, totalLength);
    bar.active = share > 0;
    bar[mode] = cap + (totalLength - cap) * share;
  }
}

defineLiveProperties(ProgressBar, {
  progress: 0,
  mode: 'width',
  bar: null,
  totalLength: 0,
});
