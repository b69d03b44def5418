import { ShopModel } from '../../config/models';
import { CalendarTime } from '../../core/calendar-time';
import { pick } from '../../core/collections';
import { TickManager } from '../../core/tick-manager';
import { PlayerManager } from '../../player/player-manager';
import { ShopType } from '../../player/user-shop-data-model';
import { diamondShopModelID, type Good, RefreshType, StoreKind } from './shop-defines';

/** A section with more rows than this shows a random selection of them. */
const MAX_SHOWN = 6;

/**
 * The sections of each store page, from top to bottom. The section `Power` is in the energy window
 * instead.
 */
export const sectionsOfPage: Readonly<Partial<Record<StoreKind, readonly ShopType[]>>> = {
  [StoreKind.Store]: [
    ShopType.EveryDay,
    ShopType.TimeDis,
    ShopType.Valuable,
    ShopType.Treasure,
    ShopType.Diamond,
    ShopType.Coin,
    ShopType.Video,
  ],
  [StoreKind.ScoreStore]: [ShopType.EggCoin],
};

const shopData = () => PlayerManager.instance.userData.shopData;

/**
 * Returns the goods that a section shows now. Refreshes them first if that is due, because no timer
 * does so.
 */
export function getShowModelByType(type: ShopType): readonly Good[] {
  const all = ShopModel.modelsArray.filter((row) => row.type === type && isOffered(row));
  const [first] = all;
  if (!first) return all;
  const isWhole = getIsWholeRefresh(all);
  if (isWhole && first.RefreshType === RefreshType.NONE) return all;

  const draws = all.length > MAX_SHOWN;
  let shown = draws ? savedDraw(type) : all;
  const isSectionDue = isWhole && isRefreshDue(first, shopData().getRefreshTimeByType(type));
  if (isSectionDue || shown.length === 0) {
    if (draws) shown = pickNewGoods(type, all, shown);
    for (const good of shown) resetGood(good);
    shopData().setRefreshTimeByType(type, TickManager.timestamp);
  } else if (!isWhole) {
    for (const good of shown) {
      if (isRefreshDue(good, shopData().getRefreshTimeById(good.id))) resetGood(good);
    }
  }
  return shown;
}

/** Goods with a limit of 0 are in the table only for games of earlier releases. */
const isOffered = ({ limitNum }: Good): boolean => limitNum !== 0;

/** Whether these goods are all refreshed at the same hours. */
export const getIsWholeRefresh = (goods: readonly Good[]): boolean =>
  goods.length > 0 && goods.every(({ RefreshTime }) => RefreshTime === goods[0]?.RefreshTime);

/**
 * Seconds until the good's next refresh hour, or until midnight if that comes first; 0 for a good
 * that is never refreshed.
 */
export function secondsToRefresh(good: Good): number {
  const now = TickManager.timestamp;
  return good.RefreshType === RefreshType.NONE ? 0 : nextRefresh(good, now) - now;
}

function nextRefresh({ RefreshTime }: Good, time: number): number {
  const date = new CalendarTime(time * 1000);
  const hours = RefreshTime.split(',').map((hour) => Number.parseInt(hour, 10));
  return date.withTimeOfDay(Math.min(24, ...hours.filter((hour) => hour > date.hour)), 0, 0)
    .timestamp;
}

/**
 * Whether the good must be refreshed. A clock that was set back over midnight causes no second
 * refresh.
 */
const isRefreshDue = (good: Good, lastRefresh: number): boolean =>
  good.RefreshType !== RefreshType.NONE && TickManager.timestamp >= nextRefresh(good, lastRefresh);

function resetGood({ id, limitNum, CDTime }: Good): void {
  const data = shopData();
  if (id === diamondShopModelID) data.setGoodsBuyNumberById(id, 0);
  else if (limitNum !== -1) data.setGoodsBuyNumberById(id, limitNum);
  if (CDTime > 0) data.setCdTimeById(id, 0);
  data.setRefreshTimeById(id, TickManager.timestamp);
}

function savedDraw(type: ShopType): Good[] {
  const data = shopData();
  return data
    .getShowDataByType(type)
    .flatMap((key) => ShopModel.getModelById(data.keyToId(key)) ?? [])
    .filter(isOffered);
}

/**
 * Draws new goods for a section: one of those marked as `first`, and five others. The player must
 * know the items that a good requires.
 */
function pickNewGoods(type: ShopType, all: readonly Good[], last: readonly Good[]): Good[] {
  const { statisticData } = PlayerManager.instance.userData;
  const known = all.filter(
    ({ unlockitems }) => !unlockitems.some((id) => statisticData.isNewMergeItemId(id)),
  );
  const firsts = known.filter(({ first }) => first !== 0);
  const others = known.filter(({ first }) => first === 0);
  const drawn = [...pick(firsts), ...pick(others, MAX_SHOWN - 1)];
  for (const { id } of last) shopData().removeGoodsBuyId(id);
  const keys = drawn.map(({ id }) => `g_${id}`);
  shopData().setShowDataByType(type, keys);
  // Saved at once, because otherwise a restart of the game would draw again.
  if (drawn.length > 0) PlayerManager.sync();
  return drawn;
}
