import { Matrix, RenderTexture } from 'pixi.js';
import type { Node } from '../scene/node';
import { stage } from '../stage';
import { Frame } from './frame';
import { Label } from './text/label';

/**
 * Draws a node's rectangle, with everything that is inside it, into a new frame. Without a node, it
 * draws the whole screen. The node needn't be on the screen. `fineness` is the resolution compared
 * with the screen's: 0.5 means half as many pixels in each direction. The caller must `destroy` the
 * frame.
 */
export function takeSnapshot(node: Node = stage.root, fineness = 1): Frame {
  for (const label of node.getComponentsInChildren(Label)) label.paint();
  const { x, y, width, height } = node.localBounds;
  const texture = RenderTexture.create({
    width: Math.max(width, 1),
    height: Math.max(height, 1),
    resolution: Math.min(
      stage.density * fineness,
      stage.gpu.longestSide / Math.max(width, height, 1),
    ),
    antialias: fineness === 1,
    dynamic: true,
  });
  stage.drawInto(texture, node.view, new Matrix().translate(-x, y + height));
  return new Frame(`snapshot of ${node.name}`, texture);
}
