import { Graphics } from 'pixi.js';
import { registered } from '../scene/registry';
import { type Color, colorParts } from './color';
import { Renderer } from './renderer';

/**
 * Lines and shapes, drawn by code in the node's space. Shapes collect until `fill` or `stroke`
 * paints them; both may follow for the same shapes.
 */
@registered('Drawing')
export class Drawing extends Renderer<Graphics> {
  fillColor: Color = '#FFFFFF';
  strokeColor: Color = '#FFFFFF';
  lineWidth = 1;

  private inLine = false;

  protected readonly display = new Graphics({ scale: { x: 1, y: -1 } });

  /** Whether a filled shape covers that point of the node's space. */
  holds(x: number, y: number): boolean {
    return this.isValid && this.display.containsPoint({ x, y });
  }

  clear(): this {
    this.inLine = false;
    return this.draw((graphics) => graphics.clear());
  }

  moveTo(x: number, y: number): this {
    this.inLine = true;
    return this.draw((graphics) => graphics.moveTo(x, y));
  }

  lineTo(x: number, y: number): this {
    return this.draw((graphics) => graphics.lineTo(x, y));
  }

  /**
   * Angles are degrees, counter-clockwise from three o'clock. A line leads to its start only when
   * one was begun.
   */
  arc(x: number, y: number, radius: number, from: number, to: number): this {
    if (!this.inLine) {
      this.moveTo(x + radius * Math.cos(from * RADIANS), y + radius * Math.sin(from * RADIANS));
    }
    return this.draw((graphics) =>
      graphics.arc(x, y, radius, from * RADIANS, to * RADIANS, to < from),
    );
  }

  close(): this {
    return this.draw((graphics) => graphics.closePath());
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
    this.inLine = false;
    const { rgb, alpha } = colorParts(this.fillColor);
    return this.draw((graphics) => graphics.fill({ color: rgb, alpha }));
  }

  stroke(): this {
    this.inLine = false;
    if (this.lineWidth <= 0) return this;
    const { rgb, alpha } = colorParts(this.strokeColor);
    return this.draw((graphics) =>
      graphics.stroke({ color: rgb, alpha, width: this.lineWidth, cap: 'round', join: 'round' }),
    );
  }

  private draw(step: (graphics: Graphics) => void): this {
    if (!this.isValid) return this;
    step(this.display);
    this.apply();
    return this;
  }
}

const RADIANS = Math.PI / 180;
