import { distance, type Node, type Point, ScrollView } from '../../src/engine';
import { isSameAppearance, MAX_DRIFT, MIN_LEAP, nodePath, visibleAppearances } from './flicker';
import type { PictureScreen } from './picture-screen';

/** Positions of nodes, by their path and what they show. */
export type Places = ReadonlyMap<string, readonly Point[]>;

/** Returns the positions of all nodes that neither move nor can be scrolled. */
export async function placesAtRest(screen: PictureScreen): Promise<Places> {
  const before = visibleAppearances();
  await screen.play(0.2);
  const places = new Map<string, Point[]>();
  for (const [node, look] of visibleAppearances()) {
    if (!isSameAppearance(before.get(node), look, MAX_DRIFT) || isScrolled(node)) continue;
    const name = `${nodePath(node)}: ${look.content}`;
    places.set(name, [...(places.get(name) ?? []), look.place]);
  }
  return places;
}

/**
 * Compares a screen that was turned with a screen that had this size from the start. If any nodes
 * are in different places, returns a line about them.
 */
export function describeMisplacedNodes(
  usual: Places = new Map(),
  turned: Places = new Map(),
): string[] {
  const [first, ...others] = [...turned.keys()].filter((name) => {
    const homes = usual.get(name);
    return turned
      .get(name)
      ?.some((place) => homes?.every((home) => distance(home, place) > MIN_LEAP));
  });
  return first
    ? [
        `in another place after the screen was turned: ${first}${others.length > 0 ? `, and ${others.length} more` : ''}`,
      ]
    : [];
}

function isScrolled(node: Node | null): boolean {
  if (!node) return false;
  const { x = 0, y = 0 } = node.getComponent(ScrollView)?.maxOffset ?? {};
  return x > 0 || y > 0 || isScrolled(node.parent);
}
