import { type Node, stage } from '../../src/engine';

/** All nodes of that name that can be seen, the lowest first. "list/item" is an item in a list. */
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

/** The first of these paths that is on the topmost view with any of them. */
export function findPathOnTop(paths: readonly string[]): string | undefined {
  const found = paths.flatMap((path) => visibleNodes(path).map((node) => ({ path, node })));
  if (found.length < 2) return found[0]?.path;
  const nodes = new Set(found.map(({ node }) => node));
  const top = [...stage.root.walk()].findLast((node) => nodes.has(node));
  return found.find(({ node }) => top && viewOf(node) === viewOf(top))?.path;
}

/** Views stand in the layers of the screen. */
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
