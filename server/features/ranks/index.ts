/*
 * Connects the ranking modules to the game's messages, to login, to save updates, to daily
 * maintenance and to account deletion. Requests that concern a player's own standing go through
 * `settleAndUpdateCompetitor`, and the handler then works on the competitor that it gets. Results
 * of ended rankings collect in `competitor.settlements`: they are sent at login or along with the
 * group number, and a claim takes one out and gives its reward. Daily maintenance settles ended
 * event runs and league weeks without waiting for their players to return.
 */
import { canChangeRegion } from '../../../src/passcard/rank/league-rules';
import { type MessageClass, pbMsg } from '../../../src/protocol/messages';
import { type Feature, type PlayerContext, playerRoute, type Reply } from '../../messages/feature';
import { Refusal } from '../../messages/refusal';
import { storeSaveAndGive } from '../give';
import { rewardsOfProps } from '../props';
import { answerIfRaceRanking } from '../races';
import {
  type CompetitorContext,
  competitors,
  createCompetitorContext,
  type Region,
  type Settlement,
  settlementCause,
} from './competitor';
import {
  findLeaderboard,
  findOrJoinGroup,
  GROUP_COUNT,
  moveToGroupOrRefuse,
  preloadEventLists,
  replaceByBotInEvents,
  settleAllAndClearRun,
} from './event-ranks';
import {
  LEAGUE,
  replaceByBotInLeague,
  settleAndClearWeeks,
  storeAveragesIfTablesChanged,
} from './league';
import { rankingPage } from './pages';
import {
  preloadPeakLists,
  removeOldReplacementBots,
  replaceByBotInPeakLists,
  storePeakEntry,
} from './peak';
import { startOfWeek } from './periods';
import { settleAndUpdateCompetitor, updateCompetitorFromSave } from './settled-rankings';

const { EnCode, EnMid } = pbMsg;

/**
 * Builds a route whose handler runs inside `settleAndUpdateCompetitor`, so handlers needn't settle
 * anything themselves. The original player context is passed on as the third argument because
 * claiming a reward also has to store the player's save.
 */
const forCompetitor = <T extends object>(
  type: MessageClass<T> | pbMsg.EnMid,
  handle: (context: CompetitorContext, request: T, playerContext: PlayerContext) => Reply,
) =>
  playerRoute<T>(type, (context, request) =>
    settleAndUpdateCompetitor(context, context.player, (own) => handle(own, request, context)),
  );

/** The rankings of live events, the weekly league, and the peak list with its regional lists. */
export const ranks: Feature = {
  routes: [
    playerRoute(pbMsg.NcGetActivityRank, async (context, request) => [
      await (answerIfRaceRanking(context, request) ??
        settleAndUpdateCompetitor(context, context.player, (own) => rankingPage(own, request))),
    ]),

    forCompetitor(pbMsg.NcGetActivityRankGroup, async (context, { activityId }) => {
      const { region, grade, lastGrade } = context.competitor;
      // An activity without a leaderboard, such as the league, is answered with group 0, and
      // nobody joins a group for it.
      const board = findLeaderboard(context, context.calendar.runById(activityId));
      const groupRankGroup = board ? await findOrJoinGroup(context, board) : 0;
      return [
        pbMsg.NsGetActivityRankGroup.create({ ...region, grade, lastGrade, groupRankGroup }),
        // The results of ended rankings are sent here as well, because a game that keeps running at
        // the end of a week doesn't log in again.
        settlementsOf(context),
      ];
    }),

    playerRoute(pbMsg.NcGetActivityRankGroupMax, () => [
      pbMsg.NsGetActivityRankGroupMax.create({ groupMax: GROUP_COUNT }),
    ]),

    forCompetitor(pbMsg.NcSelectActivityRankGroup, async (context, request) => {
      const { activityId, group, provinceId, cityId } = request;
      const run = context.calendar.runById(activityId);
      // The same request serves two purposes. With a leaderboard, `group` counts and the region is
      // ignored; for the league it is the other way round.
      const board = findLeaderboard(context, run);
      if (board) await moveToGroupOrRefuse(context, board, group);
      else if (run?.type === LEAGUE) chooseRegion(context, { provinceId, cityId });
      else throw new Refusal(EnCode.CODE_INVALID_PARAM);
      return [];
    }),

    forCompetitor(pbMsg.NcReceiveActivityRankReward, async (context, request, playerContext) => {
      // Taking the settlement also removes it from the competitor's list, so a second claim for
      // the same record finds nothing to pay.
      const settlement = takeSettlement(context, request);
      const rewards = rewardsOfProps(context.tables, settlement.propsId);
      const cause = settlementCause(settlement);
      const change = await storeSaveAndGive(playerContext, request.saveData, rewards, { cause });
      return [pbMsg.NsReceiveActivityRankReward.create({ change })];
    }),

    forCompetitor(EnMid.MID_NC_GET_RANK_TITLE, ({ competitor: { titles, wornTitleId } }) => {
      const selfTitles = titles.map((title) =>
        pbMsg.TitleInfo.create({ ...title, isSelect: title.rankTitleId === wornTitleId }),
      );
      return [pbMsg.NsGetRankTitle.create({ selfTitles })];
    }),

    // Id 0 takes off the title that the player wears.
    forCompetitor(pbMsg.NcSelectRankTitle, ({ competitor }, { rankTitleId }) => {
      // Without this check a player could wear a title that isn't in the list. Example: with
      // titles 3 and 5 held, 5 and 0 are accepted and 4 is refused.
      const isHeld = competitor.titles.some((title) => title.rankTitleId === rankTitleId);
      if (rankTitleId !== 0 && !isHeld) throw new Refusal(EnCode.CODE_INVALID_PARAM);
      competitor.wornTitleId = rankTitleId;
      return [];
    }),

    // Called when the player has seen the new titles. There is no reward to claim for them, so
    // their results are removed.
    forCompetitor(EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_TITLE, ({ competitor }) => {
      // Results with an `sRecordId` stay in the list. League prizes have one, such as `week-12`,
      // and must remain until they are claimed.
      competitor.settlements = competitor.settlements.filter(({ sRecordId }) => sRecordId);
      return [];
    }),
  ],

  addToLoginReply: (context, player, { nickName, avatarUrl }) =>
    settleAndUpdateCompetitor(context, player, (own) => {
      // Name and picture are replaced together, and only if a name was sent. Otherwise the
      // competitor keeps both old values.
      if (nickName) Object.assign(own.competitor.face, { nickName, avatarUrl });
      return own.competitor.settlements.length > 0 ? [settlementsOf(own)] : [];
    }),

  async reconcileWithSave(context, areas) {
    // These are the areas from which the competitor is updated. If a save brings none of them, the
    // ranking data is left alone.
    if (!areas.playerData && !areas.decorateInfo && !areas.passCardData) return;
    await settleAndUpdateCompetitor(context, context.player, (own) =>
      updateCompetitorFromSave(own, areas),
    );
  },

  // The averages have to be stored before `settleAndClearWeeks` notes a cleared week. On a new
  // server, `storeAveragesIfTablesChanged` would otherwise take that note as a sign of an older
  // installation and store the averages of the first release.
  async runDailyMaintenance(runAsServer) {
    // The preload steps below read the rank lists into memory while the first requests are handled,
    // so that no player has to wait for the lists later.
    await runAsServer(storeAveragesIfTablesChanged);
    await runAsServer(removeOldReplacementBots);
    await runAsServer(preloadPeakLists);
    await runAsServer(preloadEventLists);
    const closed = await runAsServer(async ({ calendar, now }) => calendar.runsToSettle(now));
    // The settling steps get `runAsServer` itself instead of a context, so that they can divide
    // their work. The league, for example, settles each group in a call of its own.
    for (const run of closed) await settleAllAndClearRun(runAsServer, run);
    await settleAndClearWeeks(runAsServer);
  },

  async onErase(context, uid) {
    const competitor = await competitors.getIfIntact(context.transaction, uid);
    if (!competitor) return;
    // The context is made directly from the stored record. Its week, grades and groups are what
    // `replaceByBotInLeague` needs to find the scores under the names with which they were stored.
    const own = createCompetitorContext(context, competitor);
    for (const leave of [replaceByBotInPeakLists, replaceByBotInLeague, replaceByBotInEvents])
      await leave(own);
    competitors.remove(context.transaction, uid);
  },
};

const settlementsOf = ({ competitor }: CompetitorContext) =>
  pbMsg.NsActivityRankSettleRecord.create({ recordList: competitor.settlements });

/**
 * Finds the claimed result, removes it from the list and returns it. A non-empty `sRecordId`
 * decides the search; `recordId` is compared only without one.
 */
function takeSettlement(
  { competitor }: CompetitorContext,
  { recordId, sRecordId }: pbMsg.NcReceiveActivityRankReward,
): Settlement {
  const record = competitor.settlements.find((one) =>
    sRecordId ? one.sRecordId === sRecordId : one.recordId === recordId,
  );
  if (!record) {
    // Ids up to `lastRecordId` were given out before, so a missing one counts as claimed. Example:
    // if `lastRecordId` is 5, a missing record 3 gives `CODE_GOT_REWARD`, while 0 or 6 gives
    // `CODE_INVALID_REWARD`.
    const wasPaid = recordId >= 1 && recordId <= competitor.lastRecordId;
    throw new Refusal(wasPaid ? EnCode.CODE_GOT_REWARD : EnCode.CODE_INVALID_REWARD);
  }
  competitor.settlements = competitor.settlements.filter((one) => one !== record);
  return record;
}

/**
 * Sets the player's region. The first choice is possible on any day. Later it can only be changed
 * on Mondays, after the previous week was settled.
 */
function chooseRegion(context: CompetitorContext, region: Region): void {
  const { competitor, tables, now } = context;
  // Both numbers must match in the same row, so a city can't be combined with another province.
  const exists = tables.rankRegions.some(
    (row) => row.provinceNumber === region.provinceId && row.cityNumber === region.cityId,
  );
  if (!exists) throw new Refusal(EnCode.CODE_INVALID_PARAM);
  const { provinceId, cityId } = competitor.region;
  // Choosing the present region again succeeds on any day, because this comes before the check of
  // the weekday.
  if (provinceId === region.provinceId && cityId === region.cityId) return;
  // Province 0 means that no region was chosen yet. The time is counted from the start of the
  // competitor's own week.
  if (provinceId !== 0 && !canChangeRegion(now - startOfWeek(competitor.week))) {
    throw new Refusal(EnCode.CODE_INVALID_REQUEST, 'The region can be changed on Mondays only.');
  }
  competitor.region = region;
  // The entry is stored from the context, so the new region must already be set on the competitor.
  storePeakEntry(context);
}
