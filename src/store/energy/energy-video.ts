import { WEEKLY_PASS_VIDEO_BONUS } from '../../../content/tables/tunables';
import { ShopModel } from '../../config/models';
import type { Point } from '../../engine';
import { RewardAdSpot } from '../../platform/ads/ad-define';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { earnByVideoOrCoupon } from '../../platform/ads/watch-video';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { GetType, ResourceType } from '../../player/resource-type';
import { ShopType } from '../../player/user-shop-data-model';
import { isAvailable, purchasesLeft, recordPurchase, rewardOf } from '../shop/goods';
import { getShowModelByType } from '../shop/sections';
import { type Good, videoShopModelID } from '../shop/shop-defines';

const SPOT = RewardAdSpot.VideoGetPower;

/**
 * The store row that gives energy for a video. Reading it also resets its purchase count if that is
 * due.
 */
export const refreshAndGetEnergyVideoRow = (): Good | undefined =>
  getShowModelByType(ShopType.Power).find(({ id }) => id === videoShopModelID);

export function energyPerVideo(): number {
  const row = ShopModel.getModelById(videoShopModelID);
  const bonus = playerPorts.isWeeklyPassValid() ? WEEKLY_PASS_VIDEO_BONUS : 0;
  return row ? rewardOf(row).amount + bonus : 0;
}

/**
 * How many energy videos the player can watch before the next refill hour. The daily limit of
 * videos may leave fewer.
 */
export function getVideoGetNumber(): number {
  const row = refreshAndGetEnergyVideoRow();
  if (!row) return 0;
  return Math.max(0, Math.min(purchasesLeft(row), GameAdManager.instance.getVideosLeft(SPOT)));
}

export function isCanGetByVideo(): boolean {
  const row = refreshAndGetEnergyVideoRow();
  return row !== undefined && isAvailable(row) && getVideoGetNumber() > 0;
}

/** Gives energy for a video, a coupon or the skip-ad card. Returns whether the player got it. */
export async function watchForEnergy(from?: Point): Promise<boolean> {
  const row = refreshAndGetEnergyVideoRow();
  if (!row || !isCanGetByVideo()) return false;
  // Grants the amount that the button showed, because the weekly pass and its bonus may end during
  // the video.
  const amount = energyPerVideo();
  const grant = () => {
    recordPurchase(row);
    PlayerManager.instance.userResData.addResource(ResourceType.Power, amount, {
      getType: GetType.Video,
      price: -1,
      startWorldPoint: from,
    });
  };
  return earnByVideoOrCoupon(SPOT, grant, { takesCoupon: true });
}
