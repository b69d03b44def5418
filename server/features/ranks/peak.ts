import { CALENDAR_START } from '../../../content/calendar';
import { DAY } from '../../../src/core/calendar-time';
import { pbMsg } from '../../../src/protocol/messages';
import { Documents } from '../../store/documents';
import { chance, daysPlayed, pick, seedOf, Trait } from './bots';
import { addSettlement, type Competitor, type Contest, type Region } from './competitor';
import { LEAGUE } from './league';
import { startOfWeek } from './periods';
import { placeOf, type Ranking, type Standing } from './standings';

/* The peak list ranks all stars ever earned; a regional list is the part of it that lives there. */

const { RANK_TITLE_PEAK, RANK_TITLE_REGION_PROVINCE, RANK_TITLE_REGION_CITY } = pbMsg.EnRankTitle;

type Entry = Pick<Competitor, 'uid' | 'stars' | 'starsAt' | 'region' | 'week' | 'lastWeek'>;

const entries = new Documents<Entry>('peak');
const FOLDER = 'all';

export function publishStars({ transaction, competitor }: Contest): void {
  const { uid, stars, starsAt, region, week, lastWeek } = competitor;
  entries.put(transaction, `${FOLDER}!${uid}`, { uid, stars, starsAt, region, week, lastWeek });
}

export const leavePeak = ({ transaction, competitor }: Contest): void =>
  entries.remove(transaction, `${FOLDER}!${competitor.uid}`);

/** Bots have joined at this rate since a year before the calendar. Most leave soon; a few stay long. */
const bots = { since: CALENDAR_START - 365 * DAY, every: DAY / 2, mostDays: 150, starsPerDay: 450 };

/** Which part of the peak list: each has a title for its best. */
export type Scope =
  typeof RANK_TITLE_PEAK | typeof RANK_TITLE_REGION_PROVINCE | typeof RANK_TITLE_REGION_CITY;

/** The number of the region in that scope; 0 for one who belongs to none. */
const regionIdIn = (scope: Scope, { provinceId, cityId }: Region): number =>
  scope === RANK_TITLE_PEAK ? 1 : scope === RANK_TITLE_REGION_CITY ? cityId : provinceId;

/** The list around the competitor: as it is now, or as it was when this week began. */
export async function peakList(contest: Contest, scope: Scope, isPast: boolean): Promise<Ranking> {
  const { competitor, transaction, tables } = contest;
  const { week } = competitor;
  // An entry that was last written in an earlier week has not changed since.
  const stateOf = (entry: Entry) => (isPast && entry.week === week ? entry.lastWeek : entry);
  const home = regionIdIn(scope, stateOf(competitor).region);
  const standings: Standing[] = [];
  const enter = (standing: Standing, region: Region) => {
    const isAtHome = home > 0 && regionIdIn(scope, region) === home;
    if (isAtHome && standing.score > 0) standings.push(standing);
  };

  for (const entry of await entries.inFolder(transaction, FOLDER)) {
    const { stars, starsAt, region } = stateOf(entry);
    enter({ who: entry.uid, score: stars, since: starsAt }, region);
  }
  const regions = tables.rankRegions.map(({ provinceNumber, cityNumber }) => ({
    provinceId: provinceNumber,
    cityId: cityNumber,
  }));
  const time = isPast ? startOfWeek(week) : contest.now;
  for (let number = 0; bots.since + number * bots.every < time; number++) {
    const seed = seedOf(LEAGUE, number);
    const joined = bots.since + Math.floor((number * bots.every) / DAY) * DAY;
    const career = (0.5 + bots.mostDays * chance(seed, Trait.Career) ** 9) * DAY;
    const pace = bots.starsPerDay * (0.4 + 1.2 * chance(seed, Trait.Pace));
    const stars = Math.floor(pace * daysPlayed(seed, Math.min(time - joined, career)));
    enter({ who: seed, score: stars }, pick(regions, chance(seed, Trait.Region)));
  }
  return { standings, botLevel: (stars) => levelWith(stars, tables) };
}

/**
 * Where a player stands who has earned so many stars. Each that is built with gives one experience, and
 * once all rooms are built there is no higher level. A fifth is not spent yet.
 */
function levelWith(stars: number, { levels, scenes }: Contest['tables']): number {
  const most = scenes.reduce((sum, { xpreward }) => sum + xpreward, 0);
  let experience = 0.8 * Math.min(stars, most);
  const next = levels.findIndex(({ needxp }) => {
    experience -= needxp;
    return experience < 0;
  });
  return next < 0 ? levels.length : next + 1;
}

/** Up to which rank a list gives its title. */
const titled = [
  [RANK_TITLE_PEAK, 100],
  [RANK_TITLE_REGION_PROVINCE, 30],
  [RANK_TITLE_REGION_CITY, 10],
] as const;

/** For the week that has just ended. Titles last a week; who wore one goes on with its successor. */
export async function awardTitles(contest: Contest, worn: number | undefined): Promise<void> {
  const { competitor } = contest;
  const { region } = competitor.lastWeek;
  for (const [title, lastRank] of titled) {
    const place = placeOf((await peakList(contest, title, true)).standings, competitor.uid);
    if (!place || place.rank > lastRank) continue;
    const rankTitleId = competitor.week * 10 + title;
    competitor.titles.push({ ...region, title, rankId: place.rank, rankTitleId });
    if (title === worn) competitor.wornTitleId = rankTitleId;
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
