import { PropType } from '../../src/core/game-enum';
import { thing } from './chain';
import { resource } from './kinds';
import { gift, hourglass, kitchen, power, star, tree, wand } from './main-chains';
import type { Tables } from './rows';

type Reward = readonly [kind: PropType, what: string, amount: number];

const stars = (amount: number): Reward => [PropType.RESOURCE, String(resource.star), amount];
const energy = (amount: number): Reward => [PropType.RESOURCE, String(resource.power), amount];
const diamonds = (amount: number): Reward => [PropType.RESOURCE, String(resource.diamond), amount];
const items = (id: string, amount = 1): Reward => [PropType.ITEM, id, amount];

/** Rewards of rising worth, for passes, races, cards and whatever else pays in steps. */
const ladder: readonly (readonly Reward[])[] = [
  [energy(10)],
  [items(thing(star, 3))],
  [diamonds(5)],
  [items(thing(power, 4))],
  [items(thing(gift, 3)), energy(10)],
  [diamonds(10), items(thing(star, 4))],
  [items(thing(hourglass, 1)), energy(20)],
  [items(thing(gift, 4)), diamonds(10)],
  [items(thing(wand, 1)), energy(30)],
  [items(thing(gift, 5)), diamonds(20), energy(30)],
  [items(thing(gift, 5), 2), diamonds(40), items(thing(wand, 1))],
  [items(thing(gift, 6)), diamonds(80), energy(100), items(thing(wand, 1), 2)],
];

/** The bundle on this step of the ladder, from 1 up; beyond its end the best one. */
export const prize = (step: number): string => String(230000 + Math.min(step, ladder.length));

/** Bundles that the game names itself. */
const named: Readonly<Record<number, readonly Reward[]>> = {
  // Seven days of signing in.
  230682: [energy(20)],
  230683: [diamonds(5)],
  230684: [items(thing(gift, 3))],
  230685: [energy(30), stars(10)],
  230686: [diamonds(10)],
  230687: [items(thing(tree, 3)), items(thing(kitchen, 3))],
  230688: [items(thing(gift, 5)), diamonds(20), energy(50)],
  // The launch gift.
  230903: [energy(50), diamonds(20), items(thing(gift, 3))],
};

/** What is for sale for money, from small to great. */
export const packs = {
  diamonds60: 230701,
  diamonds300: 230702,
  diamonds680: 230703,
  starter: 230704,
  energy: 230705,
  vipDay: 230706,
} as const;

const sold: Readonly<Record<number, readonly Reward[]>> = {
  [packs.diamonds60]: [diamonds(60)],
  [packs.diamonds300]: [diamonds(330)],
  [packs.diamonds680]: [diamonds(780)],
  [packs.starter]: [diamonds(80), energy(100), items(thing(gift, 4)), items(thing(tree, 4))],
  [packs.energy]: [energy(200), items(thing(hourglass, 1))],
  [packs.vipDay]: [energy(30), diamonds(10)],
};

/** What the boxes that open for a video can hold: three kinds, each with what comes how often. */
export const videoBoxes: readonly (readonly [kind: number, weight: number, reward: Reward])[] = [
  [1, 40, energy(15)],
  [1, 30, energy(20)],
  [1, 20, energy(25)],
  [1, 10, energy(40)],
  [2, 50, diamonds(3)],
  [2, 30, diamonds(5)],
  [2, 10, diamonds(10)],
  [3, 40, items(thing(gift, 3))],
  [3, 30, items(thing(star, 4))],
  [3, 10, items(thing(wand, 1))],
];

export const videoBoxBundle = (index: number): string => String(230801 + index);

function row(id: string, rewards: readonly Reward[]) {
  const slots = rewards.flatMap(([kind, what, amount], index) => [
    [`itemtype${index + 1}`, kind],
    [`item${index + 1}`, what],
    [`itemnum${index + 1}`, amount],
  ]);
  return { id, ...Object.fromEntries(slots) };
}

export const bundles = {
  propss: [
    ...ladder.map((rewards, index) => row(prize(index + 1), rewards)),
    ...Object.entries({ ...named, ...sold }).map(([id, rewards]) => row(id, rewards)),
    ...videoBoxes.map(([, , reward], index) => row(videoBoxBundle(index), [reward])),
  ],
} satisfies Tables;
