/** A series of items. Two equal items merge into the next one. */
export interface Chain {
  readonly id: string;
  /** Name of the chain in pictures, texts and board layouts. */
  readonly group: string;
  readonly name: string;
  /**
   * Description of the items: one text for all of them, a text for each level, or the unit of the
   * resource that they pay.
   */
  readonly about: string | ((level: number) => string) | { readonly pays: string };
  /** Ordered by level, starting with level 1. */
  readonly items: readonly ChainItem[];
}

export interface ChainItem {
  readonly id: string;
  readonly level: number;
  readonly name: string;
  /** How the item is drawn, such as "cherry-blossom": see `item-art.ts`. */
  readonly art: string;
}

/**
 * Creates a chain. `ids` is the id of the first item, from which the others count up, or a list
 * with the id of each item. These ids never change, because players' boards contain them.
 */
export function defineChain(
  [id, ids]: readonly [id: number | string, items: number | string | readonly number[]],
  [group, name, about]: readonly [group: string, name: string, about: Chain['about']],
  /** Names and drawings of the items, such as "小白花 blossom · 樱花 cherry-blossom". */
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

/**
 * Describes a chain's items with `first`, and from certain levels on with one of the `later` texts.
 */
export const textByLevel =
  (first: string, ...later: readonly (readonly [from: number, about: string])[]) =>
  (level: number): string =>
    later.findLast(([from]) => level >= from)?.[1] ?? first;

export function itemIdOf({ group, items }: Chain, level: number): string {
  const found = items[level - 1];
  if (!found) throw new Error(`The chain "${group}" has no item of level ${level}.`);
  return found.id;
}
