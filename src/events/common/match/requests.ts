import { PropType } from '../../../core/game-enum';
import { Scope } from '../../../core/port';
import { timers } from '../../../engine';
import { mergeRewards, rewardOfResource } from '../../../player/reward-tables';
import { pbMsg } from '../../../protocol/messages';
import { serverReached } from '../../../protocol/ports';

/** Seconds without any reply after which the server counts as silent. */
const PATIENCE = 10;

/**
 * For a player who is kept waiting for the standings that decide about a prize. Null when the server is
 * silent: then no claim would reach it either. On a slow line the replies before them show that they come.
 */
export async function awaitStandings<T>(standings: Promise<T>): Promise<T | null> {
  const scope = new Scope();
  const silence = new Promise<null>((resolve) => {
    let limit = 0;
    const wait = () => {
      timers.cancel(limit);
      limit = timers.delay(PATIENCE, () => resolve(null));
    };
    scope.add(serverReached, wait);
    scope.defer(() => timers.cancel(limit));
    wait();
  });
  return Promise.race([standings, silence]).finally(() => scope.dispose());
}

/** The reply to a claim. */
export interface Paying {
  readonly change: pbMsg.UserDataChange | null;
}

/** What the reply to a claim has paid. The game's own idea of the place may be out of date. */
export function rewardsIn(reply: Paying | null): pbMsg.RewardItem[] {
  const rewards = reply?.change?.changes.map(({ itemType, itemId, changeAmount: amount }) =>
    pbMsg.RewardItem.create(
      itemType === PropType.RESOURCE
        ? { type: rewardOfResource(Number(itemId)), amount }
        : { type: pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM, itemId, amount },
    ),
  );
  return mergeRewards(rewards ?? []);
}
