import { type Node, type Tween, tween } from '../../../engine';

const ways = new WeakMap<Node, Tween>();

/**
 * Gives a window the height that its content needs. If the window is already visible, the height
 * changes gradually.
 */
export function resizePanel(panel: Node, height: number): void {
  ways.get(panel)?.stop();
  const from = panel.height;
  const resize = (share: number): void => {
    panel.height = from + (height - from) * share;
    for (const [name, below] of [
      ['ribbon', 4],
      ['close_btn', 14],
    ] as const) {
      const part = panel.find(name);
      if (part) part.y = panel.height / 2 - below;
    }
  };
  if (panel.wasVisibleLastFrame)
    ways.set(panel, tween(panel).animate(0.16, resize, { easing: 'sineOut' }).start());
  else resize(1);
}
