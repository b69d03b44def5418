import { CALENDAR_START } from '../../../content/calendar';
import { DAY } from '../../../src/core/calendar-time';
import { pbMsg } from '../../../src/protocol/messages';
import type { Context } from '../../messages/feature';
import { Documents } from '../../store/documents';
import type { Transaction } from '../../store/transaction';
import type { View } from '../../store/views';
import { combineSeeds, pick, seededRandom, simulateDaysPlayed, Trait } from './bots';
import {
  addSettlement,
  type Competitor,
  type CompetitorContext,
  type Region,
  replacementBotId,
} from './competitor';
import { LEAGUE } from './league';
import { startOfMinute, startOfWeek, weekAt } from './periods';
import type { Row } from './rows';
import { type Bot, RankedLists, Ranking, type RowsOf } from './standings';

/*
 * The peak list ranks players by all stars that they have ever earned. A regional list is the part
 * of it with the players of one province or city.
 */

const { RANK_TITLE_PEAK, RANK_TITLE_REGION_PROVINCE, RANK_TITLE_REGION_CITY } = pbMsg.EnRankTitle;

type Entry = Pick<Competitor, 'uid' | 'stars' | 'starsAt' | 'region' | 'week' | 'lastWeek'>;

const entries = new Documents<Entry>('peak');
const FOLDER = 'all';

export function storePeakEntry({ transaction, competitor }: CompetitorContext): void {
  const { uid, stars, starsAt, region, week, lastWeek } = competitor;
  entries.put(transaction, `${FOLDER}!${uid}`, { uid, stars, starsAt, region, week, lastWeek });
}

const LEFT_PREFIX = `${FOLDER}!left-`;

/**
 * Removes the player from the current lists. In the lists that decide this week's titles, a bot
 * keeps the player's place.
 */
export async function replaceByBotInPeakLists(context: CompetitorContext): Promise<void> {
  const { transaction, competitor, now } = context;
  const id = `${FOLDER}!${competitor.uid}`;
  const entry = await entries.getIfIntact(transaction, id);
  entries.remove(transaction, id);
  if (!entry) return;
  const uid = replacementBotId(context);
  const week = weekAt(now);
  const lastWeek = stateBeforeWeek(week, entry);
  entries.put(transaction, `${LEFT_PREFIX}${week}-${uid}`, {
    ...entry,
    uid,
    stars: 0,
    week,
    lastWeek,
  });
}

/**
 * Removes the bots that replaced players in an earlier week, because no list contains them any
 * more.
 */
export async function removeOldReplacementBots({ transaction, now }: Context): Promise<void> {
  for (const id of await entries.listIds(transaction, LEFT_PREFIX, Number.POSITIVE_INFINITY)) {
    if (!id.startsWith(`${LEFT_PREFIX}${weekAt(now)}-`)) entries.remove(transaction, id);
  }
}

/**
 * A part of the peak list: all players, a province or a city. The best players of each part get a
 * title.
 */
export type Scope =
  typeof RANK_TITLE_PEAK | typeof RANK_TITLE_REGION_PROVINCE | typeof RANK_TITLE_REGION_CITY;

/**
 * Returns the id of the region's city or province, depending on `scope`, or 0 if the region has
 * none. The peak list isn't divided into regions, so its id is always 1.
 */
const regionIdIn = (scope: Scope, { provinceId, cityId }: Region): number =>
  scope === RANK_TITLE_PEAK ? 1 : scope === RANK_TITLE_REGION_CITY ? cityId : provinceId;

const scopes = [RANK_TITLE_PEAK, RANK_TITLE_REGION_PROVINCE, RANK_TITLE_REGION_CITY] as const;

type State = Pick<Competitor, 'stars' | 'starsAt' | 'region'>;

/**
 * Returns a player's state at the start of this week. An entry that was last written in an earlier
 * week has not changed since.
 */
const stateBeforeWeek = (week: number, entry: Entry): State =>
  entry.week === week ? entry.lastWeek : entry;

const nameOf = (scope: Scope, region: Region): string => `${scope} ${regionIdIn(scope, region)}`;

const rowOf = ({ uid }: Entry, { stars, starsAt }: State): Row => [stars, starsAt, Number(uid)];

/** Returns a function that creates an entry's rows from the state that `stateOf` returns. */
const rowsBy =
  (stateOf: (entry: Entry) => State): RowsOf<Entry> =>
  (entry) => {
    const state = stateOf(entry);
    return scopes
      .filter((scope) => regionIdIn(scope, state.region) > 0)
      .map((scope) => [nameOf(scope, state.region), rowOf(entry, state)]);
  };

/**
 * The lists as they are now, and as they were when a week began. Both are the same at that moment
 * and share their memory, so nothing has to be sorted when all players return on Monday.
 */
class PeakLists implements View<Entry> {
  readonly now = new RankedLists(rowsBy((entry) => entry));
  private readonly weeks = new Map<number, RankedLists<Entry>>();

  constructor(private firstWeek: number) {
    this.keepCopyForWeek(firstWeek);
  }

  get bytes(): number {
    return [...this.weeks.values()].reduce((sum, { bytes }) => sum + bytes, this.now.bytes);
  }

  applyChange(before: Entry | null, after: Entry | null): void {
    if (after) this.keepCopyForWeek(after.week);
    for (const lists of [this.now, ...this.weeks.values()]) lists.applyChange(before, after);
  }

  /**
   * Returns the lists as they were when this week began, or null if they are no longer kept. The
   * view must then be created again.
   */
  atStartOfWeek(week: number): RankedLists<Entry> | null {
    this.keepCopyForWeek(week);
    // Keeps the lists of the previous week for requests that arrived before this week began.
    this.firstWeek = Math.max(this.firstWeek, week - 1);
    for (const other of this.weeks.keys()) if (other < this.firstWeek) this.weeks.delete(other);
    return this.weeks.get(week) ?? null;
  }

  /**
   * Keeps a copy of the lists as they are at the start of this week. Must be called before anything
   * changes in the week. The copy of a later week may already exist, because the clock may have
   * been ahead.
   */
  private keepCopyForWeek(week: number): void {
    if (week < this.firstWeek || this.weeks.has(week)) return;
    this.weeks.set(week, this.now.copy(rowsBy((entry) => stateBeforeWeek(week, entry))));
  }
}

const openLists = (transaction: Transaction, week: number): Promise<PeakLists> =>
  entries.view(
    transaction,
    FOLDER,
    () => new PeakLists(week),
    (lists) => lists.atStartOfWeek(week) !== null,
  );

/** Reads the peak lists into memory, because on Monday all players request their places. */
export async function preloadPeakLists({ transaction, now }: Context): Promise<void> {
  await openLists(transaction, weekAt(now));
}

/**
 * Returns the list to which the player belongs, as it is now or (`isPast`) as it was when this week
 * began.
 */
export async function peakOrRegionalRanking(
  context: CompetitorContext,
  scope: Scope,
  isPast: boolean,
): Promise<Ranking> {
  const { competitor, transaction, tables, now } = context;
  const { week, uid } = competitor;
  const stateOf = (entry: Entry) => (isPast ? stateBeforeWeek(week, entry) : entry);
  const home = stateOf(competitor).region;
  if (regionIdIn(scope, home) === 0) return Ranking.empty;
  const name = nameOf(scope, home);
  const all = await openLists(transaction, week);
  const lists = (isPast && all.atStartOfWeek(week)) || all.now;
  const time = isPast ? startOfWeek(week) : startOfMinute(now);
  const bots = lists.botsIn(name, time, () =>
    lists
      .botsIn('', time, () => botsAt(time, tables))
      .filter(({ region }) => nameOf(scope, region) === name),
  );
  const entry = await entries.getIfIntact(transaction, `${FOLDER}!${uid}`);
  const own = entry && rowOf(entry, stateOf(entry));
  return new Ranking(lists.copyPlayers(name), bots, own, {
    botLevel: (stars) => estimateLevel(stars, tables),
  });
}

interface PeakBot extends Bot {
  readonly region: Region;
}

/**
 * The bots of the peak list. Since a year before the calendar's start, one bot has joined the list
 * every half day. Most bots stop playing soon, but a few continue for a long time.
 */
const bots = { since: CALENDAR_START - 365 * DAY, every: DAY / 2, mostDays: 150, starsPerDay: 450 };

function botsAt(time: number, { rankRegions }: CompetitorContext['tables']): PeakBot[] {
  const regions = rankRegions.map(({ provinceNumber, cityNumber }) => ({
    provinceId: provinceNumber,
    cityId: cityNumber,
  }));
  const all: PeakBot[] = [];
  for (let number = 0; bots.since + number * bots.every < time; number++) {
    const seed = combineSeeds(LEAGUE, number);
    const joined = bots.since + Math.floor((number * bots.every) / DAY) * DAY;
    const career = (0.5 + bots.mostDays * seededRandom(seed, Trait.Career) ** 9) * DAY;
    const pace = bots.starsPerDay * (0.4 + 1.2 * seededRandom(seed, Trait.Pace));
    const score = Math.floor(pace * simulateDaysPlayed(seed, Math.min(time - joined, career)));
    if (score > 0)
      all.push({ seed, score, region: pick(regions, seededRandom(seed, Trait.Region)) });
  }
  return all;
}

/**
 * Estimates the level of a player who has earned this many stars. Each star that is spent on rooms
 * gives one point of experience, until all rooms are finished. A fifth of the stars is assumed to
 * be unspent.
 */
function estimateLevel(stars: number, { levels, scenes }: CompetitorContext['tables']): number {
  const most = scenes.reduce((sum, { xpreward }) => sum + xpreward, 0);
  let experience = 0.8 * Math.min(stars, most);
  const next = levels.findIndex(({ needxp }) => {
    experience -= needxp;
    return experience < 0;
  });
  return next < 0 ? levels.length : next + 1;
}

/** The last rank that still gets the title, for each kind of list. */
const titleRanks = [
  [RANK_TITLE_PEAK, 100],
  [RANK_TITLE_REGION_PROVINCE, 30],
  [RANK_TITLE_REGION_CITY, 10],
] as const;

/**
 * Gives the player the titles that they have won in the week that has just ended. A title lasts for
 * a week. A player who wins `wornTitle` again wears the new one.
 */
export async function settleTitles(context: CompetitorContext, wornTitle?: number): Promise<void> {
  const { competitor } = context;
  const { region } = competitor.lastWeek;
  for (const [title, lastRank] of titleRanks) {
    const place = (await peakOrRegionalRanking(context, title, true)).ownPlace;
    if (!place || place.rank > lastRank) continue;
    const rankTitleId = competitor.week * 10 + title;
    competitor.titles.push({ ...region, title, rankId: place.rank, rankTitleId });
    if (title === wornTitle) competitor.wornTitleId = rankTitleId;
    const isPeak = title === RANK_TITLE_PEAK;
    addSettlement(competitor, {
      ...place,
      activityType: LEAGUE,
      rankType: isPeak ? pbMsg.EnRankType.RANK_TYPE_TOTAL : pbMsg.EnRankType.RANK_TYPE_REGION,
      propsId: '',
      sRecordId: '',
      activityParam: isPeak ? String(title) : `${title}_${regionIdIn(title, region)}`,
    });
  }
}
