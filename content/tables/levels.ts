import { itemIdOf } from './chain';
import { experienceToNextLevel } from './economy';
import { boat, diamond, gift, kitchen, needlework, power, tools, tree } from './main-chains';
import type { Tables } from './rows';

const lastLevel = 60;
const parts = [kitchen, tree, needlework, tools, boat];

const marksReached = (level: number, ...marks: readonly number[]): number =>
  marks.filter((mark) => level >= mark).length;

/**
 * Returns the items that a player gets for rising from this level to the next: energy each time,
 * alternately diamonds or an item that merges into a producer, and a gift box every third time.
 * They grow, because later levels take up to three times as many stars as level 10.
 */
export function levelUpItemIds(fromLevel: number): string[] {
  // The guide takes this second potted plant down to the board and merges it with the first.
  if (fromLevel === 1) return [itemIdOf(tree, 4), itemIdOf(power, 4)];
  const part = parts[(fromLevel / 2) % parts.length];
  const growth = marksReached(fromLevel, 20, 40);
  return [
    itemIdOf(power, 5),
    ...(fromLevel % 2 === 0 && part
      ? [itemIdOf(part, 3 + growth)]
      : [itemIdOf(diamond, 2 + growth)]),
    ...(fromLevel % 3 === 0 ? [itemIdOf(gift, 3 + marksReached(fromLevel, 9, 20))] : []),
  ];
}

export const levels = {
  levels: Array.from({ length: lastLevel }, (_, index) => ({
    id: String(index + 1),
    needxp: experienceToNextLevel(index + 1),
    reward: levelUpItemIds(index + 1),
  })),
} satisfies Tables;
