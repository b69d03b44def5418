import { random } from '../engine';

/** Returns the groups in the order in which their keys first appear in the list. */
export function groupBy<T, K>(list: readonly T[], key: (item: T) => K): Map<K, T[]> {
  const groups = new Map<K, T[]>();
  for (const item of list) {
    const group = groups.get(key(item));
    if (group) group.push(item);
    else groups.set(key(item), [item]);
  }
  return groups;
}

export function shuffle<T>(list: readonly T[]): T[] {
  const mixed = [...list];
  for (let i = mixed.length - 1; i > 0; i--) {
    const j = random.integerBetween(0, i);
    [mixed[i], mixed[j]] = [mixed[j] as T, mixed[i] as T];
  }
  return mixed;
}

/** Returns `count` random elements without repetition, or all elements if there are fewer. */
export const pick = <T>(list: readonly T[], count = 1): T[] => shuffle(list).slice(0, count);

export function range(start: number, end?: number): number[] {
  const [from, to] = end === undefined ? [0, start] : [start, end];
  return Array.from({ length: Math.max(0, to - from) }, (_, i) => from + i);
}

/**
 * Removes the elements from the list itself instead of returning a new list, because other code may
 * use the same list.
 */
export function remove<T>(list: T[], unwanted: (item: T) => boolean): void {
  let kept = 0;
  for (const item of list) if (!unwanted(item)) list[kept++] = item;
  list.length = kept;
}

export const binaryToString = (utf8: Uint8Array): string => new TextDecoder().decode(utf8);
