import type { Node } from '../engine';

/** One star for each thing of a line; those that stand shine. Gives how many there are. */
export function showLevelStars(stars: Node, built: number, all: number): void {
  for (const [index, star] of stars.children.entries()) {
    star.active = index < all;
    const shining = star.find('on');
    if (shining) shining.active = index < built;
  }
}
