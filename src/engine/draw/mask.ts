import { defineLiveProperties } from '../scene/live-properties';
import { registered } from '../scene/registry';
import { Drawing } from './drawing';

/**
 * Shows its node and everything below it only inside a shape. Touches outside the shape are
 * ignored.
 */
@registered('Mask')
export class Mask extends Drawing {
  /**
   * The node's rectangle, the ellipse inside it, or the shapes that are drawn and filled on the
   * mask itself.
   */
  declare shape: 'rect' | 'ellipse' | 'drawing';
  /** Whether only the outside of the shape is visible. */
  declare inverted: boolean;

  private drawn: 'rect' | 'ellipse' | 'drawing' = 'drawing';

  override onEnable(): void {
    this.refresh();
  }

  override onDisable(): void {
    this.node.view.mask = null;
    this.node.clip = null;
  }

  protected override redraw(): void {
    const { node, display, shape, inverted } = this;
    const { x, y, width, height } = node.localBounds;
    if (shape !== this.drawn || shape !== 'drawing') display.clear();
    this.drawn = shape;
    if (shape === 'rect') display.rect(x, y, width, height).fill();
    if (shape === 'ellipse') {
      display.ellipse(x + width / 2, y + height / 2, width / 2, height / 2).fill();
    }
    if (!this.isRunning) return;
    node.view.setMask({ mask: display, inverse: inverted });
    node.clip = (pointX, pointY) => this.containsPoint(pointX, pointY) !== this.inverted;
  }
}

defineLiveProperties(Mask, 'refresh', { shape: 'rect', inverted: false });
