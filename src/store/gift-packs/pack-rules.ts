import { GiftModel } from '../../config/models';
import { DAY } from '../../core/calendar-time';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { AnalyticsSpot } from '../../platform/analytics/analytics-spot';
import { purchase, warnIfStillBuying } from '../../platform/pay/purchase';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { rewardsOfProps } from '../../player/reward-tables';
import { pbMsg } from '../../protocol/messages';
import { GiftQuotaType, type Pack } from './pack-define';
import { packPurchaseBegan } from './ports';

/** The first Monday of 1970, 00:00 in UTC+8, from which days and weeks are counted. */
const FIRST_MONDAY = 4 * DAY - 8 * 3600;

const quotaPeriods: Readonly<Partial<Record<number, number>>> = {
  [GiftQuotaType.Day]: DAY,
  [GiftQuotaType.Week]: 7 * DAY,
};

const shopData = () => PlayerManager.instance.userData.shopData;

/**
 * Returns the packs of a live event, or the packs that belong to no event if `actType` is 0. The
 * event decides when its packs are shown, and renews their quotas. Packs with a quota of 0 are left
 * out: their rows remain only for games of earlier releases.
 */
export const eventPacks = (actType: number): Pack[] =>
  GiftModel.modelsArray.filter((pack) => pack.actType === actType && pack.limitNum !== 0);

/**
 * Returns when a quota that was used at `time` is renewed; Infinity if time alone doesn't renew it.
 */
export function nextQuotaRenewal(type: GiftQuotaType, time: number): number {
  const period = quotaPeriods[type];
  if (!period) return Infinity;
  return FIRST_MONDAY + (Math.floor((time - FIRST_MONDAY) / period) + 1) * period;
}

export function purchasesLeft({ id, type, limitNum }: Pack): number {
  if (limitNum < 0) return Infinity;
  const isRenewed =
    TickManager.timestamp >= nextQuotaRenewal(type, shopData().getRefreshTimeById(id));
  return isRenewed ? limitNum : Math.min(shopData().getGoodsBuyNumberById(id, limitNum), limitNum);
}

/** Allows all purchases of the pack again. The caller saves the record. */
export function renewQuota({ id }: Pack): void {
  shopData().removeGoodsBuyId(id);
  shopData().setRefreshTimeById(id, TickManager.timestamp);
}

/**
 * Counts a delivered purchase against the pack's quota, unless the quota was renewed after the
 * purchase began. The caller saves the record, together with the goods.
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

/** The preference with the time at which the player last started to buy this pack. */
const purchaseTimeKey = ({ id }: Pack): string => `gift_pack_begun_${id}`;

/** Starts the purchase. Returns whether the player paid. */
export async function buyPack(pack: Pack): Promise<boolean> {
  if (purchasesLeft(pack) < 1 || warnIfStillBuying()) return false;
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
