import { slot } from '../../core/port';
import type { Frame, Node } from '../../engine';
import type { pbMsg } from '../../protocol/messages';

export type Reward = pbMsg.RewardItem;

/** Where the rewards of a popup come from; each has a chest of its own colour. */
export enum RewardType {
  COMMON = 0,
  PUZZLE = 1,
  MAIN_CARD = 2,
  MATCH_CARD = 3,
}

export enum RewardStyle {
  /** Heaps, for shops and slots that hold many. */
  Defalut = 0,
  /** One of a kind, with its number beside it. */
  Box = 1,
}

/**
 * The feature that owns a reward type has its pictures: items, cards, jigsaw pieces, decorations.
 * By `pbMsg.EnRewardType`; floors above fill it in.
 */
export const rewardPictures = slot<
  Partial<Record<number, (reward: Reward) => Promise<Frame | null>>>
>('rewardPictures', {});

/** By `pbMsg.EnRewardType`: opens what tells more than the name. False if there is nothing more to tell. */
export const rewardDetails = slot<Partial<Record<number, (reward: Reward) => boolean>>>(
  'rewardDetails',
  {},
);

/** A reward that is more than a picture, such as a card. It ends with the node it was put into. */
export interface RewardFace {
  onLanded?(chest: RewardType): void;
}

/** By `pbMsg.EnRewardType`: puts the reward's face into the icon node of a tile. */
export const rewardFaces = slot<
  Partial<Record<number, (reward: Reward, icon: Node) => RewardFace>>
>('rewardFaces', {});

/** The colour of names on cream. */
export const INK = '#4B2A4A';
