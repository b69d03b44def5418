import { fade, type Node } from '../engine';

/**
 * Takes title and cross off the window that lies next below a view, which tells about that window and has
 * the same ones in nearly the same place. Returns what gives them back.
 */
export function hideHeaderOfWindowBelow({ parent, siblingIndex }: Node): () => void {
  const below = parent?.children.slice(0, siblingIndex).reverse() ?? [];
  for (const view of below) {
    const head = [...view.walk()].filter(
      ({ name, activeInHierarchy }) =>
        activeInHierarchy && (name === 'ribbon' || name === 'close_btn'),
    );
    if (head.length === 0) continue;
    for (const node of head) fade(node, false);
    return () => {
      for (const node of head) if (node.isValid) fade(node, true);
    };
  }
  return () => {};
}
