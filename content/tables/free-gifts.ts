import { itemIdOf } from './chain';
import { gift, hourglass, wand } from './main-chains';
import { diamonds, energy, items, type Reward, type RewardBundles } from './reward';

/** Ids of the rewards that the server gives with mails, notices and exchange codes. */
export const gifts = {
  welcome: '230911',
  opening: '230912',
  energyCode: '230913',
  greetingCode: '230914',
} as const;

type GiftId = (typeof gifts)[keyof typeof gifts];

export const freeGiftBundles: RewardBundles & Readonly<Record<GiftId, readonly Reward[]>> = {
  [gifts.welcome]: [energy(30), diamonds(10)],
  [gifts.opening]: [energy(20), items(itemIdOf(gift, 3))],
  [gifts.energyCode]: [energy(30)],
  [gifts.greetingCode]: [diamonds(10), items(itemIdOf(gift, 3))],
  // One gift for each of the first seven days after a player's return.
  230921: [energy(100)],
  230922: [diamonds(15)],
  230923: [items(itemIdOf(gift, 4)), energy(90)],
  230924: [energy(150)],
  230925: [items(itemIdOf(hourglass, 1))],
  230926: [diamonds(25)],
  230927: [items(itemIdOf(gift, 5)), items(itemIdOf(wand, 1)), energy(100)],
};
