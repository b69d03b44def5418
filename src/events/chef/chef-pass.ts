import { BoardType } from '../../board/model/game-board-define';
import { passOf } from '../../passcard/model/pass-card-controller';
import { SDKManager } from '../../platform/sdk-manager';
import { playerPorts, type ReportValue } from '../../player/ports';
import type { RewardKind } from '../../tasks/reward-kinds';
import { tokenIconLoader } from '../common/token-icon';
import { ChefController } from './chef-controller';

const TOKEN = 'remote/-activity/-chef/token/token';

const pass = () => passOf('chef');

/**
 * Whether the player has been in the kitchen during this run. For runs that began before `tookPart`
 * existed, the records of the kitchen and the pass show that.
 */
export function hasCookedThisRun(): boolean {
  const { activity, userChefData, tookPart } = ChefController.instance;
  const record = activity && pass().recordOf(String(activity.id));
  return tookPart.isSet || userChefData.hadParticipated() || (record?.exp ?? 0) > 0;
}

export function canShowPassCardOrRank(): boolean {
  const chef = ChefController.instance;
  if (!SDKManager.Pay.hasPay || !chef.isActivityOnline) return false;
  return chef.isActivityOpen || hasCookedThisRun();
}

/** Points of the chef's pass as a reward for orders. Kitchen orders pay one point for each star. */
export const chefPassValue: RewardKind = {
  isValid: (board) => board === BoardType.CHEF && pass().isOpenToPlayer,
  picture: tokenIconLoader(TOKEN, 'icon_hat', () => ChefController.instance.canPlay()),
  pay: ({ count }, { from }) => pass().addExpAndUplevel(count, { animationPoint: from }),
};

export function reportKitchenAnalytics(
  event: string,
  more: Readonly<Record<string, ReportValue>> = {},
): void {
  const { settings, passCardValue } = pass();
  playerPorts.report(event, {
    activity_name: settings.trackName,
    current_item_num: passCardValue,
    ...more,
  });
}
