import { cp } from 'node:fs/promises';
import { join } from 'node:path';
import { beforeEach, describe, expect, test } from 'vitest';
import { CALENDAR_START } from '../../content/calendar';
import { Calendar } from '../../server/calendar';
import { features } from '../../server/features';
import { ranks } from '../../server/features/ranks';
import type { Feature } from '../../server/messages/feature';
import { Documents } from '../../server/store/documents';
import { readBuiltTables } from '../../server/tables';
import { areaNumbersIn } from '../../src/player/record-areas';
import { type MessageClass, type Plain, pbMsg } from '../../src/protocol/messages';
import { NetworkConverter } from '../../src/protocol/network-converter';
import type { NetworkSession } from '../../src/protocol/network-session';
import {
  dataDir,
  registerPlayer,
  restart,
  sendAndGetErrorCode,
  server,
  stopServerAndDamageValue,
} from './harness';

const { EnActivityType, EnCode, EnMid } = pbMsg;
const {
  RANK_TYPE_DAY: DAILY,
  RANK_TYPE_GROUP: GROUP,
  RANK_TYPE_REGION: REGION,
  RANK_TYPE_TOTAL: TOTAL,
  RANK_TYPE_WEEK: WEEKLY,
} = pbMsg.EnRankType;
const HOUR = 3600;
const DAY = 24 * HOUR;
/** Noon of a Monday on which the rose pass opens. */
const MONDAY = CALENDAR_START + 28 * 30 * DAY + 7 * HOUR;
const calendar = Calendar.regular;
const idOf = (type: number) => calendar.shownRun(type, MONDAY)?.activityId ?? 0;
const ROSE = idOf(EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD);
const LEAGUE = idOf(EnActivityType.ACTIVITY_TYPE_NEW_RANK);
const hangzhou = { provinceId: 330000, cityId: 330100 };
const ningbo = { provinceId: 330000, cityId: 330200 };

let now = 0;
const options = { clock: () => now * 1000, calendar };
beforeEach(() => {
  now = MONDAY;
  return restart(options);
});

class Rival {
  private version = 0;
  constructor(readonly device: NetworkSession) {}

  static async register(stars = 0): Promise<Rival> {
    const rival = new Rival(await registerPlayer());
    await rival.saveStars(stars);
    return rival;
  }
  get uid() {
    return String(this.device.configuration.getParameter('uid'));
  }
  nextSave(data: Plain<pbMsg.UserData>) {
    this.version += 2;
    return { data, validData: areaNumbersIn(data), version: this.version };
  }
  post<T extends object>(type: MessageClass<T>, body: Plain<T>) {
    return this.device.POST(NetworkConverter.idOfClass(type) ?? 0, type.fromObject(body));
  }
  save = (data: Plain<pbMsg.UserData>) =>
    this.post(pbMsg.NcUserSaveData, this.nextSave(data)).sendAsync();
  saveStars = (totalBornStar: number) => this.save({ playerData: { level: 12, totalBornStar } });
  savePassPoints = (exp: number) =>
    this.save({ passCardData: { passCardDatas: [{ activityId: String(ROSE), exp }] } });

  async readRanking(
    activityId: number,
    rankType: number,
    more: Partial<pbMsg.NcGetActivityRank> = {},
  ) {
    const body = { activityId, rankType, pageCount: 120, ...more };
    const { response } = await this.post(pbMsg.NcGetActivityRank, body).sendAsync();
    return response?.takeResponsePart(pbMsg.NsGetActivityRank)?.content as pbMsg.NsGetActivityRank;
  }
  async readGroup(activityId = LEAGUE) {
    const { response } = await this.post(pbMsg.NcGetActivityRankGroup, { activityId }).sendAsync();
    return response?.takeResponsePart(pbMsg.NsGetActivityRankGroup)?.content;
  }
  chooseGroup = (activityId: number, choice: Plain<pbMsg.NcSelectActivityRankGroup>) =>
    sendAndGetErrorCode(this.post(pbMsg.NcSelectActivityRankGroup, { activityId, ...choice }));

  async settlementsAtLogin(activityType: number) {
    const { response } = await this.device.POST(EnMid.MID_NC_AUTO_LOGIN).sendAsync();
    const login = response?.takeResponsePart(pbMsg.NsUserLogin)?.content;
    this.device.configuration.addParamerter('token', login?.token);
    const all = response?.takeResponsePart(pbMsg.NsActivityRankSettleRecord)?.content.recordList;
    return all?.filter((record) => record.activityType === activityType) ?? [];
  }
  /** Returns the settlements that a game gets if it continues to run without a new login. */
  async settlementsWithoutLogin() {
    const { response } = await this.post(pbMsg.NcGetActivityRankGroup, {}).sendAsync();
    return response?.takeResponsePart(pbMsg.NsActivityRankSettleRecord)?.content.recordList ?? [];
  }
  unclaimedRewards = async () =>
    (await this.settlementsWithoutLogin()).filter(({ sRecordId }) => sRecordId);
  claim = (record: Plain<pbMsg.NcReceiveActivityRankReward>) =>
    this.post(pbMsg.NcReceiveActivityRankReward, { ...record, saveData: this.nextSave({}) });
}

const scoresOf = ({ rankList }: pbMsg.NsGetActivityRank) =>
  new Map(rankList.map(({ userId, value }) => [userId, value]));

describe("an event's ranking", () => {
  const ofRose = (rival: Rival) =>
    rival.settlementsAtLogin(EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD);

  test("counts the record's points by day and in total, and never takes points away", async () => {
    const rival = await Rival.register();
    await rival.savePassPoints(100);
    now += DAY;
    for (const exp of [130, 20, 140]) await rival.savePassPoints(exp);
    now += 4 * DAY;
    await rival.savePassPoints(900);
    const own = async (type: number, rankDay = 0) =>
      (await rival.readRanking(ROSE, type, { rankDay })).selfValue;
    expect([await own(TOTAL), await own(GROUP), await own(DAILY)]).toEqual([140, 140, 0]);
    now = MONDAY + DAY;
    expect([await own(DAILY, -1), await own(DAILY)]).toEqual([100, 40]);
  });

  test("has pages that neither overlap nor skip anybody while scores rise, and that reach the player's own row", async () => {
    const [reader, climber] = [await Rival.register(), await Rival.register()];
    now += 2 * DAY;
    await reader.savePassPoints(1);
    const rows: pbMsg.Rank[] = [];
    for (;;) {
      const page = await reader.readRanking(ROSE, TOTAL, {
        pageRankId: rows.length,
        pageCount: 30,
      });
      if (page.rankList.length === 0) break;
      rows.push(...page.rankList);
      now += HOUR;
      await climber.savePassPoints(rows.length * 10);
    }
    expect(new Set(rows.map(({ userId }) => userId)).size).toBe(301);
    expect(rows.map(({ rankId }) => rankId)).toEqual(rows.map((_, index) => index + 1));
    expect(rows.at(-1)?.userId).toBe(reader.uid);
    expect(new Set(rows.map(({ nickName }) => nickName)).size).toBeGreaterThan(270);
  });

  test('puts players into groups, and each player can change the group once', async () => {
    const [one, other] = [await Rival.register(), await Rival.register()];
    await Promise.all([one.savePassPoints(50), other.savePassPoints(70)]);
    expect(scoresOf(await one.readRanking(ROSE, GROUP)).get(other.uid)).toBe(70);
    const codes = [];
    for (const group of [11, 4, 4, 5]) codes.push(await other.chooseGroup(ROSE, { group }));
    expect(codes).toEqual([EnCode.CODE_INVALID_PARAM, 0, 0, EnCode.CODE_INVALID_REQUEST]);
    expect((await other.readGroup(ROSE))?.groupRankGroup).toBe(4);
    expect(scoresOf(await one.readRanking(ROSE, GROUP)).has(other.uid)).toBe(false);
  });

  test('accepts a record with invalid passes, and counts its points once', async () => {
    const rival = await Rival.register();
    const ids = [`${ROSE}`, `0${ROSE}`, `${ROSE}.0`, '', '__proto__', '1e400', `${LEAGUE}`];
    const passCardDatas = [
      ...ids.map((activityId) => ({ activityId, exp: 50 })),
      { activityId: `${ROSE}`, exp: 7 },
      { cupId: 'none', exp: 9 },
    ];
    const saved = await rival.save({ playerData: {}, passCardData: { passCardDatas } });
    expect(saved.isSuccess).toBe(true);
    expect((await rival.readRanking(ROSE, TOTAL)).selfValue).toBe(50);
  });

  test("counts a cup's points only during a run, and uses the same group of the player for all cups", async () => {
    const tables = readBuiltTables();
    tables.levelChallengePasss.push(pbMsg.LevelChallengePass.create({ id: '1450002' }));
    await restart({ ...options, tables });
    const rival = await Rival.register();
    const win = (cupId: string, exp: number) =>
      rival.save({ passCardData: { passCardDatas: [{ cupId, exp }] } });
    await win('1450001', 700);
    now += 18 * DAY;
    const cup = calendar.shownRun(EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP, now)?.activityId ?? 0;
    await win('1450001', 730);
    await win('1450002', 5);
    const groupIn = (activityParam: string) => rival.readRanking(cup, GROUP, { activityParam });
    const botsIn = async (cupId: string) => [...scoresOf(await groupIn(cupId)).keys()].sort();
    const before = [await botsIn('1450001'), await botsIn('1450002')];
    expect(await rival.chooseGroup(cup, { group: 4 })).toBe(0);
    expect(await botsIn('1450001')).not.toEqual(before[0]);
    expect(await botsIn('1450002')).not.toEqual(before[1]);
    expect((await groupIn('1450001')).selfValue).toBe(30);
    expect((await groupIn('1450002')).selfValue).toBe(5);
    // Saves the scores of two different copies of the record in turn, so the score falls and rises
    // again.
    for (const exp of [710, 730, 735]) await win('1450001', exp);
    expect((await groupIn('1450001')).selfValue).toBe(35);
  });

  test('settles the ranking of each day and that of the group once, and pays each of them once', async () => {
    const rival = await Rival.register();
    await rival.savePassPoints(90_000);
    expect(await ofRose(rival)).toEqual([]);
    now += DAY;
    expect(await ofRose(rival)).toMatchObject([{ rankType: DAILY, rank: 1, score: 90_000 }]);
    now += 40 * DAY;
    await restart(options);
    const records = await ofRose(rival);
    expect(records.map(({ rankType }) => rankType)).toEqual([DAILY, GROUP]);

    const { response } = await rival.claim(records[1]!).sendAsync();
    const paid = response?.takeResponsePart(pbMsg.NsReceiveActivityRankReward)?.content;
    expect(paid?.change?.changes.length).toBeGreaterThan(0);
    expect(await sendAndGetErrorCode(rival.claim(records[1]!))).toBe(EnCode.CODE_GOT_REWARD);
    expect(await sendAndGetErrorCode(rival.claim({ recordId: 99 }))).toBe(
      EnCode.CODE_INVALID_REWARD,
    );
    expect(await ofRose(rival)).toEqual([records[0]]);
  });

  test.each([
    ['a moved calendar', () => Calendar.openingToday(['rose'], now)],
    ['no event', () => Calendar.empty],
  ])('is settled even if the server was restarted with %s', async (_, moved) => {
    const rival = await Rival.register();
    await rival.savePassPoints(90_000);
    now += DAY;
    await restart({ ...options, calendar: moved() });
    now += 40 * DAY;
    const records = await ofRose(rival);
    expect(records.map(({ rankType, rank }) => [rankType, rank])).toEqual([
      [DAILY, 1],
      [GROUP, 1],
    ]);
  });
});

test('finished rankings are settled even for players who stay away, and their scores are removed', async () => {
  const kinds = ['event-rank', 'league', 'rank-seats', 'runs'];
  const sizes: number[] = [];
  const counting: Feature = {
    async addToLoginReply({ transaction }) {
      const count = async (kind: string) =>
        (await new Documents(kind).list(transaction, '', 1e6)).length;
      sizes.push((await Promise.all(kinds.map(count))).reduce((sum, one) => sum + one, 0));
      return [];
    },
  };
  await restart({ ...options, features: [...features, counting] });
  const [away, regular] = [await Rival.register(9000), await Rival.register()];
  await away.savePassPoints(90_000);
  for (let day = 1; day <= 80; day++) {
    now += DAY;
    await regular.saveStars(10 * day);
    await regular.settlementsAtLogin(0);
  }
  expect(Math.max(...sizes)).toBeLessThan(10);

  const { ACTIVITY_TYPE_MAIN_PASS_CARD, ACTIVITY_TYPE_NEW_RANK } = EnActivityType;
  expect(await away.settlementsAtLogin(ACTIVITY_TYPE_MAIN_PASS_CARD)).toMatchObject([
    { rankType: DAILY, rank: 1 },
    { rankType: GROUP, rank: 1 },
  ]);
  const weeks = (await away.settlementsAtLogin(ACTIVITY_TYPE_NEW_RANK)).filter(
    (one) => one.sRecordId,
  );
  expect(weeks).toMatchObject([{ rankType: WEEKLY, rank: 1, score: 9000 }]);
  expect((await away.readGroup())?.grade).toBe(2);
});

test('players keep their places in finished rankings if others delete their accounts', async () => {
  const [first, second] = [await Rival.register(900_001), await Rival.register(900_000)];
  for (const rival of [first, second]) {
    await rival.chooseGroup(LEAGUE, hangzhou);
    await rival.savePassPoints(90_000);
  }
  // Ten more players fill the league group of these two, and twelve fill the next one. Otherwise
  // bots would take these places, and they would all rank higher.
  const others: Rival[] = [];
  for (let stars = 22; stars > 0; stars--) others.push(await Rival.register(stars));
  const [winner] = others.splice(10, 1) as [Rival];
  now += 7 * DAY;
  for (const { device } of [first, ...others]) {
    expect(await sendAndGetErrorCode(device.POST(EnMid.MID_NC_ACCOUNT_UNREGISTER))).toBe(0);
  }
  await restart(options);

  const ranksOf = async (rival: Rival) =>
    (await rival.settlementsWithoutLogin()).map(({ rank }) => rank);
  expect(await ranksOf(second)).toEqual(Array(6).fill(2));
  expect(await ranksOf(winner)).toEqual([1]);
  const { rankList } = await winner.readRanking(LEAGUE, WEEKLY, { rankDay: -1 });
  expect(rankList.map(({ value }) => value)).toEqual([12, 11, 10, 9, 8, 7, 6, 5, 4, 3, 2, 1]);
  expect(rankList.every(({ userId, nickName }) => userId === winner.uid || nickName)).toBe(true);
  expect((await second.readRanking(LEAGUE, TOTAL)).selfRank).toBe(1);
});

test('after a backup was restored, a reward that the game already knows of is still paid, even if its number has changed', async () => {
  const startAt = (folder: string) => restart({ ...options, dataDir: join(dataDir, folder) });
  await startAt('live');
  const rival = await Rival.register(9000);
  await server.close();
  await cp(join(dataDir, 'live'), join(dataDir, 'backup'), { recursive: true });
  await startAt('live');
  await rival.savePassPoints(90_000);
  now += DAY;
  const [day] = await rival.unclaimedRewards();
  now += 6 * DAY;
  const week = (await rival.unclaimedRewards()).find(({ rankType }) => rankType === WEEKLY);
  await startAt('backup');
  expect(await sendAndGetErrorCode(rival.claim(day!))).toBe(EnCode.CODE_GOT_REWARD);
  expect(await sendAndGetErrorCode(rival.claim(week!))).toBe(0);
  expect(await rival.unclaimedRewards()).toEqual([]);
});

test('after a backup was restored, a reward that the record already contains is not paid again', async () => {
  const startAt = (folder: string) => restart({ ...options, dataDir: join(dataDir, folder) });
  await startAt('live');
  const rival = await Rival.register();
  await rival.savePassPoints(90_000);
  now += DAY;
  const [day] = await rival.unclaimedRewards();
  await server.close();
  await cp(join(dataDir, 'live'), join(dataDir, 'backup'), { recursive: true });
  await startAt('live');
  const { response } = await rival.claim(day!).sendAsync();
  const paid = response?.takeResponsePart(pbMsg.NsReceiveActivityRankReward)?.content;
  const mailId = [`${rival.uid}-${paid?.change?.occasion}`];

  await startAt('backup');
  expect(await rival.unclaimedRewards()).toEqual([day]);
  await rival.save({ playerData: {}, resourceData: { orderData: { mailId } } });
  expect(await rival.unclaimedRewards()).toEqual([]);
  expect(await sendAndGetErrorCode(rival.claim(day!))).toBe(EnCode.CODE_GOT_REWARD);
});

describe('the league', () => {
  const ofLeague = (rival: Rival) =>
    rival.settlementsAtLogin(EnActivityType.ACTIVITY_TYPE_NEW_RANK);

  test.each([WEEKLY, TOTAL])(
    'list %i is the same after a restart, and no score in it falls',
    async (type) => {
      const rival = await Rival.register(300);
      const first = await rival.readRanking(LEAGUE, type);
      await restart(options);
      expect(await rival.readRanking(LEAGUE, type)).toEqual(first);
      let before = scoresOf(first);
      for (; now < MONDAY + 6 * DAY; now += 5 * HOUR) {
        const scores = scoresOf(await rival.readRanking(LEAGUE, type));
        for (const [id, score] of scores) expect(score).toBeGreaterThanOrEqual(before.get(id) ?? 0);
        before = scores;
      }
      expect(before).not.toEqual(scoresOf(first));
    },
  );

  test('moves a strong player up after a week and a weak one down, and leaves a player without stars where they are', async () => {
    const [rival, neighbour] = [await Rival.register(9000), await Rival.register(1)];
    const group = await rival.readRanking(LEAGUE, WEEKLY);
    expect([group.rankList.length, scoresOf(group).get(neighbour.uid)]).toEqual([12, 1]);
    const weeks = [];
    for (const stars of [9000, 9005, 9005]) {
      now += 7 * DAY;
      await rival.saveStars(stars);
      const { grade, lastGrade } = (await rival.readGroup())!;
      weeks.push([grade, lastGrade, (await rival.readRanking(LEAGUE, WEEKLY)).selfValue]);
    }
    expect(weeks).toEqual([
      [2, 1, 0],
      [2, 2, 5],
      [1, 2, 0],
    ]);
    expect((await rival.readRanking(LEAGUE, WEEKLY, { rankDay: -1 })).selfRank).toBe(12);
    expect((await ofLeague(rival)).filter(({ sRecordId }) => sRecordId)).toMatchObject([
      { rankType: WEEKLY, rank: 1, score: 9000 },
      { rankType: WEEKLY, rank: 12, score: 5 },
    ]);
  });

  test('uses new tables from the next week on, and the averages of the first release until then if the stored ones were lost', async () => {
    const rival = await Rival.register(1);
    const botStars = async (rankDay = 0) => {
      const { rankList } = await rival.readRanking(LEAGUE, WEEKLY, { rankDay });
      return rankList.reduce((sum, { value }) => sum + value, 0) - 1;
    };
    now += 6 * DAY;
    const before = await botStars();
    const tables = readBuiltTables();
    for (const row of tables.rankActivityGrades) row.robotExpect *= 10;
    await restart({ ...options, tables });
    expect(await botStars()).toBe(before);
    now += 7 * DAY;
    await rival.saveStars(2);
    expect((await botStars()) / before).toBeGreaterThan(5);
    expect((await botStars(-1)) / before).toBeLessThan(2);

    await stopServerAndDamageValue('league-measures!all');
    await restart(options);
    await rival.readGroup();
    expect((await botStars()) / before).toBeLessThan(0.5);
  });

  test('a player who played while the clock was a year ahead is in the current week again', async () => {
    const rival = await Rival.register(10);
    now += 365 * DAY;
    await rival.saveStars(20);
    now = MONDAY + HOUR;
    await rival.saveStars(50);
    expect((await rival.readRanking(LEAGUE, WEEKLY)).selfValue).toBe(30);
  });

  test('a week continues after the clock was a year behind for a moment', async () => {
    const rival = await Rival.register(10);
    now -= 365 * DAY;
    await rival.saveStars(20);
    now = MONDAY + HOUR;
    await rival.saveStars(50);
    expect((await rival.readRanking(LEAGUE, WEEKLY)).selfValue).toBe(50);
  });

  test('stars from before the rankings existed count for the peak list, but not for the week', async () => {
    await restart({ ...options, features: features.filter((feature) => feature !== ranks) });
    const rival = await Rival.register(5000);
    await restart(options);
    await ofLeague(rival);
    await rival.saveStars(5040);
    expect((await rival.readRanking(LEAGUE, WEEKLY)).selfValue).toBe(40);
    const { selfRank } = await rival.readRanking(LEAGUE, TOTAL);
    const around = await rival.readRanking(LEAGUE, TOTAL, {
      pageRankId: selfRank - 4,
      pageCount: 7,
    });
    expect(around.rankList[3]).toMatchObject({ userId: rival.uid, value: 5040, level: 12 });
  });

  test('the best players of the peak list have a level that can be reached with the existing rooms', async () => {
    const { rankList } = await (await Rival.register(10)).readRanking(LEAGUE, TOTAL);
    const highest = Math.max(...rankList.map(({ level }) => level));
    expect(highest).toBeGreaterThan(40);
    expect(highest).toBeLessThanOrEqual(46);
  });

  test("a player can choose a region on any day, and change it on Mondays after five o'clock", async () => {
    const rival = await Rival.register(10);
    now += 2 * DAY;
    expect(await rival.chooseGroup(LEAGUE, { provinceId: 330000 })).toBe(EnCode.CODE_INVALID_PARAM);
    expect(await rival.chooseGroup(LEAGUE, hangzhou)).toBe(0);
    const codes = [await rival.chooseGroup(LEAGUE, ningbo)];
    for (const hour of [-8, -6]) {
      now = MONDAY + 7 * DAY + hour * HOUR;
      codes.push(await rival.chooseGroup(LEAGUE, ningbo));
    }
    expect(codes).toEqual([EnCode.CODE_INVALID_REQUEST, EnCode.CODE_INVALID_REQUEST, 0]);
    const city = await rival.readRanking(LEAGUE, REGION, { activityParam: '1' });
    expect(city.selfRank).toBeGreaterThan(10);
    expect((await rival.readRanking(LEAGUE, REGION)).selfRank).toBeGreaterThan(city.selfRank);
  });

  test('if scores are equal, the player who reached the score first ranks higher in every list', async () => {
    const rivals: Rival[] = [];
    for (let count = 0; count < 5; count++) rivals.push(await Rival.register(1));
    const order = [2, 4, 0, 3, 1].map((index) => rivals[index]!);
    for (const rival of order) {
      now += 60;
      await rival.saveStars(90_000);
      await rival.savePassPoints(500);
    }
    const reader = rivals[0]!;
    const uids = order.map(({ uid }) => uid);
    const listed = async (id: number, type: number, more = {}) =>
      (await reader.readRanking(id, type, more)).rankList.map(({ userId }) => userId);
    const expectOrder = async (id: number, type: number, more = {}) =>
      expect((await listed(id, type, more)).filter((id) => uids.includes(id))).toEqual(uids);
    await expectOrder(LEAGUE, WEEKLY);
    await expectOrder(LEAGUE, TOTAL, { pageCount: 120 });
    await expectOrder(ROSE, DAILY);
    await expectOrder(ROSE, TOTAL);
    now += 7 * DAY;
    const ranks = [];
    for (const rival of order) {
      ranks.push((await ofLeague(rival)).find(({ sRecordId }) => sRecordId)?.rank);
    }
    expect(ranks).toEqual([1, 2, 3, 4, 5]);
    await expectOrder(LEAGUE, WEEKLY, { rankDay: -1 });
  });

  test('titles depend on the scores at the end of the week, are announced until the player has seen them, and are visible to others', async () => {
    const [champion, late] = [await Rival.register(900_000), await Rival.register(10)];
    await champion.chooseGroup(LEAGUE, hangzhou);
    now += 7 * DAY;
    await late.saveStars(2_000_000);
    const announced = async () =>
      (await ofLeague(champion)).flatMap((one) =>
        one.sRecordId ? [] : `${one.activityParam} ${one.rank}`,
      );
    expect(await announced()).toEqual(['1 1', '2_330000 1', '3_330100 1']);
    await champion.device.POST(EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_TITLE).sendAsync();
    expect(await announced()).toEqual([]);
    const past = await champion.readRanking(LEAGUE, TOTAL, { rankDay: -1 });
    expect(past.peakLastRank).toMatchObject({ rankId: 1, value: 900_000 });

    const { response } = await champion.device.POST(EnMid.MID_NC_GET_RANK_TITLE).sendAsync();
    const { rankTitleId } = response!.takeResponsePart(pbMsg.NsGetRankTitle)!.content
      .selfTitles[2]!;
    const wear = (rival: Rival) =>
      sendAndGetErrorCode(rival.post(pbMsg.NcSelectRankTitle, { rankTitleId }));
    expect([await wear(late), await wear(champion)]).toEqual([EnCode.CODE_INVALID_PARAM, 0]);
    expect((await late.readRanking(LEAGUE, TOTAL)).rankList[1]?.title).toMatchObject(hangzhou);
  });

  test('others see a borrowed avatar frame only during the week for which it was lent', async () => {
    const champion = await Rival.register(900_000);
    const decorateList = [{ type: 2, id: '180201', endTime: now + 7 * DAY }];
    const beginSession = async () => {
      await champion.save({
        decorateInfo: { avatarBoxId: '180201' },
        resourceData: { decorateList },
      });
      return (await champion.readRanking(LEAGUE, TOTAL)).rankList[0]?.avatarBox;
    };
    expect(await beginSession()).toBe('180201');
    now += 7 * DAY;
    expect(await beginSession()).toBe('180200');
  });
});
