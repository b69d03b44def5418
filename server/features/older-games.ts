import { knowsRow, knowsValue } from '../../content/releases';
import { pbMsg } from '../../src/protocol/messages';
import type { Run } from '../calendar';
import type { Context } from '../messages/feature';
import { findRow } from './props';

/*
 * A game of an earlier release doesn't know the rewards and live events that were added later, so
 * the server doesn't send it any of them. Otherwise the game would note a reward as paid without
 * paying it, and open an event that can't be played.
 */

const { EnActivityType, EnRewardType } = pbMsg;

type Reward = Pick<pbMsg.RewardItem, 'type' | 'itemId'>;

/** The tables that contain the ids of each type of reward. */
const rewardTables: Readonly<Partial<Record<number, readonly (keyof pbMsg.ClientConfig)[]>>> = {
  [EnRewardType.REWARD_TYPE_MERGE_ITEM]: [
    'mergeItems',
    'summerItems',
    'chefMergeItems',
    'midAtumMergeItems',
  ],
  [EnRewardType.REWARD_TYPE_HOTSALE_CARD]: ['hotsells'],
  [EnRewardType.REWARD_TYPE_CARD]: ['maincards', 'seasoncards'],
};

/** Whether the game that sent the request knows the types and the items of all these rewards. */
export const gameKnowsRewards = (
  { head }: Pick<Context, 'head'>,
  rewards: readonly Reward[],
): boolean =>
  rewards.every(({ type, itemId }) => {
    const tables = rewardTables[type];
    const isThere = !tables || tables.some((table) => knowsRow(head.vCode, table, itemId));
    return isThere && knowsValue(head.vCode, 'EnRewardType', type);
  });

/**
 * Whether the game that sent the request knows this live event, including the cards of its season
 * or the board of its cup.
 */
export function gameKnowsRun({ head, tables }: Context, { type, activityParam }: Run): boolean {
  if (!knowsValue(head.vCode, 'EnActivityType', type)) return false;
  if (type === EnActivityType.ACTIVITY_TYPE_MATCH_CARD) {
    return tables.seasonCardGroups
      .filter(({ matchId }) => matchId === activityParam)
      .every(({ id }) => knowsRow(head.vCode, 'seasonCardGroups', id));
  }
  return (
    !findRow(tables.levelChallengePasss, activityParam) ||
    knowsRow(head.vCode, 'levelChallengePasss', activityParam)
  );
}
