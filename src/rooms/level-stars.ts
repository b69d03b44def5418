import type { Node } from '../engine';

/** Shows a star for each object of a line. The stars of built objects shine. */
export function showLevelStars(stars: Node, built: number, all: number): void {
  for (const [index, star] of stars.children.entries()) {
    star.active = index < all;
    const shining = star.find('on');
    if (shining) shining.active = index < built;
  }
}
