import { itemIdOf } from './chain';
import { tapsPerDiamond } from './economy';
import { resource } from './kinds';
import { cardBox, gift, hourglass, kitchen, saw, tree, wand } from './main-chains';
import { diamonds, energy, items, type Reward, type RewardBundles, scratchCoins } from './reward';

type Goods = readonly Reward[];

/** Diamonds for each yuan in the store's smallest diamond pack. */
const diamondsPerYuan = 10;

/** Value of one unit of each good, in diamonds. */
const worths = new Map([
  [String(resource.diamond), 1],
  [String(resource.power), 1 / tapsPerDiamond],
  [String(resource.scratchCoin), 14 / tapsPerDiamond],
]);

function pricedItem(id: string, worth: number) {
  worths.set(id, worth);
  return (amount = 1) => items(id, amount);
}

// These are the store's prices. For levels above those that the store sells, the price doubles with
// each level.
const box = pricedItem(itemIdOf(gift, 4), 6);
const jadeChest = pricedItem(itemIdOf(gift, 5), 12);
const grapeChest = pricedItem(itemIdOf(gift, 6), 24);
const hourglasses = pricedItem(itemIdOf(hourglass, 1), 15);
const wands = pricedItem(itemIdOf(wand, 1), 40);
const saws = pricedItem(itemIdOf(saw, 1), 20);
const fruitTree = pricedItem(itemIdOf(tree, 4), 10);
const stove = pricedItem(itemIdOf(kitchen, 4), 10);
// The store doesn't sell single card boxes. Their value includes a part of the reward for a
// complete group of cards.
const cardBoxes = pricedItem(itemIdOf(cardBox, 2), 5);

/**
 * Returns the price of these goods in the store, in yuan. Goods without a price there count as 0.
 */
export function yuanWorth(goods: Goods): number {
  const sum = goods.reduce((total, [, id, amount]) => total + amount * (worths.get(id) ?? 0), 0);
  return Math.floor(sum / diamondsPerYuan);
}

/**
 * Contents of the store's gift packs. The keys are the text keys of their names. Packs that can be
 * bought only once are worth about three times their price, the others twice.
 */
export const packGoods = {
  gift_starter: [diamonds(200), energy(400), box(), fruitTree()],
  gift_shopkeeper: [diamonds(300), energy(500), jadeChest(), stove()],
  gift_busy_lane: [diamonds(680), energy(1300), jadeChest(3), wands(2)],
  gift_famous: [diamonds(980), energy(2000), grapeChest(3), wands(3)],
  gift_master: [diamonds(1500), energy(3100), grapeChest(4), wands(5)],
  gift_energy_first: [energy(250), diamonds(10), hourglasses()],
  gift_energy: [energy(600), diamonds(30), hourglasses(2)],
  gift_energy_great: [energy(1800), diamonds(100), hourglasses(6)],
  gift_diamonds: [diamonds(240), energy(100)],
  gift_break: [diamonds(30), energy(150), box(), saws()],
  gift_daily: [diamonds(30), energy(150), hourglasses()],
  gift_weekly: [diamonds(340), energy(1600), jadeChest(2), wands(2)],
} as const satisfies Record<string, Goods>;

export type PackName = keyof typeof packGoods;

/** Contents of the weekend's limited gift. The keys are its three designs. */
export const weekendGoods = {
  picnic: [diamonds(280), energy(1000), jadeChest(2), fruitTree()],
  tea: [diamonds(280), energy(600), hourglasses(4), wands(2)],
  party: [diamonds(280), energy(1000), grapeChest(), stove()],
} as const satisfies Record<string, Goods>;

export type PackGoods = Readonly<Record<'small' | 'middle' | 'great', Goods>>;

/**
 * Contents of the packs that live events sell. They include much energy, because every live event
 * is played with it.
 */
export const eventPackGoods = {
  small: [energy(400), diamonds(60), hourglasses()],
  middle: [energy(1200), diamonds(180), jadeChest(), wands()],
  great: [energy(3000), diamonds(500), grapeChest(2), wands(3)],
} as const satisfies PackGoods;

export const scratchPackGoods = {
  small: [scratchCoins(16), energy(400), diamonds(60)],
  middle: [scratchCoins(48), energy(1200), diamonds(180), jadeChest()],
  great: [scratchCoins(128), energy(3000), diamonds(500), grapeChest(2)],
} as const satisfies PackGoods;

export const cardPackGoods = {
  small: [cardBoxes(4), energy(350), diamonds(60)],
  middle: [cardBoxes(13), energy(1200), diamonds(180)],
  great: [cardBoxes(33), energy(3000), diamonds(500)],
} as const satisfies PackGoods;

/**
 * Milestones of the funds: id, player level and reward. Players gain experience only by building,
 * so no milestone may be at a level that they can't reach with the last room.
 */
export const fundGifts: Record<
  'growth' | 'lifelong',
  readonly (readonly [id: number, level: number, Goods])[]
> = {
  // The growth fund starts after the first small gift pack, which is offered at level 7.
  growth: [
    [200001, 8, [diamonds(680)]],
    [200002, 10, [diamonds(120), energy(100)]],
    [200003, 12, [diamonds(140), box()]],
    [200004, 15, [diamonds(200), energy(200), wands()]],
    [200005, 18, [diamonds(180), hourglasses(2)]],
    [200006, 21, [diamonds(200), jadeChest()]],
    [200007, 24, [diamonds(220), energy(200)]],
    [200008, 28, [diamonds(460), grapeChest(), wands(2)]],
  ],
  lifelong: [
    [201001, 30, [diamonds(980)]],
    [201002, 32, [diamonds(200), energy(200)]],
    [201003, 34, [diamonds(220), jadeChest()]],
    [201004, 36, [diamonds(360), energy(300), wands(2)]],
    [201005, 38, [diamonds(260), hourglasses(3)]],
    [201006, 40, [diamonds(280), grapeChest(2)]],
    [201007, 42, [diamonds(300), energy(400)]],
    [201008, 45, [diamonds(700), grapeChest(2), wands(3)]],
  ],
};

/**
 * All goods that are sold together. Their ids follow from their position here, which may change,
 * because no saved record contains these ids.
 */
const all: readonly Goods[] = [
  ...Object.values(packGoods),
  ...Object.values(weekendGoods),
  ...[...fundGifts.growth, ...fundGifts.lifelong].map(([, , goods]) => goods),
  ...Object.values(eventPackGoods),
  ...Object.values(cardPackGoods),
  ...Object.values(scratchPackGoods),
];

export const offerBundleId = (goods: Goods): string => String(231301 + all.indexOf(goods));

export const offerBundles: RewardBundles = Object.fromEntries(
  all.map((goods) => [offerBundleId(goods), goods]),
);

/** Returns the columns of a gift row for its price, its value and its contents. */
export function offerColumns(price: number, goods: Goods) {
  const Oriprice = yuanWorth(goods);
  // Price in tenths of the value. It is rounded up, so that the pack never promises more than it
  // contains.
  const discount = Math.ceil((10 * price) / Oriprice);
  return { moneyType: resource.money, price, Oriprice, discount, props: offerBundleId(goods) };
}
