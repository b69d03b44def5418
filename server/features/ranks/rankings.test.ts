/*
 * Plays random scoring and region changes against a server with an in-memory database, and keeps
 * the same values in plain member objects as the expectation. One test reads the rankings page by
 * page and compares them with a list sorted from those objects: before and after a restart, across
 * the start of a week, and some hours later. The other counts database listings to show that a new
 * week reuses the peak lists in memory. Both set `now` by hand, and work on a player passes
 * through `settleAndUpdateCompetitor`, so ended weeks are settled on a player's next request.
 */
import { expect, test, vi } from 'vitest';
import { CALENDAR_START } from '../../../content/calendar';
import { DAY } from '../../../src/core/calendar-time';
import { RandomGenerator } from '../../../src/core/random-generator';
import { pbMsg } from '../../../src/protocol/messages';
import { MemoryDatabase } from '../../../tools/bot/memory-database';
import { Calendar } from '../../calendar';
import { createDispatcher } from '../../start-server';
import { Store } from '../../store/store';
import type { CompetitorContext, Region } from './competitor';
import { findOrJoinGroup } from './event-ranks';
import { rankingPage } from './pages';
import { preloadPeakLists, storePeakEntry } from './peak';
import { settleAndUpdateCompetitor, updateCompetitorFromSave } from './settled-rankings';

const { EnActivityType, EnRankTitle, EnRankType } = pbMsg;
/** An hour before a week ends, during a run of the butterfly event. */
const EVENING = CALENDAR_START + (28 * 30 + 7) * DAY - 6 * 3600;
/**
 * The calendar starts at 05:00 and weeks begin at midnight. So `EVENING` is 23:00 on day 847 of
 * the calendar, and one hour later exactly 121 weeks have passed.
 */
const MONDAY = EVENING + 3600;
const calendar = Calendar.regular;
const runOf = (type: number) => calendar.shownRun(type, EVENING)!;
const EVENT = runOf(EnActivityType.ACTIVITY_TYPE_BUTTERFLY);
const LEAGUE = runOf(EnActivityType.ACTIVITY_TYPE_NEW_RANK);
const today = (time: number) => Math.floor((time - EVENT.startTime) / DAY);
/**
 * Two cities share a province, so the province and city lists differ: 330100 and 330200 both give
 * 330000, while 440100 gives 440000.
 */
const regions = [330100, 330200, 440100].map((cityId) => ({
  provinceId: cityId - (cityId % 10_000),
  cityId,
}));

interface Score {
  value: number;
  since: number;
}
/** A player with all values that the lists are expected to show. */
interface Member {
  readonly uid: string;
  stars: Score;
  region: Region;
  points: Score;
  /**
   * The keys are the day numbers from `today`. A day without a request that saves points has no
   * entry.
   */
  days: Record<number, Score>;
  group: number;
}

/**
 * Creates a new object each time, because `gain` changes scores in place and members must not
 * share one.
 */
const none = (): Score => ({ value: 0, since: 0 });

const chance = new RandomGenerator(7);
const upTo = (most: number) => Math.floor(chance.random() * most);

/** More players than the server reads at a time. */
const PLAYERS = 600;

test('all lists are sorted at any time, and each player has the right place', async () => {
  // Lives outside the server, so that a second server created by `start` finds what the first one
  // has stored.
  const values = new Map<string, Uint8Array>();
  const members: Member[] = [];
  let now = EVENING;
  const start = () =>
    createDispatcher(new Store(new MemoryDatabase(values)), {
      calendar,
      // `now` counts seconds, but the clock must return milliseconds.
      clock: () => now * 1000,
      guestsPerHour: PLAYERS,
    });
  let server = start();
  const as = <T>(uid: string, work: (own: CompetitorContext) => T | Promise<T>) =>
    server.runAsServer(async (context) =>
      settleAndUpdateCompetitor(context, (await context.findPlayer(uid))!, work),
    );

  const gain = async (member: Member) => {
    const { uid, stars, points } = member;
    // Small steps, so that many players have equal scores.
    now += upTo(2);
    // If `more` is 0, `Object.assign` gets 0 and changes nothing. So `since` stays at the time
    // when the score was reached, just as the server keeps `starsAt` unless the stars rise.
    const count = (score: Score, more: number) =>
      Object.assign(score, more && { value: score.value + more, since: now });
    const [newStars, newPoints] = [upTo(3), upTo(3)];
    count(stars, newStars);
    count(points, newPoints);
    member.days[today(now)] = count(member.days[today(now)] ?? none(), newPoints);
    // A save carries the total points, not the gain, so the server itself has to work out what was
    // earned today.
    const passCardDatas = [{ activityId: String(EVENT.activityId), exp: points.value }];
    const record = pbMsg.UserData.fromObject({
      playerData: { level: 12, totalBornStar: stars.value },
      passCardData: { passCardDatas },
    });
    await as(uid, (own) => updateCompetitorFromSave(own, record));
  };
  // The peak lists read their own documents, and a save writes them only when the stars rise. A
  // changed region must therefore be stored explicitly.
  const move = async (member: Member) => {
    member.region = regions[upTo(regions.length)]!;
    await as(member.uid, (own) => {
      own.competitor.region = member.region;
      storePeakEntry(own);
    });
  };

  /** Reads all rows of a ranking, page by page. */
  const read = (uid: string, request: Partial<pbMsg.NcGetActivityRank>) =>
    as(uid, async (own) => {
      const rows: pbMsg.Rank[] = [];
      for (;;) {
        // The rows read so far give the next starting position. Random page sizes from 1 to 119
        // put the page borders at different ranks, where a row could be lost or repeated.
        const paging = { pageRankId: rows.length, pageCount: 1 + upTo(119) };
        const page = await rankingPage(
          own,
          pbMsg.NcGetActivityRank.create({ ...request, ...paging }),
        );
        rows.push(...page.rankList);
        if (page.rankList.length === 0) return { rows, selfRank: page.selfRank };
      }
    });

  const expectList = async (
    { uid }: Member,
    request: Partial<pbMsg.NcGetActivityRank>,
    among: readonly Member[],
    scoreOf: (member: Member) => Score | undefined,
  ) => {
    const { rows, selfRank } = await read(uid, request);
    // Bots are recognised by their short ids. Their scores come from the answer itself, so the
    // comparison checks their order but not how their scores are calculated.
    const bots = rows.filter(({ userId }) => userId.length < 12);
    const expected = [
      ...among.flatMap((member) => {
        const { value, since } = scoreOf(member) ?? none();
        // Players without a score must not appear in the list at all.
        return value > 0 ? [{ userId: member.uid, value, isBot: 0, since }] : [];
      }),
      ...bots.map(({ userId, value }) => ({ userId, value, isBot: 1, since: 0 })),
    ].sort(
      (a, b) =>
        b.value - a.value ||
        a.isBot - b.isBot ||
        a.since - b.since ||
        Number(a.userId) - Number(b.userId),
    );
    expect(rows.map(({ userId, value }) => `${userId} ${value}`)).toEqual(
      expected.map(({ userId, value }) => `${userId} ${value}`),
    );
    expect(rows.map(({ rankId }) => rankId)).toEqual(rows.map((_, index) => index + 1));
    expect(new Set(bots.map(({ userId }) => userId)).size).toBe(bots.length);
    // A player who isn't listed has index -1, which becomes the expected rank 0.
    expect(selfRank).toBe(expected.findIndex(({ userId }) => userId === uid) + 1);
    return selfRank;
  };

  const { RANK_TYPE_DAY, RANK_TYPE_GROUP, RANK_TYPE_REGION, RANK_TYPE_TOTAL } = EnRankType;
  const event = { activityId: EVENT.activityId };
  const league = { activityId: LEAGUE.activityId };
  /**
   * Checks the peak list and the lists of the reader's province and city. Returns the reader's
   * places.
   */
  const expectPeaks = async (reader: Member, all: readonly Member[], rankDay: number) => {
    // `all` may be a copy from an earlier moment, so the region must come from the same copy as
    // the scores.
    const { provinceId, cityId } = all.find(({ uid }) => uid === reader.uid)!.region;
    const province = all.filter(({ region }) => region.provinceId === provinceId);
    const city = all.filter(({ region }) => region.cityId === cityId);
    const byStars = ({ stars }: Member) => stars;
    const region = { ...league, rankType: RANK_TYPE_REGION, rankDay };
    return [
      await expectList(reader, { ...region, rankType: RANK_TYPE_TOTAL }, all, byStars),
      await expectList(reader, region, province, byStars),
      await expectList(reader, { ...region, activityParam: '1' }, city, byStars),
    ];
  };
  const expectAll = async (reader: Member) => {
    const { group } = reader;
    const ofGroup = members.filter((member) => member.group === group);
    const ofDay = (day: number) => (member: Member) => member.days[day];
    const daily = { ...event, rankType: RANK_TYPE_DAY };
    await expectPeaks(reader, members, 0);
    await expectList(reader, { ...event, rankType: RANK_TYPE_TOTAL }, members, (one) => one.points);
    await expectList(reader, { ...event, rankType: RANK_TYPE_GROUP }, ofGroup, (one) => one.points);
    await expectList(reader, daily, members, ofDay(today(now)));
    await expectList(reader, { ...daily, rankDay: -1 }, members, ofDay(today(now) - 1));
  };
  const anyone = () => members[upTo(members.length)]!;

  for (let index = 0; index < PLAYERS; index++) {
    const uid = await server.runAsServer(async (context) => {
      const player = await context.createPlayer();
      player.replaceToken();
      return player.uid;
    });
    const member = { uid, stars: none(), points: none(), days: {}, region: regions[0]!, group: 0 };
    members.push(member);
    await move(member);
    // The server chooses the group, so the test takes over its answer to know which members are
    // ranked together.
    member.group = await as(uid, (own) => findOrJoinGroup(own, { run: EVENT, cupId: '' }));
    await gain(member);
  }
  await expectAll(anyone());

  // After a restart, the lists are read while players continue to score.
  await server.shutDown();
  server = start();
  // The lists change during this read, so a mismatch with the copy is possible and is ignored.
  // What counts is that loading and scoring overlap; the check after it shows whether a change was
  // lost.
  const reading = expectPeaks(anyone(), structuredClone(members), 0).catch(() => {});
  // About one step in nine is a move. Each gain adds at most one second, so the 900 possible gains
  // up to here stay within the hour before the week ends.
  for (let step = 0; step < 300; step++) await (upTo(9) ? gain : move)(anyone());
  await reading;
  await expectAll(anyone());

  // Must be copied before anyone scores on Monday, because the past lists and the titles are
  // compared with it.
  const lastWeek = structuredClone(members);
  now = MONDAY;
  // With 300 gains for 600 players, many have not returned yet. So the past lists mix entries
  // rewritten this week with entries last written before it.
  for (let step = 0; step < 300; step++) await gain(anyone());
  for (let reader = 0; reader < 3; reader++) {
    const { uid } = anyone();
    const member = lastWeek.find((one) => one.uid === uid)!;
    const places = await expectPeaks(member, lastWeek, -1);
    const titles = await as(uid, ({ competitor }) =>
      competitor.titles.map(({ title, rankId }) => [title, rankId]),
    );
    const { RANK_TITLE_PEAK, RANK_TITLE_REGION_CITY, RANK_TITLE_REGION_PROVINCE } = EnRankTitle;
    // A title needs a place within its limit. Places 120, 25 and 12, for example, would give only
    // the province title with rank 25.
    expect(titles).toEqual(
      [
        [RANK_TITLE_PEAK, places[0]!, 100],
        [RANK_TITLE_REGION_PROVINCE, places[1]!, 30],
        [RANK_TITLE_REGION_CITY, places[2]!, 10],
      ].flatMap(([title, place, last]) => (place! > 0 && place! <= last! ? [[title, place]] : [])),
    );
  }
  await expectAll(anyone());
  // Passes 05:00, the hour at which the calendar starts, so that the daily lists are also checked
  // later on Monday.
  now += 6 * 3600;
  await gain(anyone());
  await expectAll(anyone());
});

test('the lists are not read again on Monday, even if the clock was a year ahead before', async () => {
  const database = new MemoryDatabase(new Map());
  const keys = vi.spyOn(database, 'keys');
  let now = EVENING;
  const server = createDispatcher(new Store(database), { calendar, clock: () => now * 1000 });
  const join = () =>
    server.runAsServer(async (context) => {
      const player = await context.createPlayer();
      player.replaceToken();
      return player.uid;
    });
  /** Saves this many stars for a player. Returns the rank of the player's title. */
  const earn = (uid: string, totalBornStar: number) =>
    server.runAsServer(async (context) =>
      settleAndUpdateCompetitor(context, (await context.findPlayer(uid))!, async (own) => {
        const playerData = { level: 12, totalBornStar };
        await updateCompetitorFromSave(own, pbMsg.UserData.fromObject({ playerData }));
        // The peak title is settled first, so it comes first if the player has won it.
        return own.competitor.titles[0]?.rankId;
      }),
    );
  const [one, other] = [await join(), await join()];
  // Stores an entry whose week lies about 52 weeks ahead. After the clock is set back, the lists
  // must still be able to provide the start of the coming week.
  now += 365 * DAY;
  await earn(other, 800_000);
  now = EVENING;
  await earn(one, 900_000);
  await server.runAsServer(preloadPeakLists);
  // Forgets the listing that the preload itself needed, so that only reads after the week has
  // begun are counted.
  keys.mockClear();
  now = MONDAY;
  // The stars are unchanged, so the request serves to begin the week and settle the titles. With
  // 900,000 stars against 800,000, this player is expected in first place.
  expect(await earn(one, 900_000)).toBe(1);
  expect(keys.mock.calls.filter(([prefix]) => prefix.startsWith('peak!'))).toEqual([]);
});
