import { itemIdOf } from './chain';
import { dreamBundles } from './dream';
import { freeGiftBundles } from './free-gifts';
import { friendInviteBundles } from './friend-invites';
import { jigsawBundles } from './jigsaw';
import { littleShopBundles } from './little-shop';
import { gift, hourglass, kitchen, power, star, tree, wand } from './main-chains';
import { miniBoardBundles } from './mid-autumn-board';
import { offerBundles } from './offer-goods';
import { passBundles } from './pass-rewards';
import { perkBundles } from './perks';
import { raceBundles } from './races';
import { diamonds, energy, items, type Reward, stars } from './reward';
import type { Tables } from './rows';
import { scratchBundles } from './scratch';
import { videoGiftBundles } from './videos';
import { workshopBundles } from './workshop';

/**
 * Rewards of rising worth, the smallest first. Passes, races, cards and other features refer to
 * them by their step (see `prizeId`).
 */
const ladder: readonly (readonly Reward[])[] = [
  [energy(10)],
  [items(itemIdOf(star, 4))],
  [diamonds(5)],
  [items(itemIdOf(power, 4)), diamonds(5)],
  [items(itemIdOf(gift, 4)), energy(30)],
  [diamonds(10), items(itemIdOf(star, 4))],
  [items(itemIdOf(hourglass, 1)), energy(40)],
  [items(itemIdOf(gift, 4)), diamonds(15)],
  [items(itemIdOf(wand, 1)), energy(50)],
  [items(itemIdOf(gift, 5)), diamonds(30), energy(60)],
  [items(itemIdOf(gift, 5), 2), diamonds(40), items(itemIdOf(wand, 1))],
  [items(itemIdOf(gift, 6)), diamonds(80), energy(100), items(itemIdOf(wand, 1), 2)],
];

/**
 * Returns the id of the props row with the reward of this step. Steps count from 1. A step beyond
 * the last one gives the best reward.
 */
export const prizeId = (step: number): string => String(230000 + Math.min(step, ladder.length));

/**
 * Returns the id of a reward that is half a step better: the same reward with a little more energy.
 */
export const betterPrizeId = (step: number): string => String(Number(prizeId(step)) + 50);

function withEnergy(rewards: readonly Reward[], more: number): readonly Reward[] {
  const [kind, what] = energy(more);
  const index = rewards.findIndex((reward) => reward[0] === kind && reward[1] === what);
  const amount = rewards[index]?.[2] ?? 0;
  return index < 0 ? [...rewards, energy(more)] : rewards.with(index, energy(amount + more));
}

/** Rewards that the game's code refers to by these ids. */
const named: Readonly<Record<number, readonly Reward[]>> = {
  // Gifts of the seven sign-in days.
  230682: [energy(20)],
  230683: [diamonds(5)],
  230684: [items(itemIdOf(gift, 4))],
  230685: [energy(50), stars(20)],
  230686: [diamonds(10)],
  230687: [items(itemIdOf(tree, 3)), items(itemIdOf(kitchen, 3))],
  230688: [items(itemIdOf(gift, 5)), diamonds(20), energy(60)],
  ...freeGiftBundles,
  ...friendInviteBundles,
  // The campaign gift, for players who open the game through a certain link.
  230903: [energy(50), diamonds(20), items(itemIdOf(gift, 3))],
};

/** Ids of reward bundles that belong to purchases, such as the VIP card's daily reward. */
export const packs = {
  vipDay: 230706,
} as const;

const sold: Readonly<Record<number, readonly Reward[]>> = {
  [packs.vipDay]: [energy(50), diamonds(20)],
};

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
    ...ladder.flatMap((rewards, index) => [
      row(prizeId(index + 1), rewards),
      row(betterPrizeId(index + 1), withEnergy(rewards, 10)),
    ]),
    ...Object.entries({
      ...named,
      ...offerBundles,
      ...littleShopBundles,
      ...videoGiftBundles,
      ...passBundles,
      ...dreamBundles,
      ...jigsawBundles,
      ...miniBoardBundles,
      ...perkBundles,
      ...scratchBundles,
      ...raceBundles,
      ...workshopBundles,
      ...sold,
    }).map(([id, rewards]) => row(id, rewards)),
  ],
} satisfies Tables;
