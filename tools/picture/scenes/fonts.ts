/*
 * Draws one sample text in two font families and six sizes, as a column of labels from the top
 * down.
 */
import { Label, Node } from '../../../src/engine/index';
import type { Scene } from '../scene';

const sample = '桂花小巷 12,345 Lv.8';

/** The two fonts of the game in all sizes that it uses. */
export const scene: Scene = ({ root }) => {
  let y = 640;
  for (const fontFamily of ['Lane Round', 'Lane Text']) {
    for (const fontSize of [52, 40, 32, 26, 22, 18]) {
      const node = new Node(`${fontFamily} ${fontSize}`);
      node.parent = root;
      node.setPosition(0, y);
      const label = node.addComponent(Label);
      Object.assign(label, { fontFamily, fontSize, color: '#5a3a1e', string: sample });
      // Larger text leaves a larger gap: size 52 moves down by 122.4, size 18 by 81.6.
      y -= fontSize * 1.2 + 60;
    }
  }
};

scene.shots = [];
