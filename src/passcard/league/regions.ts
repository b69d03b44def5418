import { RankRegionModel } from '../../config/models';
import { i18nManager } from '../../core/i18n-manager';
import { pbMsg } from '../../protocol/messages';

const { RANK_TITLE_PEAK, RANK_TITLE_REGION_CITY } = pbMsg.EnRankTitle;

export interface Region {
  readonly id: number;
  readonly name: string;
}

/**
 * Returns the table rows of a province. The first row decides the province's name and whether it
 * has cities.
 */
const regionRowsOf = (province: number): pbMsg.RankRegion[] =>
  RankRegionModel.modelsArray.filter(({ provinceNumber }) => provinceNumber === province);

export function provinces(): Region[] {
  const ids = new Set(RankRegionModel.modelsArray.map(({ provinceNumber }) => provinceNumber));
  return [...ids].map((id) => ({ id, name: provinceName(id) }));
}

/** Returns the cities of a province. It returns none if the province is ranked only as a whole. */
export function citiesOf(province: number): Region[] {
  const rows = regionRowsOf(province);
  if (!rows[0]?.cityNumber) return [];
  return rows
    .filter(({ cityNumber }) => cityNumber !== 0)
    .map(({ cityNumber: id, cityName: name }) => ({ id, name }));
}

/** Returns the name for a region that only the table of a newer version contains. */
const unknownRegionName = () => i18nManager.getLabel('league_region_unknown');

export const provinceName = (id: number): string =>
  regionRowsOf(id)[0]?.provinceName ?? unknownRegionName();

export const cityName = (id: number): string =>
  RankRegionModel.modelsArray.find((row) => row.cityNumber === id)?.cityName || unknownRegionName();

/** Returns the text of a title, such as "巅峰榜 No.3" or "杭州 No.1". */
export function getTitleName({ title, rankId, provinceId, cityId }: pbMsg.TitleInfo): string {
  if (title === RANK_TITLE_PEAK) return i18nManager.getLabel('league_title_peak', [rankId]);
  const region = title === RANK_TITLE_REGION_CITY ? cityName(cityId) : provinceName(provinceId);
  return i18nManager.getLabel('league_title_region', [region, rankId]);
}
