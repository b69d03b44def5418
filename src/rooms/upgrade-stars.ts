import type { Node } from '../engine';

/**
 * Shows one star for each of the `all` objects in a group. The stars of the `built` objects shine.
 */
export function showUpgradeStars(stars: Node, built: number, all: number): void {
  for (const [index, star] of stars.children.entries()) {
    star.active = index < all;
    const shining = star.find('on');
    if (shining) shining.active = index < built;
  }
}
