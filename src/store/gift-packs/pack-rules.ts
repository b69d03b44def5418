import { GiftModel } from '../../config/models';
import { DAY } from '../../core/calendar-time';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { AnalyticsSpot } from '../../platform/analytics/analytics-spot';
import { canBeginPurchase, purchase } from '../../platform/pay/purchase';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { GiftQuotaType, type Pack } from './pack-define';
import { packPurchaseBegan } from './ports';

/** A Monday, 00:00 in UTC+8. */
const FIRST_MONDAY = 4 * DAY - 8 * 3600;

const quotaPeriods: Readonly<Partial<Record<number, number>>> = {
  [GiftQuotaType.Day]: DAY,
  [GiftQuotaType.Week]: 7 * DAY,
};

const shopData = () => PlayerManager.instance.userData.shopData;

/**
 * The packs of an event. The event decides when they are shown, and renews their quotas. One with a
 * quota of 0 is offered no more; its row stays for games of earlier releases.
 */
export const eventPacks = (actType: number): Pack[] =>
  GiftModel.modelsArray.filter((pack) => pack.actType === actType && pack.limitNum !== 0);

/** When a quota that was used at `time` is whole again; Infinity if time doesn't renew it. */
export function nextQuotaRenewal(type: GiftQuotaType, time: number): number {
  const period = quotaPeriods[type];
  if (!period) return Infinity;
  return FIRST_MONDAY + (Math.floor((time - FIRST_MONDAY) / period) + 1) * period;
}

/** Infinity for a pack without a limit. */
export function purchasesLeft({ id, type, limitNum }: Pack): number {
  if (limitNum < 0) return Infinity;
  const isRenewed =
    TickManager.timestamp >= nextQuotaRenewal(type, shopData().getRefreshTimeById(id));
  return isRenewed ? limitNum : Math.min(shopData().getGoodsBuyNumberById(id, limitNum), limitNum);
}

/** The caller saves. */
export function renewQuota({ id }: Pack): void {
  shopData().removeGoodsBuyId(id);
  shopData().setRefreshTimeById(id, TickManager.timestamp);
}

/**
 * For fulfilment, which saves it with the goods. A purchase that began before the quota was renewed
 * takes nothing off the new one.
 */
export function countPurchase(pack: Pack): void {
  const { id, type, limitNum } = pack;
  const begun = PlayerPrefs.getInt(purchaseTimeKey(pack), TickManager.timestamp);
  const isRenewed =
    begun < shopData().getRefreshTimeById(id) ||
    TickManager.timestamp >= nextQuotaRenewal(type, begun);
  if (limitNum <= 0 || isRenewed) return;
  shopData().setGoodsBuyNumberById(id, Math.max(purchasesLeft(pack) - 1, 0));
  shopData().setRefreshTimeById(id, begun);
}

export function reportBuyTap(id: string): void {
  SDKManager.Analytics.trackEvent(AnalyticsSpot.GiftClickBtn).parameter('gift_id', id).flush();
}

/** The preference with the time at which the player last began to buy this pack. */
const purchaseTimeKey = ({ id }: Pack): string => `gift_pack_begun_${id}`;

/** Returns whether it was paid. */
export async function buyPack(pack: Pack): Promise<boolean> {
  if (purchasesLeft(pack) < 1 || !canBeginPurchase()) return false;
  PlayerPrefs.setInt(purchaseTimeKey(pack), TickManager.timestamp);
  reportBuyTap(pack.id);
  packPurchaseBegan.emit(pack);
  const goods = rewardsOfProps(pack.props);
  return purchase(pbMsg.EnPayPointType.POINT_GIFT, pack, {
    details: i18nManager.getLabel(pack.giftname),
    propCount: goods.length,
    goods,
    iOSProductId: pack.appstoreid,
  });
}
