import { fade, type Node } from '../engine';

/**
 * Fades out the title and the close button of the nearest window below the given view. Used by
 * views that explain that window and show the same title and button in nearly the same place.
 * Returns a function that fades them in again.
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
