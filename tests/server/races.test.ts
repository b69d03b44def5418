import { beforeEach, describe, expect, test } from 'vitest';
import { CALENDAR_START } from '../../content/calendar';
import { Calendar } from '../../server/calendar';
import { rewardsOfProps } from '../../server/features/props';
import { seededRandom } from '../../server/features/ranks/bots';
import { readBuiltTables } from '../../server/tables';
import { FireflyMatchStatus } from '../../src/events/firefly/firefly-define';
import { areaNumbersIn } from '../../src/player/record-areas';
import { type MessageClass, type Plain, pbMsg } from '../../src/protocol/messages';
import { NetworkConverter } from '../../src/protocol/network-converter';
import type { NetworkSession } from '../../src/protocol/network-session';
import { registerPlayer, restart, sendAndGetErrorCode } from './harness';

const { EnActivityType: Type, EnCode: Code, EnMid } = pbMsg;
const DAY = 86_400;
const MORNING = CALENDAR_START + 840 * DAY + 4 * 3600;
let now = 0;
const openingFrom = (from = now) =>
  Calendar.openingToday(['candy', 'firefly', 'halloween', 'spaceTravel'], from);
const calendar = openingFrom(MORNING);
const tables = readBuiltTables();

let draws = 0;
let device: NetworkSession;
let version = 0;
const options = { clock: () => now * 1000, calendar, random: () => seededRandom(7, draws++) };

beforeEach(async () => {
  [now, draws, version] = [MORNING, 0, 0];
  await restart(options);
  device = await registerPlayer();
  // The random numbers that create the rivals depend on this count. Resetting it after the login
  // keeps the rivals the same, even if a login draws more random numbers one day.
  draws = 0;
});

const runOf = (type: number) => calendar.shownRun(type, MORNING) as pbMsg.Activity;
const post = <T extends object>(type: MessageClass<T>, body: object) =>
  device.POST(NetworkConverter.idOfClass(type) ?? 0, type.fromObject(body as Plain<T>));
async function ask<T extends object>(
  type: MessageClass<object>,
  body: object,
  reply: MessageClass<T>,
) {
  const { response } = await post(type, body).sendAsync();
  return response?.takeResponsePart(reply)?.content as T;
}
function nextSave(data: Plain<pbMsg.UserData>) {
  version += 2;
  return { data, version, validData: areaNumbersIn(data) };
}
const save = (data: Plain<pbMsg.UserData>) =>
  post(pbMsg.NcUserSaveData, nextSave(data)).sendAsync();
const gainedAmounts = (change?: pbMsg.UserDataChange | null) =>
  change?.changes.map((one) => one.changeAmount);
const amountsOfProps = (...ids: (string | undefined)[]) =>
  ids.flatMap((id) => rewardsOfProps(tables, id ?? '').map(({ amount }) => amount));
const prizeOf = (type: number, place: number) =>
  tables.activityRankRewards.find((row) => row.activityType === type && row.lowestRank === place)
    ?.propsId;
const ownEntry = (list: pbMsg.Rank[]) =>
  list.find(({ userId }) => userId === device.configuration.getParameter('uid'));

async function mailAtLogin(): Promise<number[][]> {
  const { response } = await device.POST(EnMid.MID_NC_AUTO_LOGIN).sendAsync();
  const login = response?.takeResponsePart(pbMsg.NsUserLogin)?.content;
  device.configuration.addParamerter('token', login?.token);
  return raceMails(response?.takeResponsePart(pbMsg.NsEmailList)?.content);
}

/** Reads the mailbox without a new login, as a game does when it returns from the background. */
async function mailWithoutLogin(): Promise<number[][]> {
  const { response } = await device.POST(EnMid.MID_NC_EMAIL_LIST).sendAsync();
  return raceMails(response?.takeResponsePart(pbMsg.NsEmailList)?.content);
}

const raceMails = (list: pbMsg.NsEmailList | undefined): number[][] =>
  (list?.emails ?? [])
    .filter(({ title }) => title === 'mail_race_title')
    .map(({ rewards }) => rewards.map(({ amount }) => amount));

/**
 * Creates the functions with which tests join one kind of race and claim its prizes. `areas`
 * returns the record of a player with this score in this match.
 */
function createRace<Claim extends { change: pbMsg.UserDataChange | null }>(
  type: number,
  requests: readonly [join: MessageClass<object>, claim: MessageClass<object>, MessageClass<Claim>],
  areas: (activityId: string, score: number, round: number) => Plain<pbMsg.UserData>,
  list: (named: object) => Promise<pbMsg.Rank[]>,
) {
  const { activityId } = runOf(type);
  const named = { activityId, level: 1, activityParam: '1' };
  const record = (score: number, round = 0, runId = activityId) =>
    areas(String(runId), score, round);
  const claim = (score: number, round = 0) => ({
    ...named,
    rank: 1,
    isWin: true,
    saveData: nextSave(record(score, round)),
  });
  const join = (level = 1) => sendAndGetErrorCode(post(requests[0], { ...named, level }));
  return {
    type,
    named,
    record,
    join,
    list: () => list(named),
    claim: (score: number, round = 0) => ask(requests[1], claim(score, round), requests[2]),
    refusal: (score: number, round = 0, forged: object = {}) =>
      sendAndGetErrorCode(post(requests[1], { ...claim(score, round), ...forged })),
    async start() {
      await join();
      now += 10;
    },
  };
}

const ranking = async (named: object) =>
  (await ask(pbMsg.NcGetActivityRank, named, pbMsg.NsGetActivityRank)).rankList;
const teams = (named: object) =>
  ask(pbMsg.NcSearchFireflyForestData, named, pbMsg.NsSearchFireflyForestData);
const pinata = (named: object) =>
  ask(pbMsg.NcHalloweenSearchPinata, named, pbMsg.NsHalloweenSearchPinata);

const [firstRoom] = tables.candyAdventureCosts as [pbMsg.CandyAdventureCost];
/** Enough candy for the first room, and for no other. */
const candyNum = firstRoom.occupyCost + 2;

const candy = createRace(
  Type.ACTIVITY_TYPE_CANDY,
  [
    pbMsg.NcJoinCandyAdventure,
    pbMsg.NcReceiveCandyAdventureReward,
    pbMsg.NsReceiveCandyAdventureReward,
  ],
  (activityId, currentBuild, rewardCnt) => ({
    activityData: { candyMatchData: { activityId, currentBuild, rewardCnt, candyNum } },
  }),
  ranking,
);
const firefly = createRace(
  Type.ACTIVITY_TYPE_FIREFLY,
  [
    pbMsg.NcJoinFireflyForest,
    pbMsg.NcReceiveFireflyForestReward,
    pbMsg.NsReceiveFireflyForestReward,
  ],
  (activityId, matchValue, rewardCnt) => ({
    activityData: { fireflyData: { activityId, matchValue, rewardCnt } },
  }),
  async (named) => (await teams(named)).selfRank?.list ?? [],
);
const halloween = createRace(
  Type.ACTIVITY_TYPE_HALLOWEEN,
  [pbMsg.NcJoinHalloween, pbMsg.NcReceiveHalloweenReward, pbMsg.NsReceiveHalloweenReward],
  (activityId, score, joinCnt) => ({
    activityData: { halloweenData: { activityId, score, joinCnt } },
  }),
  async (named) => (await pinata(named)).list,
);
const space = createRace(
  Type.ACTIVITY_TYPE_SPACE_TRAVEL,
  [
    pbMsg.NcJoinFiveGroupRank,
    pbMsg.NcReceiveFiveGroupRankReward,
    pbMsg.NsReceiveFiveGroupRankReward,
  ],
  (activityId, currentScore, round) => ({
    spaceTravelData: { activityId, currentScore, biStage: round + 1 },
  }),
  ranking,
);

const [forest] = tables.fireflyForestLevels as [pbMsg.FireflyForestLevel];
const [extras] = tables.halloweenCnts as [pbMsg.HalloweenCnt];
const [moon] = tables.matchStages as [pbMsg.MatchStage];

describe.each([
  ['candy', candy, 4, 7, [prizeOf(candy.type, 1)]],
  ['firefly', firefly, 5, forest.totalScore, [forest.winReward, forest.winKingReward[0]]],
  [
    'halloween',
    halloween,
    5,
    12,
    [prizeOf(halloween.type, 1), extras.JoinPropsId, extras.lastHitPropsId],
  ],
  ['space', space, 5, moon.target, [moon.rankGift[0]]],
])('%s', (_name, race, size, goal, firstPrize) => {
  test('a match forms within ten seconds, and stays the same after a second join and a restart', async () => {
    await race.start();
    now += 3600;
    const list = await race.list();
    expect(new Set(list.map(({ userId }) => userId)).size).toBe(size);
    expect(list[0]?.value).toBeGreaterThan(0);
    await race.join();
    await restart(options);
    expect(await race.list()).toEqual(list);
  });

  test('the score is taken from the record, never falls, and counts for one match only', async () => {
    await race.start();
    for (const [score, round] of [
      [2, 0],
      [1, 0],
      [5, -1],
    ] as const)
      await save(race.record(score, round));
    expect(ownEntry(await race.list())?.value).toBe(2);
  });

  test('the player who reaches the goal first can claim the first prize at once, and only once', async () => {
    expect(await race.refusal(goal)).toBe(Code.CODE_ACTIVITY_NOT_JOIN);
    await race.join();
    expect(await race.refusal(goal)).toBe(Code.CODE_ACTIVITY_MATCH);
    now += 10;
    expect(await race.refusal(1)).toBe(Code.CODE_INVALID_REWARD);
    expect(gainedAmounts((await race.claim(goal)).change)).toEqual(amountsOfProps(...firstPrize));
    expect(await race.refusal(goal)).toBe(Code.CODE_GOT_REWARD);
    await race.join(2);
    now += 10;
    expect(await race.refusal(goal)).toBe(Code.CODE_GOT_REWARD);
    now = runOf(race.type).endShowTime;
    expect(await mailAtLogin()).not.toContainEqual(amountsOfProps(...firstPrize));
  });

  test('a forged claim is refused, and only one of three simultaneous claims is paid', async () => {
    await race.start();
    const other = race === candy ? space : candy;
    const ofOtherRun = () => nextSave(race.record(goal, 0, other.named.activityId));
    for (const [round, forged, code] of [
      [0, () => ({ saveData: null }), Code.CODE_INVALID_PARAM],
      [0, () => ({ activityId: 1 }), Code.CODE_ACTIVITY_NOT_FOUND],
      [0, () => other.named, Code.CODE_ACTIVITY_NOT_FOUND],
      [0, () => ({ saveData: ofOtherRun() }), Code.CODE_INVALID_REWARD],
      [3, () => ({}), Code.CODE_INVALID_REWARD],
    ] as const) {
      expect(await race.refusal(goal, round, forged())).toBe(code);
    }
    const codes = await Promise.all([0, 0, 0].map(() => race.refusal(goal)));
    expect(codes.filter((code) => !code)).toHaveLength(1);
  });

  test.each([
    ['the run', async () => {}],
    ['a run that the calendar has moved', () => restart({ ...options, calendar: openingFrom() })],
    ['a run that the operator has closed', () => restart({ ...options, calendar: Calendar.empty })],
  ])('a prize that was not claimed arrives by mail after %s', async (_, meet) => {
    await race.start();
    await save(race.record(goal));
    expect(await mailAtLogin()).toEqual([]);
    now += DAY;
    await meet();
    now = runOf(race.type).endShowTime;
    expect(await race.refusal(goal)).toBe(Code.CODE_ACTIVITY_END);
    expect(await mailWithoutLogin()).toEqual([amountsOfProps(...firstPrize)]);
    expect(await mailAtLogin()).toEqual([amountsOfProps(...firstPrize)]);
  });

  test('a win that was saved only after the end of the run, because the phone was offline, is also paid by mail', async () => {
    const { endTime, endShowTime } = runOf(race.type);
    now = endTime - 600;
    await race.start();
    now = endShowTime;
    expect(await mailAtLogin()).toEqual([]);
    for (let saves = 0; saves < 2; saves++) await save(race.record(goal));
    expect(await mailWithoutLogin()).toEqual([amountsOfProps(...firstPrize)]);
  });
});

describe('firefly: a match that counted as lost until an offline phone saved its win', () => {
  const won = () => save(firefly.record(forest.totalScore));
  beforeEach(async () => {
    await firefly.start();
    await save(firefly.record(forest.loseRewardCondition));
    now = runOf(firefly.type).endShowTime + DAY;
  });

  test('is paid as soon as that phone has saved, not at its login', async () => {
    expect(await mailAtLogin()).toEqual([]);
    await won();
    expect(await mailAtLogin()).toEqual([[30, 2]]);
  });

  test('pays only the difference if another phone has already received the prize for losing', async () => {
    await save(firefly.record(forest.loseRewardCondition));
    expect(await mailAtLogin()).toEqual([[12]]);
    for (let saves = 0; saves < 2; saves++) await won();
    expect(await mailWithoutLogin()).toEqual([[18, 2], [12]]);
    // The game pays only one of several mails with the same id.
    const { response } = await device.POST(EnMid.MID_NC_EMAIL_LIST).sendAsync();
    const emails = response?.takeResponsePart(pbMsg.NsEmailList)?.content.emails;
    expect(new Set(emails?.map(({ id }) => id)).size).toBe(emails?.length);
  });
});

test.each([
  ['candy', candy, 7, [prizeOf(candy.type, 4)]],
  ['halloween', halloween, 0, [prizeOf(halloween.type, 5)]],
  ['space', space, moon.target, []],
])(
  '%s: a player who reaches the goal last gets the last prize, whatever the claim says',
  async (_name, race, score, prizes) => {
    await race.start();
    now += 5 * DAY;
    expect(gainedAmounts((await race.claim(score)).change)).toEqual(amountsOfProps(...prizes));
  },
);

test('the totals of the teams decide who has won a firefly match, whatever the claim says', async () => {
  const outcomes = new Set<boolean>();
  for (let round = 0; round < 7; round++) {
    await firefly.start();
    now += DAY;
    await save(firefly.record(10, round));
    const { selfRank, targetScore, rewardCnt } = await teams(firefly.named);
    const isWon = (selfRank?.totalScore ?? 0) >= targetScore;
    outcomes.add(isWon);
    expect(rewardCnt).toBe(round);
    const { groupReward, change } = await firefly.claim(10, round);
    expect(groupReward).toBe(isWon ? forest.winReward : forest.loseReward);
    expect(gainedAmounts(change)).toEqual(amountsOfProps(groupReward));
  }
  expect(outcomes.size).toBe(2);
});

test('a firefly match that was won before a backup was restored is paid as won, even if the rivals are others now', async () => {
  await firefly.start();
  const fireflyData = { activityId: String(firefly.named.activityId), matchValue: 5 };
  await save({
    activityData: { fireflyData: { ...fireflyData, matchStatus: FireflyMatchStatus.WIN } },
  });
  expect((await firefly.claim(5)).groupReward).toBe(forest.winReward);
});

describe('a candy room', () => {
  const occupy = (roomId: number, reached: number) =>
    post(pbMsg.NcOccupyCandyAdventureRoom, {
      ...candy.named,
      roomId,
      saveData: nextSave(candy.record(reached)),
    });
  const holders = async () => {
    const { NcSearchCandyAdventureData: request, NsSearchCandyAdventureData: reply } = pbMsg;
    return (await ask(request, candy.named, reply)).roomList.map(({ occupyUser }) => occupyUser);
  };
  beforeEach(() => candy.start());

  test.each([
    ['not reached', 2, 1, Code.CODE_INVALID_PARAM],
    ['beyond the finish', 8, 7, Code.CODE_INVALID_PARAM],
    ['the finish', 7, 7, Code.CODE_INVALID_PARAM],
    ['too expensive', 2, 2, Code.CODE_RESOURCE_NOT_ENOUGH],
  ])("can't be occupied if it is %s", async (_name, room, reached, code) => {
    expect(await sendAndGetErrorCode(occupy(room, reached))).toBe(code);
  });

  test('costs candy, can be occupied once, and pays its holder if the run closes before the holder reaches the goal', async () => {
    const { response } = await occupy(1, 1).sendAsync();
    const { change } = response?.takeResponsePart(pbMsg.NsOccupyCandyAdventureRoom)?.content ?? {};
    expect(change?.changes).toMatchObject([{ amount: 2, changeAmount: -firstRoom.occupyCost }]);
    expect(await sendAndGetErrorCode(occupy(1, 1))).toBe(Code.CODE_CANDY_ADVENTURE_IS_OCCUPY);
    now = runOf(candy.type).endTime;
    expect(gainedAmounts((await candy.claim(1)).change)).toEqual(
      amountsOfProps(firstRoom.bigReward),
    );
  });

  test('is taken by a rival after some time, but not while the player has only just reached it', async () => {
    const start = now;
    while (!(await holders()).some(Boolean)) now += 240;
    const room = (await holders()).findIndex(Boolean) + 1;
    expect(now - start).toBeLessThan(DAY);
    expect(await sendAndGetErrorCode(occupy(room, room))).toBe(Code.CODE_CANDY_ADVENTURE_IS_OCCUPY);
    now -= 240;
    await save(candy.record(room));
    now += 240;
    expect((await holders())[room - 1]).toBe('');
  });
});

test("hits that arrive after the pinata has broken still count, but the last hit remains the rival's", async () => {
  await halloween.start();
  now += DAY;
  const body = { ...halloween.named, saveData: nextSave(halloween.record(6)) };
  const hit = await ask(pbMsg.NcHalloweenHitPinata, body, pbMsg.NsHalloweenHitPinata);
  expect(hit).toMatchObject({ remainCount: 0, isLast: false });
  expect(ownEntry(hit.list)).toMatchObject({ value: 6, rankId: 1, extraParam: '' });
  expect(hit.list.filter(({ extraParam }) => extraParam === '1')).toHaveLength(1);
});

test('the next stage of a space race opens as soon as the record shows that this one is finished, and an unclaimed gift arrives by mail', async () => {
  await space.start();
  expect(await space.join(2)).toBe(Code.CODE_INVALID_PARAM);
  await save(space.record(0, 1));
  expect(await space.join(3)).toBe(Code.CODE_INVALID_PARAM);
  expect(await space.join(2)).toBeFalsy();
  expect(await space.join(1)).toBe(Code.CODE_INVALID_PARAM);
  const stage = await ask(pbMsg.NcSearchFiveGroupLevel, space.named, pbMsg.NsSearchFiveGroupLevel);
  expect(stage.level).toBe(2);
  expect(await mailAtLogin()).toEqual([amountsOfProps(moon.rankGift[0])]);
});
