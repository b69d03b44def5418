import { GrowFundModel, LifelongFundModel } from '../../config/models';
import { tunables } from '../../config/tunables';
import { EventName } from '../../core/event-name';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { GetType } from '../../player/resource-type';
import { RedDotType } from '../../ui/red-dot-type';
import { Fund, type Milestone } from './fund';

const userData = () => PlayerManager.instance.userData;

/** The fund that is offered as soon as the player has reached the level of its first milestone. */
class GrowthFund extends Fund {
  readonly productId = '170012';
  readonly name = 'fund_growth';
  readonly redDotType = RedDotType.GrowFund;
  readonly event = EventName.UP_GROWTH_FUND;
  protected readonly source = GetType.GrowthFund;

  get milestones(): Milestone[] {
    return GrowFundModel.modelsArray.map(({ id, growLevel, growGift, superGift }) => ({
      id,
      level: growLevel,
      gift: growGift,
      isGreat: superGift > 0,
    }));
  }

  protected get record() {
    return userData().shopData.growthFund;
  }

  protected get needsReminder(): boolean {
    return !userData().playerData.openedGrowthFund;
  }

  protected isOffered(): boolean {
    return userData().level >= (GrowFundModel.getModelByIndex(0)?.growLevel ?? Infinity);
  }

  protected markOfferSeen(): void {
    userData().playerData.openedGrowthFund = true;
  }
}

/**
 * The preference that says whether the player has seen the lifelong fund today. Each new day resets
 * it.
 */
const SEEN_TODAY = 'lifelongFund';

/**
 * The fund for players who have claimed the whole growth fund, or who haven't bought the growth
 * fund but have paid enough for other things.
 */
class LifelongFund extends Fund {
  readonly productId = '170016';
  readonly name = 'fund_lifelong';
  readonly redDotType = RedDotType.Lifelongfund;
  readonly event = EventName.UP_LIFELONG_FUND;
  protected readonly source = GetType.Lifelongfund;

  get milestones(): Milestone[] {
    return LifelongFundModel.modelsArray.map((row) => ({
      id: row.id,
      level: row.lifelongLevel,
      gift: row.lifelongGift,
      isGreat: row.MilestoneGift > 0,
      rebateAmount: row.rebateAmount,
    }));
  }

  protected get record() {
    return userData().shopData.lifelongLevelFund;
  }

  protected get needsReminder(): boolean {
    return !PlayerPrefs.getBool(SEEN_TODAY, false);
  }

  protected isOffered(): boolean {
    if (userData().level < tunables.lifelongFundLevel) return false;
    if (growthFund.isPaid) return growthFund.isAllClaimed();
    return GameAdManager.userRechargeAmount >= tunables.lifelongFundYuan;
  }

  protected markOfferSeen(): void {
    userData().playerData.openedLifelongFund = true;
    PlayerPrefs.setBool(SEEN_TODAY, true);
  }
}

export const growthFund: Fund = new GrowthFund();
export const lifelongFund: Fund = new LifelongFund();

/**
 * Returns the fund whose turn it is to open at the current level, or null if it is the gift pack's
 * turn. It is a bought fund's turn if a reward can be claimed. The turn of a fund that isn't bought
 * comes at every other level. If the fund isn't on offer yet, nothing opens at these levels.
 */
export function fundForPopup(): Fund | null {
  const fund = lifelongFund.isCanShow() ? lifelongFund : growthFund;
  const isItsTurn = fund.isPaid ? fund.getMinUnGetIndex() >= 0 : userData().level % 2 === 1;
  return isItsTurn ? fund : null;
}
