import { Graphics } from 'pixi.js';
import { registered } from '../scene/registry';
import { type Color, colorParts } from './color';
import { Renderer } from './renderer';

/**
 * Shapes that are drawn by code, in the node's space. They become visible when `fill` is called.
 */
@registered('Drawing')
export class Drawing extends Renderer<Graphics> {
  fillColor: Color = '#FFFFFF';

  protected readonly display = new Graphics({ scale: { x: 1, y: -1 } });

  constructor() {
    super();
    // By default, PixiJS draws shapes with many corners with a separate shader. The GPU would only
    // compile that shader when the first such shape appears, for example a tip, and a weak phone
    // would freeze for a moment.
    this.display.context.batchMode = 'batch';
  }

  /** Whether a filled shape covers this point of the node's space. */
  containsPoint(x: number, y: number): boolean {
    return this.isValid && this.display.containsPoint({ x, y });
  }

  clear(): this {
    return this.draw((graphics) => graphics.clear());
  }

  /** `x`, `y` is the lower left corner. */
  rect(x: number, y: number, width: number, height: number): this {
    return this.draw((graphics) => graphics.rect(x, y, width, height));
  }

  roundRect(x: number, y: number, width: number, height: number, radius: number): this {
    return this.draw((graphics) => graphics.roundRect(x, y, width, height, radius));
  }

  circle(x: number, y: number, radius: number): this {
    return this.draw((graphics) => graphics.circle(x, y, radius));
  }

  ellipse(x: number, y: number, radiusX: number, radiusY: number): this {
    return this.draw((graphics) => graphics.ellipse(x, y, radiusX, radiusY));
  }

  fill(): this {
    const { rgb, alpha } = colorParts(this.fillColor);
    return this.draw((graphics) => graphics.fill({ color: rgb, alpha }));
  }

  private draw(step: (graphics: Graphics) => void): this {
    if (!this.isValid) return this;
    step(this.display);
    this.refresh();
    return this;
  }
}
