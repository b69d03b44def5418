import { knowsRow, knowsValue } from '../../content/releases';
import { pbMsg } from '../../src/protocol/messages';
import type { Run } from '../calendar';
import type { Context } from '../messages/feature';
import { findRow } from './props';

/*
 * A game of an earlier release lacks what has come since. It gets none of that from the server: it would
 * book as paid what it can't pay, and open what can't be played.
 */

const { EnActivityType, EnRewardType } = pbMsg;

type Reward = Pick<pbMsg.RewardItem, 'type' | 'itemId'>;

/** Where the ids of these rewards stand. */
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

/** Whether the game that asks has the kinds of these rewards, and the items. */
export const canGamePayOut = (
  { head }: Pick<Context, 'head'>,
  rewards: readonly Reward[],
): boolean =>
  rewards.every(({ type, itemId }) => {
    const tables = rewardTables[type];
    const isThere = !tables || tables.some((table) => knowsRow(head.vCode, table, itemId));
    return isThere && knowsValue(head.vCode, 'EnRewardType', type);
  });

/** Whether it has the activity, and the season's cards or the cup's board. */
export function canGamePlay({ head, tables }: Context, { type, activityParam }: Run): boolean {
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
