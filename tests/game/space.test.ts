import { expect, test, vi } from 'vitest';
import { ThemeController } from '../../src/board/model/theme-controller';
import { Entry } from '../../src/core/entry';
import { PrefUtils } from '../../src/core/pref-utils';
import { Label } from '../../src/engine';
import { SpaceOpenType, SpaceStatus } from '../../src/events/space/space-define';
import { SpaceTravelController } from '../../src/events/space/space-travel-controller';
import { SpaceCompetitionViewController } from '../../src/events/space/space-windows';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { runUntilSettled } from '../support/finish';
import { serverClock, sleepInBackground, startRacer } from '../support/quiet-player';
import type { GameRun } from './start-game';

const { EnCode, EnMid } = pbMsg;
const { FIGHTING, MATCHING } = SpaceStatus;
const SCREEN = 'space_competition_view';
/** Diamonds for the first place. */
const PRIZE = 2;

const space = () => SpaceTravelController.instance;
const diamonds = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Diamond);

const start = () => startRacer('spaceTravel');

async function startRace(): Promise<GameRun> {
  const run = await start();
  await runUntilSettled(run, space().requestJoinFiveGroup());
  serverClock.skipped += 10;
  await run.runUntil(() => space().group.members.length === 5);
  return run;
}

test('only a code of the server takes a racer out of the race, and none takes the points', async () => {
  const run = await startRace();
  space().addUserScore(7);
  for (const [fault, status] of [
    [{ lost: 'request', times: 9 }, FIGHTING],
    [{ lost: 'reply', times: 9 }, FIGHTING],
    [{ code: EnCode.CODE_NET_BUSY }, FIGHTING],
    // The server then names the player's own stage.
    [{ code: EnCode.CODE_INVALID_PARAM }, FIGHTING],
    [{ code: EnCode.CODE_ACTIVITY_NOT_JOIN }, MATCHING],
    [{ code: EnCode.CODE_ACTIVITY_MATCH }, MATCHING],
  ] as const) {
    run.server.faults?.add({ id: EnMid.MID_NC_GET_ACTIVITY_RANK, ...fault });
    expect(await runUntilSettled(run, space().requestCompetitionData())).toBe(false);
    expect([space().spaceStatus, space().currentScore], JSON.stringify(fault)).toEqual([status, 7]);
    run.server.faults?.clear();
    await run.runUntil(() => space().spaceStatus === FIGHTING);
    await runUntilSettled(run, space().requestCompetitionData());
  }
});

test('a rank gift whose reply is lost before a kill is paid once', async () => {
  const run = await startRace();
  const before = diamonds();
  space().addUserScore(999);
  expect(space().currentScore).toBe(space().target);
  const id = EnMid.MID_NC_RECEIVE_FIVE_GROUP_RANK_REWARD;
  run.server.faults?.add({ id, lost: 'reply', times: 99 });
  expect(await runUntilSettled(run, space().requestGetRankReward())).toBeNull();
  await run.open();
  run.server.faults?.clear();
  expect(space().hasRankReward()).toBe(true);
  expect(await runUntilSettled(run, space().requestGetRankReward())).toEqual([]);
  expect([space().hasRankReward(), diamonds()]).toEqual([false, before + PRIZE]);
});

test('a rank gift that comes late leaves no button to claim it again', async () => {
  const run = await startRace();
  space().addUserScore(999);
  Entry.require(SpaceCompetitionViewController).showView();
  await run.runUntilShown('claim_btn');
  const id = EnMid.MID_NC_RECEIVE_FIVE_GROUP_RANK_REWARD;
  run.server.faults.add({ id, lost: 'reply', times: 4 });
  run.finger.tap('claim_btn');
  await run.runUntil(() => !space().hasRankReward());
  expect(run.find('next_btn')).not.toBeNull();
});

test('a rank gift that is asked for twice at once is paid once, and neither call has failed', async () => {
  const run = await startRace();
  const before = diamonds();
  space().addUserScore(999);
  run.server.faults?.add({ id: EnMid.MID_NC_RECEIVE_FIVE_GROUP_RANK_REWARD, delay: 0.5 });
  const calls = Promise.all([space().requestGetRankReward(), space().requestGetRankReward()]);
  const paid = await runUntilSettled(run, calls);
  expect(paid).toContainEqual([]);
  expect(paid).not.toContain(null);
  expect([space().hasRankReward(), diamonds()]).toEqual([false, before + PRIZE]);
});

test('a record that comes back from an earlier stage gets the gifts of that one before it goes on', async () => {
  const run = await startRace();
  space().addUserScore(999);
  const { userSpaceTravelData: data } = space();
  const earlier = pbMsg.UserSpaceTravelData.fromObject(data.serialization());
  space().getStageRewards();
  await runUntilSettled(run, space().requestGetRankReward());
  expect(await runUntilSettled(run, space().gotoNextStage())).toBe(true);
  data.deserialization(earlier);
  const box = () => PlayerManager.instance.userData.unclaimedData.unclaimedItemData.count;
  const before = box();
  await runUntilSettled(run, space().requestCompetitionData());
  expect([data.biStage, box()]).toEqual([2, before + 1]);
});

test('a server that has not seen the last stage yet sends nobody back to it', async () => {
  const run = await startRace();
  space().addUserScore(999);
  space().getStageRewards();
  await runUntilSettled(run, space().requestGetRankReward());
  run.server.faults.add({ id: EnMid.MID_NC_JOIN_FIVE_GROUP_RANK, lost: 'request', times: 99 });
  await runUntilSettled(run, space().gotoNextStage());
  const { userSpaceTravelData: data } = space();
  expect(await runUntilSettled(run, space().requestCompetitionData())).toBe(false);
  expect(data.biStage).toBe(2);
});

test('by touch: queue by the ship, fly, take the gifts with a double tap, and go on', async () => {
  const run = await start();
  const screen = Entry.require(SpaceCompetitionViewController);
  const textOf = (path: string) => run.find(path)?.component(Label).string;
  PrefUtils.setString('last_player_score', '{"1":null');
  await run.runUntilShown('entrance_1016');
  run.finger.tap('entrance_1016');
  await run.runUntilShown('join_btn');
  // Downloads broke off when the server was started again.
  run.logged.length = 0;
  run.tapTwice('lane/ship/hull');
  // It is seen before the server has replied.
  expect(run.find('searching')).not.toBeNull();
  await run.runUntilShown('searching');
  // The window that invites to the race would come too late.
  expect(space().userSpaceTravelData.autoPop).toBe(true);
  serverClock.skipped += 10;
  await run.runUntil(() => run.find('track')?.children.every(({ active }) => active));
  run.finger.tap('race_btn');
  await run.runUntilShown('spacetravel_entrance');
  await run.runUntil(() => !run.find(SCREEN));

  space().addUserScore(12);
  expect(textOf('spacetravel_entrance/clickButton/foot/progressLabel')).toBe('12/100');
  expect(run.find('rankIcon/medal_1')).not.toBeNull();
  expect(run.find('flutter_num')).not.toBeNull();
  const before = diamonds();
  space().addUserScore(88);
  await run.runUntilShown('claim_btn');
  // The place and the confetti wait for the ship.
  expect(run.find('action/hint')).toBeNull();
  await run.runUntil(() => run.find('confetti')?.children.some(({ active }) => active));
  expect(textOf('lane/ship/hull/points')).toBe('100');
  expect(run.find('action/hint')).not.toBeNull();
  run.tapTwice('claim_btn');
  await run.tapThroughRewards();
  expect([diamonds(), space().userSpaceTravelData.stageGift]).toEqual([before + PRIZE, 2]);

  await run.runUntilShown('next_btn');
  run.tapTwice('next_btn');
  await run.runUntilShown('searching');
  expect([space().userSpaceTravelData.biStage, space().currentScore]).toEqual([2, 0]);
  expect(screen.isViewVisible).toBe(true);
  expect(run.logged).toEqual([]);
});

test('whoever comes back to the screen sees at once how far the others have flown', async () => {
  const run = await startRace();
  run.controller(SpaceCompetitionViewController).open(SpaceOpenType.Button);
  await run.runUntilShown('race_btn');
  run.screen.wait(2);
  sleepInBackground(run, 30 * 3600);
  await run.runUntil(() => space().rank === 4);
  run.screen.wait(3);
  const ships = run.find('track')?.children.map((lane) => lane.child('ship/hull/points'));
  const points = ships?.map((ship) => ship.component(Label).string);
  expect(points?.toSorted()).toEqual(['0', '100', '100', '100', '100']);
  // As on the last stage, whose gifts are gone with its places.
  const hint = () => run.find('action/hint')?.component(Label).string;
  expect(hint()).toBe('再合成100次就到站');
  vi.spyOn(space(), 'stageGifts', 'get').mockReturnValue([]);
  await space().requestCompetitionData();
  expect(hint()).toBe('前3名已到，再合成100次去下一站');
});

test('a race that is left on the screen over its end is gone when the next run has begun', async () => {
  const run = await startRace();
  const first = space().activityId;
  run.controller(SpaceCompetitionViewController).open(SpaceOpenType.Button);
  await run.runUntilShown(SCREEN);
  sleepInBackground(run, (space().activity?.intervalToOffline() ?? 0) + 60);
  await run.runUntil(() => space().activityId > first);
  run.screen.wait(2);
  expect(run.find(SCREEN)).toBeNull();
});

test('its theme is put on at each start until the player has queued', async () => {
  const run = await start();
  const themes = () => Entry.require(ThemeController);
  const plain = themes().defaultBoardTheme();
  const wornAfterRestart = async () => {
    themes().saveChosenThemeId(plain);
    PlayerManager.forceSync();
    await runUntilSettled(run, PlayerManager.flush());
    await run.open();
    return themes().chosenBoardThemeId();
  };
  expect(await wornAfterRestart()).toBe('1560019');
  await runUntilSettled(run, space().requestJoinFiveGroup());
  expect(await wornAfterRestart()).toBe(plain);
});
