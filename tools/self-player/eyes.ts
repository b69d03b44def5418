import { type Node, stage } from '../../src/engine';

/** All nodes of that name that can be seen, the lowest first. "list/item" is an item in a list. */
export function allSeen(path: string): Node[] {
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

export const seen = (path: string): Node | undefined => allSeen(path).at(-1);

function isAt(node: Node, names: readonly string[]): boolean {
  let place: Node | null = node;
  return names.every((name) => {
    const isThere = place?.name === name;
    place = place?.parent ?? null;
    return isThere;
  });
}
