/*
 * Cuts the shapes of an inverted `Graphics` mask out of the canvas's clip region when the mask
 * begins, and restores the context when it ends. Other masks go to the base class. A stack
 * remembers which way each open mask took, so that masks can be nested.
 */
import {
  type CanvasRenderer,
  CanvasStencilMaskPipe,
  Graphics,
  type Renderer,
  type StencilMaskInstruction,
  shapeBuilders,
} from 'pixi.js';

/** A distance in pixels that is larger than any screen. */
const FAR = 100_000;

/**
 * Draws inverted masks, which PixiJS can't do on a plain canvas, by clipping away the mask's shapes
 * one after the other.
 */
export class CanvasMasks extends CanvasStencilMaskPipe {
  private readonly cuts: boolean[] = [];

  constructor(private readonly canvas: CanvasRenderer) {
    super(canvas as unknown as Renderer);
  }

  override execute(instruction: StencilMaskInstruction): void {
    const { canvasContext } = this.canvas;
    if (instruction.action === 'pushMaskBegin') {
      const { mask } = instruction.mask;
      // Pushes false, too, so that each `popMaskEnd` removes its own mask's entry.
      this.cuts.push(instruction.inverse && mask instanceof Graphics);
      if (instruction.inverse && mask instanceof Graphics) {
        canvasContext.activeContext.save();
        canvasContext.setContextTransform(mask.groupTransform);
        this.clipToOutside(mask);
        return;
      }
    } else if (instruction.action === 'popMaskEnd' && this.cuts.pop()) {
      canvasContext.activeContext.restore();
      return;
    }
    super.execute(instruction);
  }

  private clipToOutside(mask: Graphics): void {
    const context = this.canvas.canvasContext.activeContext;
    for (const { action, data } of mask.context.instructions) {
      if (action !== 'fill') continue;
      for (const { shape } of data.path.shapePath.shapePrimitives) {
        const points: number[] = [];
        if (!shapeBuilders[shape.type]?.build(shape, points)) continue;
        context.beginPath();
        context.rect(-FAR, -FAR, 2 * FAR, 2 * FAR);
        context.moveTo(points[0] as number, points[1] as number);
        for (let i = 2; i < points.length; i += 2) {
          context.lineTo(points[i] as number, points[i + 1] as number);
        }
        context.closePath();
        // By the even-odd rule, a point inside the shape lies within two outlines, the rectangle's
        // and the shape's, so it is clipped away. Each `clip` narrows the one before, so the cuts
        // of several shapes add up.
        context.clip('evenodd');
      }
    }
  }
}
