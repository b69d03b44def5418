import { itemIdOf } from './chain';
import { experienceToNextLevel } from './economy';
import { boat, diamond, gift, kitchen, needlework, power, tools, tree } from './main-chains';
import type { Tables } from './rows';

const lastLevel = 60;
const parts = [kitchen, tree, needlework, tools, boat];

const marksReached = (level: number, ...marks: readonly number[]): number =>
  marks.filter((mark) => level >= mark).length;

/**
 * What comes with the rise from this level: always energy, and by turns something to look into. That
 * grows, as later levels take up to three times the stars of the tenth.
 */
export function levelUpRewards(level: number): string[] {
  // The second potted plant, which the guide takes down and merges with the first.
  if (level === 1) return [itemIdOf(tree, 4), itemIdOf(power, 4)];
  const part = parts[(level / 2) % parts.length];
  const growth = marksReached(level, 20, 40);
  return [
    itemIdOf(power, 5),
    ...(level % 2 === 0 && part ? [itemIdOf(part, 3 + growth)] : [itemIdOf(diamond, 2 + growth)]),
    ...(level % 3 === 0 ? [itemIdOf(gift, 3 + marksReached(level, 9, 20))] : []),
  ];
}

export const levels = {
  levels: Array.from({ length: lastLevel }, (_, index) => ({
    id: String(index + 1),
    needxp: experienceToNextLevel(index + 1),
    reward: levelUpRewards(index + 1),
  })),
} satisfies Tables;
