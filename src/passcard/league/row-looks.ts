import type { Atlas } from '../../engine';
import type { pbMsg } from '../../protocol/messages';
import type { RankLook } from '../rank/base-rank-item';
import { gradeChangeOf, LEAGUE_SIZE } from '../rank/league-rules';
import { League } from './league';
import { getTitleName } from './regions';
import { weekRewardOf } from './week';

/** The title that a player wears, and the badge of their grade. */
export function playerLook(badges: Atlas, rank: pbMsg.Rank, isSelf: boolean): RankLook {
  const { wornTitle, shownGrade } = League.instance;
  const title = isSelf ? wornTitle : rank.title;
  const grade = isSelf ? shownGrade : rank.weekRankGrade;
  return {
    title: title?.title ? getTitleName(title) : undefined,
    badge: badges.frame(`small/${grade}`),
  };
}

/** What a place of the weekly group wins, and where its zones end. */
export function placeLook(grade: number, row: pbMsg.Rank): RankLook {
  const rank = row.rankId;
  const zone = gradeChangeOf(grade, rank);
  const isLastOfZone = rank < LEAGUE_SIZE && zone !== gradeChangeOf(grade, rank + 1);
  return {
    // A week without a star pays nothing, so nobody is promised anything.
    propsId: row.value === 0 ? undefined : weekRewardOf(grade, rank),
    divider: isLastOfZone ? (zone > 0 ? 'up' : 'down') : undefined,
  };
}
