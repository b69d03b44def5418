import { pbMsg } from '../../../src/protocol/messages';
import { limits } from '../../limits';
import { Lru } from '../../lru';
import { Refusal } from '../../messages/refusal';
import { botFace, seedOf } from './bots';
import { type Contest, competitors } from './competitor';
import { boardOf, dayOf, eventList, groupOf } from './event-ranks';
import { LEAGUE, lastWeeksGroup, thisWeeksGroup } from './league';
import { peakList } from './peak';
import type { Ranking, Standing } from './standings';

const { EnCode, EnRankTitle, EnRankType } = pbMsg;

interface Frozen {
  readonly ranking: Ranking;
  readonly bytes: number;
}

/**
 * The list as it was at a player's first page. Later pages come from the same one: scores rise all the
 * time, and would else repeat some rows and skip others.
 */
const frozen = new Lru<string, Frozen>(limits.frozenRankBytes, ({ bytes }) => bytes);

export async function pageOf(
  contest: Contest,
  request: pbMsg.NcGetActivityRank,
): Promise<pbMsg.NsGetActivityRank> {
  const { activityId, rankType, rankDay, activityParam, pageRankId: start, pageCount } = request;
  if (start < 0 || pageCount < 0) throw new Refusal(EnCode.CODE_INVALID_PARAM);
  const { uid } = contest.competitor;
  const key = [uid, activityId, rankType, rankDay === 0, activityParam.slice(0, 16)].join();
  const held = start > 0 ? frozen.get(key) : undefined;
  const ranking = held?.ranking ?? (await rankingOf(contest, request));
  frozen.set(key, held ?? { ranking, bytes: ranking.players.hold() });

  const rows = ranking.slice(start, Math.min(pageCount, limits.rankPageRows));
  const row = (standing: Standing, rankId: number) => rowOf(contest, ranking, standing, rankId);
  const own = ranking.ownPlace;
  const isLastPeak = rankType === EnRankType.RANK_TYPE_TOTAL && rankDay !== 0;
  return pbMsg.NsGetActivityRank.create({
    rankList: await Promise.all(rows.map((standing, index) => row(standing, start + index + 1))),
    selfRank: own?.rank ?? 0,
    selfValue: Math.min(own?.score ?? 0, MOST_SHOWN),
    peakLastRank: own && isLastPeak ? await row({ who: uid, score: own.score }, own.rank) : null,
  });
}

/** A score is a 32-bit field. */
const MOST_SHOWN = 2 ** 31 - 1;

async function rankingOf(contest: Contest, request: pbMsg.NcGetActivityRank): Promise<Ranking> {
  const { rankType, activityParam } = request;
  const isPast = request.rankDay !== 0;
  const run = contest.calendar.runById(request.activityId);
  const board = boardOf(contest, run, activityParam);
  if (board) {
    switch (rankType) {
      case EnRankType.RANK_TYPE_TOTAL:
        return eventList(contest, board, {});
      case EnRankType.RANK_TYPE_GROUP:
        return eventList(contest, board, { group: await groupOf(contest, board) });
      case EnRankType.RANK_TYPE_DAY:
        return eventList(contest, board, { day: dayOf(board.run, contest.now) - Number(isPast) });
    }
  } else if (run?.type === LEAGUE) {
    const { RANK_TITLE_PEAK, RANK_TITLE_REGION_CITY, RANK_TITLE_REGION_PROVINCE } = EnRankTitle;
    switch (rankType) {
      case EnRankType.RANK_TYPE_WEEK:
        return isPast ? lastWeeksGroup(contest) : thisWeeksGroup(contest);
      case EnRankType.RANK_TYPE_TOTAL:
        return peakList(contest, RANK_TITLE_PEAK, isPast);
      case EnRankType.RANK_TYPE_REGION: {
        const scope = activityParam === '1' ? RANK_TITLE_REGION_CITY : RANK_TITLE_REGION_PROVINCE;
        return peakList(contest, scope, isPast);
      }
    }
  }
  throw new Refusal(EnCode.CODE_INVALID_PARAM, 'There is no such ranking.');
}

async function rowOf(
  contest: Contest,
  { look }: Ranking,
  { who, score }: Standing,
  rankId: number,
): Promise<pbMsg.Rank> {
  const botWith = (seed: number) => botFace(seed, look.botLevel(score));
  const face =
    typeof who === 'number'
      ? botWith(who)
      : ((await playerFace(contest, who)) ?? botWith(seedOf(Number(who))));
  const weekRankGrade = look.grade ?? face.weekRankGrade;
  return Object.assign(face, { rankId, value: Math.min(score, MOST_SHOWN), weekRankGrade });
}

/** Null for one who has left. */
async function playerFace(contest: Contest, userId: string): Promise<pbMsg.Rank | null> {
  const { competitor: reader, transaction } = contest;
  const player = userId === reader.uid ? reader : await competitors.getIntact(transaction, userId);
  if (!player) return null;
  // The titles of one who has not been here this week have run out.
  const titles = player.week === reader.week ? player.titles : [];
  const worn = titles.find(({ rankTitleId }) => rankTitleId === player.wornTitleId);
  return pbMsg.Rank.create({
    ...player.face,
    userId,
    weekRankGrade: player.grade,
    title: worn && pbMsg.TitleInfo.create({ ...worn, isSelect: true }),
  });
}
