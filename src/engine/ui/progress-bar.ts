import { Sprite } from '../draw/sprite';
import { Component } from '../scene/component';
import { defineLiveProperties } from '../scene/live-properties';
import type { Node } from '../scene/node';
import { registered } from '../scene/registry';

/** Shows a value from 0 to 1. To let the bar grow, tween `progress`. */
@registered('ProgressBar')
export class ProgressBar extends Component {
  declare progress: number;
  /**
   * - `width`, `height`: the bar grows in this direction from its anchor, which suits pictures
   *   whose borders keep their size;
   * - `fill`: a larger part of the bar's sprite is shown, even in a circle. The sprite's type must
   *   be `filled`.
   */
  declare mode: 'width' | 'height' | 'fill';
  /** The node that grows. If it isn't set, the child "bar" is used. */
  declare bar: Node | null;
  /** Length of the full bar. If it isn't set, the bar's length in the prefab is used. */
  declare totalLength: number;

  private loaded = false;

  override onLoad(): void {
    this.bar ??= this.node.find('bar');
    if (this.bar && this.totalLength === 0 && this.mode !== 'fill') {
      this.totalLength = this.bar[this.mode];
    }
    this.loaded = true;
    this.refresh();
  }

  refresh(): void {
    const { bar, mode, totalLength } = this;
    if (!bar || !this.loaded) return;
    const share = Math.min(Math.max(this.progress, 0), 1);
    if (mode === 'fill') {
      const sprite = bar.getComponent(Sprite);
      if (sprite) sprite.fillRange = share;
      return;
    }
    // The shortest bar is a full round cap, so that the ends keep their shape.
    const cap = Math.min(mode === 'width' ? bar.height : bar.width, totalLength);
    bar.active = share > 0;
    bar[mode] = cap + (totalLength - cap) * share;
  }
}

defineLiveProperties(ProgressBar, 'refresh', {
  progress: 0,
  mode: 'width',
  bar: null,
  totalLength: 0,
});
