import type { Node } from '../../../engine';

/** Gives a window of the kit the height that its contents need. */
export function fitWindow(panel: Node, height: number): void {
  panel.height = height;
  for (const [name, below] of [
    ['ribbon', 4],
    ['close_btn', 14],
  ] as const) {
    const part = panel.find(name);
    if (part) part.y = height / 2 - below;
  }
}
