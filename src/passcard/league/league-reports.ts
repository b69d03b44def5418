/*
 * Sends statistics about the rank tab through `playerPorts.report`. `League` calls the weekly
 * report after a reward is paid, and the report on titles before it removes the new titles,
 * because the report is built from them. Ranks and grades are sent as strings, star totals and
 * scores unconverted.
 */
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { pbMsg } from '../../protocol/messages';
import { gradeChangeOf } from '../rank/league-rules';
import { citiesOf, cityName, provinceName } from './regions';
import type { Honor, Settlement } from './settlements';

const { RANK_TITLE_PEAK, RANK_TITLE_REGION_PROVINCE, RANK_TITLE_REGION_CITY } = pbMsg.EnRankTitle;

export const reportOpenRankList = (): void => playerPorts.report('ranklist_open', {});
export const reportOpenPeakRank = (): void => playerPorts.report('ranklist_peak_open', {});
export const reportOpenRegionRank = (): void => playerPorts.report('ranklist_region_open', {});

export function reportAllStars(peakRank: number): void {
  const allStars = PlayerManager.instance.userData.playerData.totalBornStar;
  playerPorts.report('ranklist_allStars', { allStars, peak_ranking: String(peakRank) });
}

export function reportWeekSettle(grade: number, { rank, score }: Settlement): void {
  playerPorts.report('ranklist_week', {
    lastWeek_rankGrade: String(grade),
    lastWeek_ranking: String(rank),
    lastWeek_gradeStatus: String(gradeChangeOf(grade, rank)),
    lastWeek_gotStars: score,
  });
}

export function reportPeakAndRegionTitles(honors: readonly Honor[], currentCityId: number): void {
  // If there are several titles of one kind, the last in the list is reported.
  const find = (title: number) => honors.findLast(({ info }) => info.title === title);
  const peak = find(RANK_TITLE_PEAK);
  if (peak) {
    playerPorts.report('ranklist_peak', {
      lastPeak_ranking: String(peak.info.rankId),
      allstars_settle: peak.score,
    });
  }
  const province = find(RANK_TITLE_REGION_PROVINCE)?.info;
  // A city title without a province title sends no region report.
  if (!province) return;
  // A province without cities sends '-1' for both the city and its rank. If it has cities but the
  // player won no city title, the rank is '0'.
  const hasCities = citiesOf(province.provinceId).length > 0;
  playerPorts.report('ranklist_region_clear', {
    lastRegion_province: provinceName(province.provinceId),
    lastRegion_city: hasCities ? cityName(currentCityId) : '-1',
    lastRegion_ranking1: String(province.rankId),
    lastRegion_ranking2: hasCities ? String(find(RANK_TITLE_REGION_CITY)?.info.rankId ?? 0) : '-1',
  });
}
