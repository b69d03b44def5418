import { PropType } from '../../src/core/game-enum';
import type { decorations } from '../../src/player/decoration-catalog';
import { resource } from './kinds';

export type Reward = readonly [kind: PropType, what: string, amount: number];

/** Rewards by the id of the props row that contains them. `bundles.ts` creates these rows. */
export type RewardBundles = Readonly<Record<number, readonly Reward[]>>;

const resourceReward =
  (id: number) =>
  (amount: number): Reward => [PropType.RESOURCE, String(id), amount];

export const stars = resourceReward(resource.star);
export const energy = resourceReward(resource.power);
export const diamonds = resourceReward(resource.diamond);
export const scratchCoins = resourceReward(resource.scratchCoin);
export const items = (id: string, amount = 1): Reward => [PropType.ITEM, id, amount];

type Granted<Kind extends keyof typeof decorations> = (typeof decorations)[Kind]['granted'][number];

/**
 * Seconds that a decoration lasts, given as the `amount` of its reward. Getting the same decoration
 * again adds this time.
 */
const WEEK = 7 * 86_400;

export const avatarFrameForOneWeek = (id: Granted<'avatarBoxId'>): Reward => [
  PropType.AVATAR_FRAME,
  id,
  WEEK,
];
export const businessCardForOneWeek = (id: Granted<'businessCardId'>): Reward => [
  PropType.CARD,
  id,
  WEEK,
];
