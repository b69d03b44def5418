/*
 * Answers requests for a page of a ranking. `rankingPage` takes the ranking from the kept copies
 * or lets `findRanking` choose the module that builds it, then cuts out the rows and adds the
 * player's own place. `createRank` turns a row into what the game shows, with a face from the
 * stored competitor or from a bot's seed. Finding a ranking can also change data, because a player
 * without a group may join one on the way.
 */
import { pbMsg } from '../../../src/protocol/messages';
import { limits } from '../../limits';
import { Lru } from '../../lru';
import { Refusal } from '../../messages/refusal';
import { botFace, combineSeeds } from './bots';
import { type CompetitorContext, competitors } from './competitor';
import { eventRanking, findLeaderboard, findOrJoinGroup, runDay } from './event-ranks';
import { findOrJoinLeagueGroup, LEAGUE, lastWeeksGroupRanking } from './league';
import { peakOrRegionalRanking } from './peak';
import type { Ranking, Standing } from './standings';

const { EnCode, EnRankTitle, EnRankType } = pbMsg;

interface Frozen {
  readonly ranking: Ranking;
  /**
   * Approximate size, which counts towards the limit of `frozen`.
   */
  readonly bytes: number;
}

/** Approximate number of bytes that a kept ranking needs besides its list of players. */
const RANKING_BYTES = 1000;

/**
 * Rankings as they were when a player opened the first page. Later pages are taken from the same
 * copy: scores rise all the time, so some rows would otherwise be repeated and others skipped.
 */
const frozen = new Lru<string, Frozen>(limits.frozenRankBytes, ({ bytes }) => bytes);

export async function rankingPage(
  context: CompetitorContext,
  request: pbMsg.NcGetActivityRank,
): Promise<pbMsg.NsGetActivityRank> {
  const { activityId, rankType, rankDay, activityParam, pageRankId: start, pageCount } = request;
  if (start < 0 || pageCount < 0) throw new Refusal(EnCode.CODE_INVALID_PARAM);
  const { uid } = context.competitor;
  // `rankDay` counts only as present or past, just as in `findRanking`. The parameter comes from
  // the request, so it is cut to keep keys short.
  const key = [uid, activityId, rankType, rankDay === 0, activityParam.slice(0, 16)].join();
  // The first page is built anew each time. A later page is too if its copy is no longer kept.
  const held = start > 0 ? frozen.peek(key) : undefined;
  const ranking = held?.ranking ?? (await findRanking(context, request));
  // A copy that is already held is stored again as it is; only a new ranking has to be measured.
  frozen.set(key, held ?? freeze(ranking));

  // `start` is the number of rows to skip, while ranks begin at 1. With a `start` of 20, the first
  // row gets rank 21.
  const rows = ranking.slice(start, Math.min(pageCount, limits.rankPageRows));
  const row = (standing: Standing, rankId: number) =>
    createRank(context, ranking, standing, rankId);
  const own = ranking.ownPlace;
  const isLastPeak = rankType === EnRankType.RANK_TYPE_TOTAL && rankDay !== 0;
  return pbMsg.NsGetActivityRank.create({
    rankList: await Promise.all(rows.map((standing, index) => row(standing, start + index + 1))),
    selfRank: own?.rank ?? 0,
    selfValue: Math.min(own?.score ?? 0, MAX_SHOWN_SCORE),
    peakLastRank: own && isLastPeak ? await row({ who: uid, score: own.score }, own.rank) : null,
  });
}

const freeze = (ranking: Ranking): Frozen => ({
  ranking,
  bytes: RANKING_BYTES + ranking.players.holdAndMeasureExtraBytes(),
});

/** Scores are sent in a 32-bit field. */
const MAX_SHOWN_SCORE = 2 ** 31 - 1;

/**
 * Chooses the ranking by activity, type and day. A rank type that the activity doesn't have
 * matches no case and ends at the refusal below the branches.
 */
async function findRanking(
  context: CompetitorContext,
  request: pbMsg.NcGetActivityRank,
): Promise<Ranking> {
  const { rankType, activityParam } = request;
  const isPast = request.rankDay !== 0;
  const run = context.calendar.runById(request.activityId);
  const board = findLeaderboard(context, run, activityParam);
  if (board) {
    switch (rankType) {
      case EnRankType.RANK_TYPE_TOTAL:
        return eventRanking(context, board, {});
      case EnRankType.RANK_TYPE_GROUP:
        return eventRanking(context, board, { group: await findOrJoinGroup(context, board) });
      case EnRankType.RANK_TYPE_DAY:
        // The past ranking is that of the day before: on day 3 of the run, it is day 2.
        return eventRanking(context, board, {
          day: runDay(board.run, context.now) - Number(isPast),
        });
    }
  } else if (run?.type === LEAGUE) {
    const { RANK_TITLE_PEAK, RANK_TITLE_REGION_CITY, RANK_TITLE_REGION_PROVINCE } = EnRankTitle;
    switch (rankType) {
      case EnRankType.RANK_TYPE_WEEK:
        // Only the present week lets a player join a group. Last week's ranking stays empty for a
        // player who had none.
        return isPast ? lastWeeksGroupRanking(context) : findOrJoinLeagueGroup(context);
      case EnRankType.RANK_TYPE_TOTAL:
        return peakOrRegionalRanking(context, RANK_TITLE_PEAK, isPast);
      case EnRankType.RANK_TYPE_REGION: {
        const scope = activityParam === '1' ? RANK_TITLE_REGION_CITY : RANK_TITLE_REGION_PROVINCE;
        return peakOrRegionalRanking(context, scope, isPast);
      }
    }
  }
  throw new Refusal(EnCode.CODE_INVALID_PARAM, 'There is no such ranking.');
}

async function createRank(
  context: CompetitorContext,
  { look }: Ranking,
  { who, score }: Standing,
  rankId: number,
): Promise<pbMsg.Rank> {
  // A number in `who` is a bot's seed, a string is the id of a player or of a replacement bot. An
  // id without a stored competitor is turned into a seed, so the row still gets a face.
  const botWith = (seed: number) => botFace(seed, look.botLevel(score));
  const face =
    typeof who === 'number'
      ? botWith(who)
      : ((await playerFace(context, who)) ?? botWith(combineSeeds(Number(who))));
  // A league group sets `look.grade`, so its rows show the grade in which the group competes, even
  // if a player's own grade has changed since.
  const weekRankGrade = look.grade ?? face.weekRankGrade;
  return Object.assign(face, { rankId, value: Math.min(score, MAX_SHOWN_SCORE), weekRankGrade });
}

/**
 * Returns what a ranking shows of the player, such as name and title. Null if the player has
 * deleted the account.
 */
async function playerFace(context: CompetitorContext, userId: string): Promise<pbMsg.Rank | null> {
  const { competitor: reader, transaction } = context;
  // The reader's own data comes from the context, where this request may have just changed it.
  const player =
    userId === reader.uid ? reader : await competitors.getIfIntact(transaction, userId);
  if (!player) return null;
  // Titles last for a week, so a player who hasn't played this week has none.
  const titles = player.week === reader.week ? player.titles : [];
  const worn = titles.find(({ rankTitleId }) => rankTitleId === player.wornTitleId);
  // `create` makes a new object, so the rank and value that `createRank` adds don't end up in the
  // stored face.
  return pbMsg.Rank.create({
    ...player.face,
    userId,
    weekRankGrade: player.grade,
    title: worn && pbMsg.TitleInfo.create({ ...worn, isSelect: true }),
  });
}
