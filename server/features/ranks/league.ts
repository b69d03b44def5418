import {
  GRADES,
  gradeChangeOf,
  LEAGUE_SIZE,
  SETTLEMENT_TIME,
} from '../../../src/passcard/rank/league-rules';
import { weekPrizePropsIdFor } from '../../../src/passcard/rank/prizes';
import { pbMsg } from '../../../src/protocol/messages';
import type { Context, RunAsServer } from '../../messages/feature';
import { Documents } from '../../store/documents';
import type { Transaction } from '../../store/transaction';
import { tunableValue } from '../props';
import { combineSeeds, seededRandom, simulateDaysPlayed, Trait } from './bots';
import {
  addSettlement,
  type CompetitorContext,
  replacementBotId,
  updateEachCompetitor,
} from './competitor';
import { startOfWeek, WEEK, weekAt } from './periods';
import { SortedRows } from './rows';
import { type Bot, Ranking, sortBots } from './standings';

/*
 * The weekly league: players of the same grade compete in groups for the stars that they earn in a
 * week.
 */

export const LEAGUE = pbMsg.EnActivityType.ACTIVITY_TYPE_NEW_RANK;

interface WeekScore {
  /** Id of a player, or of the bot that replaced a player who deleted the account. */
  readonly who: string;
  readonly score: number;
  /** When the score was reached. */
  readonly since: number;
}

const weekScores = new Documents<WeekScore>('league');

/** How many stars an average bot of each grade earns in a week. Valid from week `from` on. */
interface GradeAverages {
  readonly from: number;
  readonly byGrade: readonly number[];
}

/**
 * How many stars bots earn on average in each grade, and from which week on. This is stored so that
 * changed tables take effect only in the next week: no place may change in a week that has begun or
 * is over.
 */
const gradeAverages = new Documents<readonly GradeAverages[]>('league-measures');
/** The averages that the first release used. That release didn't store them. */
const FIRST_RELEASE_AVERAGES = [600, 800, 1200, 1600, 2300, 3200, 4500, 6300, 8900, 12_400];

const folderOf = (week: number, grade: number, group: number) => `${week}-${grade}-${group}`;
/** Returns the name of the counter for players who join the groups of this grade. */
const seatCounterName = (week: number, grade: number) => `${week}-${grade}`;

/** The latest week whose scores were removed. */
const clearedWeek = new Documents<number>('league-cleared');

/** Whether the league is running, and the player has reached the level at which its tab opens. */
export function canJoinLeague(context: CompetitorContext): boolean {
  if (!context.calendar.shownRun(LEAGUE, context.now)) return false;
  return context.competitor.face.level >= tunableValue(context.tables, 'eventLevel');
}

/**
 * Stores the player's score of this week. A player without a group gets one: real players fill one
 * group after the other, and each of them replaces a bot.
 */
export async function joinAndStoreWeekScore(context: CompetitorContext): Promise<void> {
  const { competitor, transaction } = context;
  const { uid, week, grade } = competitor;
  competitor.group ??= Math.floor(
    (await context.seats.nextNumber(seatCounterName(week, grade))) / LEAGUE_SIZE,
  );
  const id = `${folderOf(week, grade, competitor.group)}!${uid}`;
  weekScores.put(transaction, id, ownScore(context));
}

/**
 * Replaces the player by a bot in the groups of this week and the previous one, because other
 * players can still see both groups.
 */
export async function replaceByBotInLeague(context: CompetitorContext): Promise<void> {
  const { transaction, competitor } = context;
  const { uid, week, grade, group, lastGrade, lastGroup } = competitor;
  const who = replacementBotId(context);
  const leave = async (folder: string) => {
    const score = await weekScores.getIfIntact(transaction, `${folder}!${uid}`);
    if (score) weekScores.put(transaction, `${folder}!${who}`, { ...score, who });
    weekScores.remove(transaction, `${folder}!${uid}`);
  };
  if (group !== null) await leave(folderOf(week, grade, group));
  if (lastGroup !== null) await leave(folderOf(week - 1, lastGrade, lastGroup));
}

const ownScore = ({ competitor }: CompetitorContext): WeekScore => ({
  who: competitor.uid,
  score: competitor.stars - competitor.lastWeek.stars,
  since: competitor.starsAt,
});

/**
 * Returns the ranking of the player's group. A player who can join the league, but has no group
 * yet, joins one now.
 */
export async function findOrJoinLeagueGroup(context: CompetitorContext): Promise<Ranking> {
  const { competitor } = context;
  if (competitor.group === null && canJoinLeague(context)) await joinAndStoreWeekScore(context);
  return groupRanking(context, competitor.week, competitor.grade, competitor.group);
}

/** Returns an empty ranking if the player was not in a group last week. */
export function lastWeeksGroupRanking(context: CompetitorContext): Promise<Ranking> {
  const { week, lastGrade, lastGroup } = context.competitor;
  return groupRanking(context, week - 1, lastGrade, lastGroup);
}

const scoresIn = (transaction: Transaction, folder: string): Promise<WeekScore[]> =>
  weekScores.list(transaction, `${folder}!`, Number.POSITIVE_INFINITY);

async function groupRanking(
  context: CompetitorContext,
  week: number,
  grade: number,
  group: number | null,
): Promise<Ranking> {
  if (group === null) return Ranking.empty;
  const { transaction, tables, now, competitor } = context;
  const scores = await scoresIn(transaction, folderOf(week, grade, group));
  const listed = scores.find(({ who }) => who === competitor.uid);
  const own = listed ?? ownScore(context);
  // The list lacks the player's score if the stored one is damaged.
  if (!listed) scores.push(own);
  const rowOf = ({ who, score, since }: WeekScore) => [score, since, Number(who)] as const;
  const players = new SortedRows();
  for (const one of scores) players.add(rowOf(one));

  const noted = (await gradeAverages.getIfIntact(transaction, 'all'))?.findLast(
    ({ from }) => from <= week,
  );
  const average = (noted?.byGrade ?? averagesIn(tables))[grade - 1] ?? 0;
  const seconds = Math.min(now - startOfWeek(week), WEEK) - SETTLEMENT_TIME;
  const bots: Bot[] = [];
  for (let seat = scores.length; seat < LEAGUE_SIZE; seat++) {
    const seed = combineSeeds(week, grade, group, seat);
    // Each place in the group has its own range of speeds, so that no group has only slow bots or
    // only fast ones.
    const band = ((seat * 5) % LEAGUE_SIZE) + seededRandom(seed, Trait.Pace);
    const pace = 0.2 + (1.6 * band) / LEAGUE_SIZE;
    bots.push({
      seed,
      score: Math.floor((average / 7) * pace * simulateDaysPlayed(seed, seconds)),
    });
  }
  return new Ranking(players, sortBots(bots), rowOf(own), { grade, botLevel: () => 7 + 3 * grade });
}

/**
 * Settles the player's week: changes the league grade and notes the prize. A week without a single
 * star counts as not played, so the grade doesn't fall.
 */
export async function settleWeek(context: CompetitorContext): Promise<void> {
  const { competitor, tables } = context;
  const { week, grade, group } = competitor;
  const place = (await groupRanking(context, week, grade, group)).ownPlace;
  if (!place?.score) return;
  competitor.grade += gradeChangeOf(grade, place.rank);
  const propsId = weekPrizePropsIdFor(tables.rankRewards, grade, place.rank);
  if (!propsId) return;
  addSettlement(competitor, {
    ...place,
    activityType: LEAGUE,
    rankType: pbMsg.EnRankType.RANK_TYPE_WEEK,
    propsId,
    activityParam: String(grade),
    sRecordId: `week-${week}`,
  });
}

const averagesIn = ({ rankActivityGrades }: pbMsg.ClientConfig): number[] =>
  rankActivityGrades.map(({ robotExpect }) => robotExpect);

/** Stores the averages from the tables if they have changed since the last start. */
export async function storeAveragesIfTablesChanged({
  transaction,
  tables,
  now,
}: Context): Promise<void> {
  const week = weekAt(now);
  const byGrade = averagesIn(tables);
  let noted = await gradeAverages.getIfIntact(transaction, 'all');
  if (!noted) {
    const isOlder = (await clearedWeek.getIfIntact(transaction, 'all')) !== null;
    noted = [{ from: 0, byGrade: isOlder ? FIRST_RELEASE_AVERAGES : byGrade }];
  } else if (noted.at(-1)?.byGrade.join() === byGrade.join()) return;
  // Older averages are dropped, except those for this week and the previous one, which can still be
  // seen and settled.
  const known = noted.filter(({ from }) => from <= week).slice(-2);
  gradeAverages.put(transaction, 'all', [...known, { from: week + 1, byGrade }]);
}

/**
 * Settles the weeks whose lists nobody can see any more, for players who haven't returned since.
 * Then removes the scores of these weeks.
 */
export async function settleAndClearWeeks(runAsServer: RunAsServer): Promise<void> {
  const [first, last] = await runAsServer(async ({ transaction, now }) => {
    const latest = weekAt(now) - 2;
    const cleared = await clearedWeek.getIfIntact(transaction, 'all');
    // If `cleared` is a later week, it was stored while the clock was wrong, so it doesn't count.
    const isKnown = cleared !== null && cleared <= latest;
    return [isKnown ? cleared + 1 : latest, latest];
  });
  for (let week = first; week <= last; week++) {
    for (let grade = 1; grade <= GRADES; grade++) {
      const seats = await runAsServer((context) =>
        context.seats.givenCount(context.transaction, seatCounterName(week, grade)),
      );
      for (let group = 0; group * LEAGUE_SIZE < seats; group++) {
        await runAsServer((context) => settleAndClearGroup(context, week, grade, group));
      }
    }
    await runAsServer(async ({ transaction, seats }) => {
      for (let grade = 1; grade <= GRADES; grade++)
        seats.reset(transaction, seatCounterName(week, grade));
      clearedWeek.put(transaction, 'all', week);
    });
  }
}

async function settleAndClearGroup(context: Context, week: number, grade: number, group: number) {
  const { transaction } = context;
  const folder = folderOf(week, grade, group);
  const members = (await scoresIn(transaction, folder)).map(({ who }) => who);
  await updateEachCompetitor(context, members, async (absent) => {
    if (absent.competitor.week !== week) return;
    await settleWeek(absent);
    absent.competitor.group = null;
  });
  for (const who of members) weekScores.remove(transaction, `${folder}!${who}`);
}
