import { slot } from '../../core/port';
import type { Frame, Node } from '../../engine';
import type { pbMsg } from '../../protocol/messages';

export type Reward = pbMsg.RewardItem;

/** The source of the rewards in a window. Each source has a chest of its own colour. */
export enum RewardType {
  COMMON = 0,
  PUZZLE = 1,
  MAIN_CARD = 2,
  MATCH_CARD = 3,
}

export enum RewardStyle {
  /** Shows the resource as a heap. For shops and other places that show larger amounts. */
  Defalut = 0,
  /** Shows a single piece, with the amount next to it. */
  Box = 1,
}

/**
 * Loads the picture of a reward. The keys are values of `pbMsg.EnRewardType`. The feature that owns
 * a type provides the function, for example for items, cards, jigsaw pieces and decorations.
 */
export const rewardPictures = slot<
  Partial<Record<number, (reward: Reward) => Promise<Frame | null>>>
>('rewardPictures', {});

/**
 * Opens a window that shows more about a reward than its name. Returns false if there is nothing
 * more to show. The keys are values of `pbMsg.EnRewardType`.
 */
export const rewardDetails = slot<Partial<Record<number, (reward: Reward) => boolean>>>(
  'rewardDetails',
  {},
);

/**
 * The look of a reward that needs more than a picture, such as a collectible card. It is destroyed
 * together with the node that contains it.
 */
export interface RewardFace {
  /** Called when the tiles of all rewards have reached their places. */
  celebrateArrival?(chestType: RewardType): void;
}

/**
 * Creates the look of a reward that needs more than a picture, inside the icon node of its tile.
 * The keys are values of `pbMsg.EnRewardType`.
 */
export const rewardFaces = slot<
  Partial<Record<number, (reward: Reward, icon: Node) => RewardFace>>
>('rewardFaces', {});

/** Colour of reward names on a cream background. */
export const INK = '#4B2A4A';
