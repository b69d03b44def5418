import { prize } from './bundles';
import type { Tables } from './rows';

const list = <T>(count: number, make: (number: number) => T): T[] =>
  Array.from({ length: count }, (_, index) => make(index + 1));

export const events = {
  // The first row is the piece that fits everywhere.
  jigsaws: list(10, (number) => ({
    id: String(1120000 + number),
    point: number - 1,
    image: `puzzle_${number - 1}`,
    send: number > 1 ? 1 : 0,
  })),
  puzzleRules: list(4, (group) => ({
    id: String(1130000 + group),
    group,
    puzzleProbability: [1, 20, 20, 20, 15, 15, 10, 10, 5, 3],
  })),

  midAtumBonuss: list(5, (number) => ({
    id: String(1770000 + number),
    bonus: Number(prize(5 + number)),
  })),

  friendInvites: [1, 3, 5].map((count, index) => ({
    id: String(1140001 + index),
    count,
    inviteReward: prize(5 + index * 2),
  })),
} satisfies Tables;
