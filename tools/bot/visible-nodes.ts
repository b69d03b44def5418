import { type Node, stage } from '../../src/engine';

/**
 * Returns all visible nodes with this name. Those that are drawn on top come last. "list/item"
 * finds nodes named "item" whose parent is named "list".
 */
export function visibleNodes(path: string): Node[] {
  const names = path.split('/').reverse();
  const found: Node[] = [];
  const look = (node: Node): void => {
    if (!node.active) return;
    if (node.name === names[0] && isAt(node, names)) found.push(node);
    for (const child of node.children) look(child);
  };
  look(stage.root);
  return found;
}

export const visibleNode = (path: string): Node | undefined => visibleNodes(path).at(-1);

/**
 * Finds the topmost view that contains any of these paths, and returns the first path that it
 * contains.
 */
export function findPathOnTop(paths: readonly string[]): string | undefined {
  const found = paths.flatMap((path) => visibleNodes(path).map((node) => ({ path, node })));
  if (found.length < 2) return found[0]?.path;
  const nodes = new Set(found.map(({ node }) => node));
  const top = [...stage.root.walk()].findLast((node) => nodes.has(node));
  return found.find(({ node }) => top && viewOf(node) === viewOf(top))?.path;
}

/** Returns the view to which the node belongs. Views are the children of the screen's layers. */
function viewOf(node: Node): Node {
  let view = node;
  while (view.parent?.parent && view.parent.parent !== stage.root) view = view.parent;
  return view;
}

function isAt(node: Node, names: readonly string[]): boolean {
  let place: Node | null = node;
  return names.every((name) => {
    const isThere = place?.name === name;
    place = place?.parent ?? null;
    return isThere;
  });
}
