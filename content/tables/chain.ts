/** Items of one kind. Two equal ones make the next. */
export interface Chain {
  readonly id: string;
  /** Its name in pictures, texts and layouts. */
  readonly group: string;
  readonly name: string;
  /** What is said of its items; the same of all, each its own, or the unit of what they pay. */
  readonly about: string | ((level: number) => string) | { readonly pays: string };
  /** From level 1 up. */
  readonly items: readonly ChainItem[];
}

export interface ChainItem {
  readonly id: string;
  readonly level: number;
  readonly name: string;
  /** How it is drawn: see `item-art.ts`. */
  readonly art: string;
}

/**
 * Players' boards hold the ids, so they never change: a chain counts up from the id of its first
 * item, or names each.
 */
export function defineChain(
  [id, ids]: readonly [id: number | string, items: number | string | readonly number[]],
  [group, name, about]: readonly [group: string, name: string, about: Chain['about']],
  /** "小白花 blossom · 樱花 cherry-blossom" */
  items: string,
): Chain {
  return {
    id: String(id),
    group,
    name,
    about,
    items: items.split('·').map((text, index): ChainItem => {
      const [word = '', art = ''] = text.trim().split(/\s+/);
      const number = typeof ids === 'object' ? ids[index] : Number(ids) + index;
      return { id: String(number), level: index + 1, name: word, art };
    }),
  };
}

/** What is said of a chain's items, and what instead from some levels on. */
export const textByLevel =
  (first: string, ...later: readonly (readonly [from: number, about: string])[]) =>
  (level: number): string =>
    later.findLast(([from]) => level >= from)?.[1] ?? first;

/** The id of a chain's item. */
export function itemIdOf({ group, items }: Chain, level: number): string {
  const found = items[level - 1];
  if (!found) throw new Error(`There is no ${group} of level ${level}.`);
  return found.id;
}
