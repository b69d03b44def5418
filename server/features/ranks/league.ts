import {
  GRADES,
  gradeChangeOf,
  LEAGUE_SIZE,
  SETTLEMENT_TIME,
} from '../../../src/passcard/rank/league-rules';
import { weekPrizeFor } from '../../../src/passcard/rank/prizes';
import { pbMsg } from '../../../src/protocol/messages';
import type { Context, RunAsServer } from '../../messages/feature';
import { Documents } from '../../store/documents';
import type { Transaction } from '../../store/transaction';
import { tunableValue } from '../props';
import { combineSeeds, daysPlayed, seededRandom, Trait } from './bots';
import { addSettlement, type Contest, settleForAbsent, successorBotId } from './competitor';
import { startOfWeek, WEEK, weekAt } from './periods';
import { SortedRows } from './rows';
import { type Bot, Ranking, sortBots } from './standings';

/* The weekly league: groups of one grade compete for the stars of the week. */

export const LEAGUE = pbMsg.EnActivityType.ACTIVITY_TYPE_NEW_RANK;

interface WeekScore {
  /** The id of a player, or of the bot that one has left there. */
  readonly who: string;
  readonly score: number;
  /** When it was reached. */
  readonly since: number;
}

const weekScores = new Documents<WeekScore>('league');

/** What the average bot of each grade earns in a week, from that week on. */
interface GradeAverages {
  readonly from: number;
  readonly byGrade: readonly number[];
}

/** New tables hold from the next week on: in a week that has begun or is over, nobody's place may shift. */
const gradeAverages = new Documents<readonly GradeAverages[]>('league-measures');
/** Those of the first release, which didn't note them. */
const FIRST_RELEASE_AVERAGES = [600, 800, 1200, 1600, 2300, 3200, 4500, 6300, 8900, 12_400];

const folderOf = (week: number, grade: number, group: number) => `${week}-${grade}-${group}`;
/** Counts who has come into a grade's groups. */
const seatCounterName = (week: number, grade: number) => `${week}-${grade}`;

/** The last week whose scores are gone. */
const clearedWeek = new Documents<number>('league-cleared');

/** From the level at which the tab opens, while the league runs. */
export function canJoinLeague(contest: Contest): boolean {
  if (!contest.calendar.shownRun(LEAGUE, contest.now)) return false;
  return contest.competitor.face.level >= tunableValue(contest.tables, 'eventLevel');
}

/** Real players fill one group after the other, each in the place of a bot. */
export async function publishWeekScore(contest: Contest): Promise<void> {
  const { competitor, transaction } = contest;
  const { uid, week, grade } = competitor;
  competitor.group ??= Math.floor(
    (await contest.seats.nextNumber(seatCounterName(week, grade))) / LEAGUE_SIZE,
  );
  const id = `${folderOf(week, grade, competitor.group)}!${uid}`;
  weekScores.put(transaction, id, ownScore(contest));
}

/** In both groups that others can still see. */
export async function replaceByBotInLeague(contest: Contest): Promise<void> {
  const { transaction, competitor } = contest;
  const { uid, week, grade, group, lastGrade, lastGroup } = competitor;
  const who = successorBotId(contest);
  const leave = async (folder: string) => {
    const score = await weekScores.getIfIntact(transaction, `${folder}!${uid}`);
    if (score) weekScores.put(transaction, `${folder}!${who}`, { ...score, who });
    weekScores.remove(transaction, `${folder}!${uid}`);
  };
  if (group !== null) await leave(folderOf(week, grade, group));
  if (lastGroup !== null) await leave(folderOf(week - 1, lastGrade, lastGroup));
}

const ownScore = ({ competitor }: Contest): WeekScore => ({
  who: competitor.uid,
  score: competitor.stars - competitor.lastWeek.stars,
  since: competitor.starsAt,
});

/** Whoever looks at the group is in it. */
export async function thisWeeksRanking(contest: Contest): Promise<Ranking> {
  const { competitor } = contest;
  if (competitor.group === null && canJoinLeague(contest)) await publishWeekScore(contest);
  return groupRanking(contest, competitor.week, competitor.grade, competitor.group);
}

export function lastWeeksRanking(contest: Contest): Promise<Ranking> {
  const { week, lastGrade, lastGroup } = contest.competitor;
  return groupRanking(contest, week - 1, lastGrade, lastGroup);
}

const scoresIn = (transaction: Transaction, folder: string): Promise<WeekScore[]> =>
  weekScores.list(transaction, `${folder}!`, Number.POSITIVE_INFINITY);

async function groupRanking(
  contest: Contest,
  week: number,
  grade: number,
  group: number | null,
): Promise<Ranking> {
  if (group === null) return Ranking.empty;
  const { transaction, tables, now, competitor } = contest;
  const scores = await scoresIn(transaction, folderOf(week, grade, group));
  const listed = scores.find(({ who }) => who === competitor.uid);
  const own = listed ?? ownScore(contest);
  // A damaged one was left out.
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
    // Each seat has a band of its own, so that no group is all idlers or all champions.
    const band = ((seat * 5) % LEAGUE_SIZE) + seededRandom(seed, Trait.Pace);
    const pace = 0.2 + (1.6 * band) / LEAGUE_SIZE;
    bots.push({ seed, score: Math.floor((average / 7) * pace * daysPlayed(seed, seconds)) });
  }
  return new Ranking(players, sortBots(bots), rowOf(own), { grade, botLevel: () => 7 + 3 * grade });
}

/** Ends the competitor's week. One without a single star counts as not played: nobody falls for it. */
export async function settleWeek(contest: Contest): Promise<void> {
  const { competitor, tables } = contest;
  const { week, grade, group } = competitor;
  const place = (await groupRanking(contest, week, grade, group)).ownPlace;
  if (!place?.score) return;
  competitor.grade += gradeChangeOf(grade, place.rank);
  const propsId = weekPrizeFor(tables.rankRewards, grade, place.rank);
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

/** For tables that may be new since the last start. */
export async function storeNewAverages({ transaction, tables, now }: Context): Promise<void> {
  const week = weekAt(now);
  const byGrade = averagesIn(tables);
  let noted = await gradeAverages.getIfIntact(transaction, 'all');
  if (!noted) {
    const isOlder = (await clearedWeek.getIfIntact(transaction, 'all')) !== null;
    noted = [{ from: 0, byGrade: isOlder ? FIRST_RELEASE_AVERAGES : byGrade }];
  } else if (noted.at(-1)?.byGrade.join() === byGrade.join()) return;
  // Of those before, this week and the last one can still be seen and settled.
  const known = noted.filter(({ from }) => from <= week).slice(-2);
  gradeAverages.put(transaction, 'all', [...known, { from: week + 1, byGrade }]);
}

/** Settles the weeks whose lists nobody can see any more for those who stay away, and removes their scores. */
export async function settleAndClearWeeks(runAsServer: RunAsServer): Promise<void> {
  const [first, last] = await runAsServer(async ({ transaction, now }) => {
    const latest = weekAt(now) - 2;
    const cleared = await clearedWeek.getIfIntact(transaction, 'all');
    // A later one was noted while the clock was wrong.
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
  await settleForAbsent(context, members, async (contest) => {
    if (contest.competitor.week !== week) return;
    await settleWeek(contest);
    contest.competitor.group = null;
  });
  for (const who of members) weekScores.remove(transaction, `${folder}!${who}`);
}
