import { DAY } from '../../../src/core/calendar-time';
import { passSettings } from '../../../src/passcard/model/pass-settings';
import { prizePropsIdFor } from '../../../src/passcard/rank/prizes';
import { rankNames } from '../../../src/passcard/rank/rank-settings';
import { pbMsg } from '../../../src/protocol/messages';
import { isOpen, type Run } from '../../calendar';
import type { Context, RunAsServer } from '../../messages/feature';
import { Refusal } from '../../messages/refusal';
import { Documents } from '../../store/documents';
import type { Transaction } from '../../store/transaction';
import { combineSeeds, seededRandom, simulateDaysPlayed, Trait } from './bots';
import {
  addSettlement,
  type CompetitorContext,
  type Entered,
  replacementBotId,
  updateEachCompetitor,
} from './competitor';
import { startOfMinute } from './periods';
import type { Row } from './rows';
import { type Bot, RankedLists, Ranking, type RowsOf } from './standings';

/*
 * The rankings in a run of a live event, by the points that players earn in the event's pass (a
 * series of levels with rewards). There is one for the whole run, for each day and for each group.
 */

const { EnActivityType: Type, EnCode } = pbMsg;
const { RANK_TYPE_DAY, RANK_TYPE_GROUP } = pbMsg.EnRankType;

/** The pass table of each live event with rankings, by activity type. */
const passTables = new Map(
  rankNames.map((name) => [passSettings[name].activityType, passSettings[name].table]),
);

export const GROUP_COUNT = 10;
const BOTS_PER_GROUP = 30;
/**
 * Number of players in a row who join the same group before the next group gets players. This way,
 * real players meet each other.
 */
const PLAYERS_PER_TURN = 20;
/** Number of players whose results are settled in one transaction. */
const SETTLED_AT_ONCE = 20;
const REMOVED_AT_ONCE = 200;

/** The rankings of one run. In a run of the cup event, each cup has its own rankings. */
export interface Leaderboard {
  readonly run: Run;
  readonly cupId: string;
}

interface Entry {
  readonly uid: string;
  /** Number of the player's group, from 1. */
  group: number;
  hasChosenGroup?: boolean;
  /**
   * Points that the player earned on each day of the run. `times` has the time of each day's last
   * gain.
   */
  readonly days: number[];
  readonly times: number[];
}

const entries = new Documents<Entry>('event-rank');

const folderOf = ({ run, cupId }: Leaderboard): string => `${run.activityId}-${cupId}`;

/** Returns the day of the run, counted from 0. It continues to count after the end of the run. */
export const runDay = (run: Run, now: number): number => Math.floor((now - run.startTime) / DAY);

/**
 * Returns the rankings of a run. For the cup event, these are the rankings of `cup`, or of the
 * run's own cup if `cup` is omitted. Returns null if the run has no rankings, or if there is no
 * such cup.
 */
export function findLeaderboard(
  context: CompetitorContext,
  run: Run | null,
  cup = '',
): Leaderboard | null {
  if (!run || !passTables.has(run.type)) return null;
  if (run.type !== Type.ACTIVITY_TYPE_CHALLENGE_CUP) return { run, cupId: '' };
  const cupId = cup || run.activityParam;
  return isCup(context, cupId) ? { run, cupId } : null;
}

const isCup = ({ tables }: CompetitorContext, cupId: string): boolean =>
  tables.levelChallengePasss.some(({ id }) => id === cupId);

/**
 * Returns the rankings of this run that the player has entered. The player has the same group in
 * all of them, because requests about groups don't name a cup.
 */
const enteredLeaderboards = ({ competitor }: CompetitorContext, run: Run): Leaderboard[] =>
  competitor.entered.flatMap(({ runId, cupId }) =>
    runId === run.activityId ? { run, cupId } : [],
  );

const loadEntry = (
  { transaction, competitor }: CompetitorContext,
  board: Leaderboard,
): Promise<Entry | null> =>
  entries.getIfIntact(transaction, `${folderOf(board)}!${competitor.uid}`);

/**
 * Returns the player's entry, and creates it when it is first needed. Null if there is none and the
 * run is not open.
 */
async function findOrCreateEntry(
  context: CompetitorContext,
  board: Leaderboard,
): Promise<Entry | null> {
  const { competitor, now } = context;
  const { run, cupId } = board;
  const stored = await loadEntry(context, board);
  if (stored || !isOpen(run, now)) return stored;
  const [first] = enteredLeaderboards(context, run);
  const sibling = first && (await loadEntry(context, first));
  const entry = {
    uid: competitor.uid,
    group: sibling?.group ?? (await nextGroup(context, run)),
    hasChosenGroup: sibling?.hasChosenGroup,
    days: Array(run.days).fill(0),
    times: Array(run.days).fill(0),
  };
  competitor.entered.push({ runId: run.activityId, cupId, settledDays: runDay(run, now) });
  storeEntry(context, board, entry);
  return entry;
}

async function nextGroup(context: CompetitorContext, run: Run): Promise<number> {
  const seat = await context.seats.nextNumber(String(run.activityId));
  return 1 + (Math.floor(seat / PLAYERS_PER_TURN) % GROUP_COUNT);
}

const storeEntry = ({ transaction }: CompetitorContext, board: Leaderboard, entry: Entry): void =>
  entries.put(transaction, `${folderOf(board)}!${entry.uid}`, entry);

export async function replaceByBotInEvents(context: CompetitorContext): Promise<void> {
  const { transaction, calendar, competitor } = context;
  for (const { runId, cupId } of competitor.entered) {
    const run = calendar.runById(runId);
    if (!run) continue;
    const board = { run, cupId };
    const entry = await loadEntry(context, board);
    if (entry) storeEntry(context, board, { ...entry, uid: replacementBotId(context) });
    entries.remove(transaction, `${folderOf(board)}!${competitor.uid}`);
  }
}

/**
 * Returns the number of the player's group. A player without a group joins one if the run is open.
 * Otherwise the result is 0.
 */
export const findOrJoinGroup = async (
  context: CompetitorContext,
  board: Leaderboard,
): Promise<number> => (await findOrCreateEntry(context, board))?.group ?? 0;

/**
 * Refuses a second change in the same run. If the player already has this group, nothing happens,
 * so that the game can repeat the request after a lost reply.
 */
export async function moveToGroupOrRefuse(
  context: CompetitorContext,
  board: Leaderboard,
  group: number,
): Promise<void> {
  if (group < 1 || group > GROUP_COUNT) throw new Refusal(EnCode.CODE_INVALID_PARAM);
  const entry = await findOrCreateEntry(context, board);
  if (entry?.group === group) return;
  if (!entry || entry.hasChosenGroup || !isOpen(board.run, context.now)) {
    throw new Refusal(
      EnCode.CODE_INVALID_REQUEST,
      'The group can be changed only once, while the event is open.',
    );
  }
  for (const entered of enteredLeaderboards(context, board.run)) {
    const own = (await loadEntry(context, entered)) as Entry;
    storeEntry(context, entered, { ...own, group, hasChosenGroup: true });
  }
}

/**
 * Adds the points that the player has gained in the passes of open runs to today's score. Bought
 * points don't count.
 */
export async function addPassPointsToRankings(
  context: CompetitorContext,
  passes: readonly pbMsg.PassCardData[],
): Promise<void> {
  for (const pass of passes) {
    await (pass.cupId ? countCupPass(context, pass) : countEventPass(context, pass));
  }
}

async function countEventPass(
  context: CompetitorContext,
  { activityId, exp }: pbMsg.PassCardData,
): Promise<void> {
  const { calendar, competitor } = context;
  const board = findOpenLeaderboard(context, calendar.runById(Number(activityId)));
  if (!board) return;
  const key = board.run.activityId;
  const gain = exp - (competitor.passPoints[key] ?? 0);
  if (gain <= 0) return;
  competitor.passPoints[key] = exp;
  await addPoints(context, board, gain);
}

/**
 * Counts the points of a cup's pass. This pass isn't tied to one run of the event: the pass of a
 * level cup continues after a run, and the pass of a limited cup begins again at 0 with the same
 * id.
 */
async function countCupPass(
  context: CompetitorContext,
  { cupId, exp, isSettled }: pbMsg.PassCardData,
): Promise<void> {
  if (!isCup(context, cupId)) return;
  const { calendar, competitor, now } = context;
  const run = calendar.shownRun(Type.ACTIVITY_TYPE_CHALLENGE_CUP, now);
  const key = `cup ${cupId}`;
  const isPlayed = run && enteredLeaderboards(context, run).some((one) => one.cupId === cupId);
  if (isSettled) {
    // A settled pass begins again at 0 in the next run. The counted points are deleted now, because
    // the next run's first save may come late. They stay if the player takes part in the run that
    // is shown now: then the phone's clock may be ahead, and the pass isn't really over yet.
    if (!isPlayed) delete competitor.passPoints[key];
    return;
  }
  const gain = exp - (competitor.passPoints[key] ?? 0);
  // Fewer points than before usually come from an older copy of the player's record, and the newer
  // copy may return, so they are ignored. The exception is a run of this cup whose rankings the
  // player hasn't entered yet: the pass then starts again at 0.
  if (gain < 0 && (isPlayed || run?.activityParam !== cupId)) return;
  // The points are stored even between two runs, so that points gained in that time don't count for
  // the next run.
  competitor.passPoints[key] = exp;
  const board = findOpenLeaderboard(context, run, cupId);
  if (board && gain > 0) await addPoints(context, board, gain);
}

const findOpenLeaderboard = (
  context: CompetitorContext,
  run: Run | null,
  cupId?: string,
): Leaderboard | null =>
  run && isOpen(run, context.now) ? findLeaderboard(context, run, cupId) : null;

async function addPoints(
  context: CompetitorContext,
  board: Leaderboard,
  points: number,
): Promise<void> {
  const { now } = context;
  const entry = (await findOrCreateEntry(context, board)) as Entry;
  const today = runDay(board.run, now);
  entry.days[today] = (entry.days[today] ?? 0) + points;
  entry.times[today] = now;
  storeEntry(context, board, entry);
}

export interface Filter {
  /** If set, only the points of this day count. */
  readonly day?: number;
  /** Only the members of this group. */
  readonly group?: number;
}

const listName = ({ day, group }: Filter): string =>
  day !== undefined ? `day ${day}` : group !== undefined ? `group ${group}` : 'all';

const createRow = ({ uid, days, times }: Entry, { day }: Filter): Row =>
  day === undefined
    ? [days.reduce(add, 0), Math.max(...times), Number(uid)]
    : [days[day] ?? 0, times[day] ?? 0, Number(uid)];

const add = (sum: number, points: number): number => sum + points;

const rowsOf: RowsOf<Entry> = (entry) => {
  const played = entry.days.flatMap((points, day) => (points > 0 ? [{ day }] : []));
  const filters = played.length > 0 ? [{}, { group: entry.group }, ...played] : [];
  return filters.map((filter) => [listName(filter), createRow(entry, filter)]);
};

const openLists = (transaction: Transaction, folder: string): Promise<RankedLists<Entry>> =>
  entries.view(transaction, folder, () => new RankedLists(rowsOf));

/**
 * Reads the lists of all runs that aren't settled yet into memory, because at the end of a day or a
 * run all players request their places.
 */
export async function preloadEventLists({ transaction }: Context): Promise<void> {
  let [first] = await entries.listIds(transaction, '', 1);
  while (first) {
    const [folder = ''] = first.split('!');
    await openLists(transaction, folder);
    [first] = await entries.listIds(transaction, '', 1, `${folder}!\uffff`);
  }
}

/**
 * Returns a ranking of all players who have points. All lists of a run contain the same bots with
 * the same points.
 */
export async function eventRanking(
  context: CompetitorContext,
  board: Leaderboard,
  filter: Filter,
): Promise<Ranking> {
  const { transaction, tables, now } = context;
  const { run } = board;
  const lists = await openLists(transaction, folderOf(board));
  const name = listName(filter);
  const time = now < run.endTime ? startOfMinute(now) : run.endTime;
  const bots = lists.botsIn(name, time, () => createBots(board, filter, time, tables));
  const entry = await loadEntry(context, board);
  const own = entry && createRow(entry, filter);
  return new Ranking(lists.copyPlayers(name), bots, own, { botLevel: () => 18 });
}

function createBots(
  { run, cupId }: Leaderboard,
  { day, group }: Filter,
  time: number,
  tables: CompetitorContext['tables'],
): Bot[] {
  // The bots' speeds are chosen so that a player who finishes the pass ranks among the best
  // seventh.
  const levels = tables[passTables.get(run.type) ?? 'battlePasss'] as readonly pbMsg.BallPass[];
  const goal = levels.findLast(({ pointLoop }) => pointLoop !== 1)?.bpPoint ?? 0;
  const elapsed = time - run.startTime;
  const [from, to] = day === undefined ? [0, elapsed] : [day * DAY, (day + 1) * DAY];
  const bots: Bot[] = [];
  for (let seat = 0; seat < GROUP_COUNT * BOTS_PER_GROUP; seat++) {
    if (group !== undefined && 1 + (seat % GROUP_COUNT) !== group) continue;
    const seed = combineSeeds(run.activityId, Number(cupId), seat);
    const pace = (goal / run.days) * (0.08 + 1.5 * seededRandom(seed, Trait.Pace) ** 3);
    const pointsAt = (end: number) =>
      Math.floor(pace * simulateDaysPlayed(seed, Math.min(end, elapsed)));
    const score = pointsAt(to) - pointsAt(from);
    if (score > 0) bots.push({ seed, score });
  }
  return bots;
}

/**
 * Settles the player's places of all days that have ended and, at the end of the run, the place in
 * the group. Returns what is still to be settled, or null.
 */
async function settleRun(context: CompetitorContext, entered: Entered): Promise<Entered | null> {
  const { calendar, competitor, now } = context;
  const run = calendar.runById(entered.runId);
  if (!run) return null;
  const isClosed = now >= run.endTime;
  // Rounded up, because a run that was closed early may have ended in the middle of a day.
  const ended = isClosed ? Math.ceil((run.endTime - run.startTime) / DAY) : runDay(run, now);
  if (!isClosed && ended <= entered.settledDays) return entered;

  const board = { run, cupId: entered.cupId };
  const settle = async (rankType: pbMsg.EnRankType, filter: Filter) => {
    const place = (await eventRanking(context, board, filter)).ownPlace;
    const propsId =
      place && prizePropsIdFor(context.tables.activityRankRewards, run.type, rankType, place.rank);
    if (!place || !propsId) return;
    addSettlement(competitor, {
      ...place,
      activityType: run.type,
      activityParam: board.cupId,
      rankType,
      propsId,
      sRecordId: [run.activityId, board.cupId, rankType, filter.day].join('-'),
    });
  };
  for (let day = entered.settledDays; day < ended; day++) await settle(RANK_TYPE_DAY, { day });
  if (!isClosed) return { ...entered, settledDays: ended };
  await settle(RANK_TYPE_GROUP, { group: await findOrJoinGroup(context, board) });
  delete competitor.passPoints[run.activityId];
  return null;
}

export async function settleEndedEventRankings(context: CompetitorContext): Promise<void> {
  const open: Entered[] = [];
  for (const entered of context.competitor.entered) {
    const rest = await settleRun(context, entered);
    if (rest) open.push(rest);
  }
  context.competitor.entered = open;
}

/**
 * Settles a run that the game no longer shows, for players who haven't come back since, and then
 * removes its scores.
 */
export async function settleAllAndClearRun(runAsServer: RunAsServer, run: Run): Promise<void> {
  const runId = String(run.activityId);
  const prefix = `${runId}-`;
  /**
   * Calls `work` with all scores of the run, a few at a time, so that other requests can be handled
   * in between.
   */
  const forAll = async (
    atOnce: number,
    work: (context: Context, ids: readonly string[]) => Promise<void> | void,
  ) => {
    let ids: readonly string[] = [];
    do {
      ids = await runAsServer(async (context) => {
        const next = await entries.listIds(context.transaction, prefix, atOnce, ids.at(-1));
        await work(context, next);
        return next;
      });
    } while (ids.length === atOnce);
  };
  await forAll(SETTLED_AT_ONCE, (context, ids) => {
    const uids = new Set(ids.map((id) => id.slice(id.indexOf('!') + 1)));
    return updateEachCompetitor(context, [...uids], settleEndedEventRankings);
  });
  // Removes the scores only when all players are settled, because the places of the last ones
  // depend on the scores of the first ones.
  await forAll(REMOVED_AT_ONCE, ({ transaction }, ids) => {
    for (const id of ids) entries.remove(transaction, id);
  });
  await runAsServer(async ({ transaction, seats }) => seats.reset(transaction, runId));
}
