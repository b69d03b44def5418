import { PlayerManager } from '../../player/player-manager';
import {
  type FlowName,
  levelUpNews,
  levelUpOffers,
  type PopupName,
  startOffers,
  startRules,
} from './flows';
import { levelUpFunds } from './ports';

/** The tasks of a flow's table that stay out of this run. */
export function leftOut(flow: FlowName, isDue: (name: PopupName) => boolean): readonly PopupName[] {
  if (flow === 'GameStart') {
    if (startRules.some(isDue)) return startOffers;
    const chosen = startOffers.find(isDue);
    return [...startRules, ...startOffers.filter((name) => name !== chosen)];
  }
  if (flow !== 'LevelUp') return [];
  if (levelUpNews.some(isDue)) return levelUpOffers;
  const offers: readonly PopupName[] = [levelUpOffer(), 'LimitGiftViewTask'];
  const chosen = offers.find(isDue);
  return levelUpOffers.filter((name) => name !== chosen);
}

/** A fund that is paid shows when a reward waits; one that isn't takes turns with the gift pack. */
function levelUpOffer(): PopupName {
  for (const name of ['LifelongFundTask', 'GrowthFundTask'] as const) {
    const fund = levelUpFunds[name]();
    if (!fund) continue;
    const isItsTurn = fund.isPaid
      ? fund.hasReward
      : PlayerManager.instance.userData.level % 2 === 1;
    return isItsTurn ? name : 'GiftPackViewTask';
  }
  return 'GiftPackViewTask';
}
