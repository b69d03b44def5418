import type { Atlas } from '../../engine';
import type { pbMsg } from '../../protocol/messages';
import type { RankLook } from '../rank/base-rank-item';
import { gradeChangeOf, LEAGUE_SIZE } from '../rank/league-rules';
import { League } from './league';
import { getTitleName } from './regions';
import { weekRewardPropsId } from './week';

export function titleAndBadgeOf(badges: Atlas, row: pbMsg.Rank, isSelf: boolean): RankLook {
  const { wornTitle, shownGrade } = League.instance;
  const title = isSelf ? wornTitle : row.title;
  const grade = isSelf ? shownGrade : row.weekRankGrade;
  return {
    title: title?.title ? getTitleName(title) : undefined,
    badge: badges.frame(`small/${grade}`),
  };
}

/**
 * Returns the prize of a place in the weekly group. Also returns a divider if the next place has
 * another fate: promotion, no change, or relegation.
 */
export function prizeAndDividerFor(grade: number, row: pbMsg.Rank): RankLook {
  const rank = row.rankId;
  const zone = gradeChangeOf(grade, rank);
  const isLastOfZone = rank < LEAGUE_SIZE && zone !== gradeChangeOf(grade, rank + 1);
  return {
    // A player who has no stars this week wins no prize, so the row doesn't show any.
    propsId: row.value === 0 ? undefined : weekRewardPropsId(grade, rank),
    divider: isLastOfZone ? (zone > 0 ? 'up' : 'down') : undefined,
  };
}
