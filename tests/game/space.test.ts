/*
 * Takes a player through the space race: joining, scoring, claiming gifts and moving to the next
 * stage, with lost, late and refused replies in between. Most tests call the controller directly
 * and use runUntilSettled to keep the game running until a request is done; others go by touch.
 * The server has its own clock, which the tests move forward to fill the group. The player's data
 * must stay right whatever the server knows or fails to answer.
 */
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
import { serverClock, sleepInBackground, startGameWithRace } from '../support/quiet-player';
import { runUntilSettled } from '../support/run-until-settled';
import type { GameRun } from './start-game';

const { EnCode, EnMid } = pbMsg;
const { FIGHTING, MATCHING } = SpaceStatus;
const SCREEN = 'space_competition_view';
/** Number of diamonds for the first place. */
const PRIZE = 2;

const space = () => SpaceTravelController.instance;
const diamonds = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Diamond);

const start = () => startGameWithRace('spaceTravel');

async function startRace(): Promise<GameRun> {
  const run = await start();
  await runUntilSettled(run, space().requestJoinFiveGroup());
  // Ten seconds on the server's clock let the rivals join, so the test needn't wait for them. A
  // full group has five members.
  serverClock.skipped += 10;
  await run.runUntil(() => space().group.members.length === 5);
  return run;
}

test('only a reply of the server can take a player out of the race, and the points remain', async () => {
  const run = await startRace();
  space().addUserScore(7);
  for (const [fault, status] of [
    [{ lost: 'request', times: 9 }, FIGHTING],
    [{ lost: 'reply', times: 9 }, FIGHTING],
    [{ code: EnCode.CODE_NET_BUSY }, FIGHTING],
    // After this error, the server tells the game the player's stage.
    [{ code: EnCode.CODE_INVALID_PARAM }, FIGHTING],
    [{ code: EnCode.CODE_ACTIVITY_NOT_JOIN }, MATCHING],
    [{ code: EnCode.CODE_ACTIVITY_MATCH }, MATCHING],
  ] as const) {
    run.server.faults?.planFault({ id: EnMid.MID_NC_GET_ACTIVITY_RANK, ...fault });
    // The request fails in each of these cases, even where the player stays in the race.
    expect(await runUntilSettled(run, space().requestCompetitionData())).toBe(false);
    expect([space().spaceStatus, space().currentScore], JSON.stringify(fault)).toEqual([status, 7]);
    run.server.faults?.cancelPlanned();
    // Where the player was taken out, the game must join again by itself. The next case needs a
    // running race to start from.
    await run.runUntil(() => space().spaceStatus === FIGHTING);
    await runUntilSettled(run, space().requestCompetitionData());
  }
});

test('if the reply about a rank gift is lost before the app is killed, the gift is paid once', async () => {
  const run = await startRace();
  const before = diamonds();
  space().addUserScore(999);
  // The 999 points are cut off at the target, so the player has arrived.
  expect(space().currentScore).toBe(space().target);
  const id = EnMid.MID_NC_RECEIVE_FIVE_GROUP_RANK_REWARD;
  // Loses far more replies than the game waits for. The server handles the claim, but the result
  // here is null, as for a failure.
  run.server.faults?.planFault({ id, lost: 'reply', times: 99 });
  expect(await runUntilSettled(run, space().requestGetRankReward())).toBeNull();
  await run.open();
  run.server.faults?.cancelPlanned();
  expect(space().hasRankReward()).toBe(true);
  expect(await runUntilSettled(run, space().requestGetRankReward())).toEqual([]);
  // The repeated claim succeeds with an empty list, and the diamonds have risen by one prize in
  // total.
  expect([space().hasRankReward(), diamonds()]).toEqual([false, before + PRIZE]);
});

test('after a rank gift has arrived late, there is no button to claim it again', async () => {
  const run = await startRace();
  space().addUserScore(999);
  Entry.require(SpaceCompetitionViewController).showView();
  await run.runUntilShown('claim_btn');
  const id = EnMid.MID_NC_RECEIVE_FIVE_GROUP_RANK_REWARD;
  // After four lost replies the next one gets through, so the gift arrives late while the window
  // is open.
  run.server.faults.planFault({ id, lost: 'reply', times: 4 });
  run.finger.tap('claim_btn');
  await run.runUntil(() => !space().hasRankReward());
  expect(run.find('next_btn')).not.toBeNull();
});

test('each stage pays a rank gift, and two claims at once both succeed but pay only once', async () => {
  const run = await startRace();
  const before = diamonds();
  space().addUserScore(999);
  // The delay keeps the first claim open while the second one starts.
  run.server.faults?.planFault({ id: EnMid.MID_NC_RECEIVE_FIVE_GROUP_RANK_REWARD, delay: 0.5 });
  const calls = Promise.all([space().requestGetRankReward(), space().requestGetRankReward()]);
  const paid = await runUntilSettled(run, calls);
  // One claim has nothing left to hand out and returns an empty list. Neither may return null,
  // which would mean failure.
  expect(paid).toContainEqual([]);
  expect(paid).not.toContain(null);
  expect([space().hasRankReward(), diamonds()]).toEqual([false, before + PRIZE]);

  // The table has eight stages, and the last one repeats.
  while (space().userSpaceTravelData.biStage < 9) {
    space().claimStageGifts();
    await runUntilSettled(run, space().gotoNextStage());
    serverClock.skipped += 10;
    await run.runUntil(() => space().group.members.length === 5);
    space().addUserScore(999);
    const gift = await runUntilSettled(run, space().requestGetRankReward());
    expect(gift?.length).toBeGreaterThan(0);
  }
});

test('if an older version of the record returns, the player gets the gifts of its stage before continuing', async () => {
  const run = await startRace();
  space().addUserScore(999);
  const { userSpaceTravelData: data } = space();
  // Makes a separate copy of the data before the stage's gifts are claimed. `data` itself changes
  // in the next steps.
  const earlier = pbMsg.UserSpaceTravelData.fromObject(data.serialization());
  space().claimStageGifts();
  await runUntilSettled(run, space().requestGetRankReward());
  expect(await runUntilSettled(run, space().gotoNextStage())).toBe(true);
  data.deserialization(earlier);
  const box = () => PlayerManager.instance.userData.unclaimedData.unclaimedItemData.count;
  const before = box();
  await runUntilSettled(run, space().requestCompetitionData());
  // The server is on stage 2, so the old record moves there too. The gift that it still counts as
  // unclaimed goes to the box of unclaimed items.
  expect([data.biStage, box()]).toEqual([2, before + 1]);
});

test("a server that doesn't know of the last stage's end doesn't send the player back to it", async () => {
  const run = await startRace();
  space().addUserScore(999);
  space().claimStageGifts();
  await runUntilSettled(run, space().requestGetRankReward());
  // The request to join never reaches the server, which therefore still knows the player on stage
  // 1.
  run.server.faults.planFault({
    id: EnMid.MID_NC_JOIN_FIVE_GROUP_RANK,
    lost: 'request',
    times: 99,
  });
  await runUntilSettled(run, space().gotoNextStage());
  const { userSpaceTravelData: data } = space();
  expect(await runUntilSettled(run, space().requestCompetitionData())).toBe(false);
  expect(data.biStage).toBe(2);
});

test('by touch, a player joins with a tap on the ship, flies, claims the gifts with a double tap, and continues', async () => {
  const run = await start();
  const screen = Entry.require(SpaceCompetitionViewController);
  const textOf = (path: string) => run.find(path)?.component(Label).string;
  // This stored text lacks its closing brace and can't be parsed. The race has to open in spite of
  // it.
  PrefUtils.setString('last_player_score', '{"1":null');
  await run.runUntilShown('entrance_1016');
  run.finger.tap('entrance_1016');
  await run.runUntilShown('join_btn');
  // Forgets errors about downloads that ended when the server was restarted.
  run.logged.length = 0;
  run.tapTwice('lane/ship/hull');
  // The search must be visible before the server has replied.
  expect(run.find('searching')).not.toBeNull();
  await run.runUntilShown('searching');
  // The player has joined, so the window that invites to the race must not appear any more.
  expect(space().userSpaceTravelData.autoPop).toBe(true);
  serverClock.skipped += 10;
  // Waits until every lane of the track is shown, which means that the rivals have been found.
  await run.runUntil(() => run.find('track')?.children.every(({ active }) => active));
  run.finger.tap('race_btn');
  await run.runUntilShown('spacetravel_entrance');
  await run.runUntil(() => !run.find(SCREEN));

  space().addUserScore(12);
  expect(textOf('spacetravel_entrance/clickButton/foot/progressLabel')).toBe('12/100');
  expect(run.find('rankIcon/medal_1')).not.toBeNull();
  expect(run.find('flutter_num')).not.toBeNull();
  const before = diamonds();
  // 12 + 88 = 100 reaches the target exactly.
  space().addUserScore(88);
  await run.runUntilShown('claim_btn');
  // Neither the player's place nor the confetti may appear before the ship has arrived.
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
  // The double tap moves on by one stage, not two, and the new stage starts without points.
  expect([space().userSpaceTravelData.biStage, space().currentScore]).toEqual([2, 0]);
  expect(screen.isViewVisible).toBe(true);
  expect(run.logged).toEqual([]);
});

test('a player who returns to the race sees at once how far the rivals have flown', async () => {
  const run = await startRace();
  run.controller(SpaceCompetitionViewController).open(SpaceOpenType.Button);
  await run.runUntilShown('race_btn');
  run.screen.wait(2);
  // The player is away for 30 hours, during which the rivals go on flying.
  sleepInBackground(run, 30 * 3600);
  await run.runUntil(() => space().rank === 4);
  run.screen.wait(3);
  const ships = run.find('track')?.children.map((lane) => lane.child('ship/hull/points'));
  const points = ships?.map((ship) => ship.component(Label).string);
  // Sorting makes the order of the lanes irrelevant. It compares text, which is enough here
  // because '0' comes before '100'.
  expect(points?.toSorted()).toEqual(['0', '100', '100', '100', '100']);
  // On the last stage, no gift is left as soon as the first three players have arrived. The hint
  // must say so.
  const hint = () => run.find('action/hint')?.component(Label).string;
  expect(hint()).toBe('再合成100次就到站');
  // Replaces the getter to imitate a last stage without gifts. The request after it makes the
  // window update its hint.
  vi.spyOn(space(), 'stageGifts', 'get').mockReturnValue([]);
  await space().requestCompetitionData();
  expect(hint()).toBe('前3名已到，再合成100次去下一站');
});

test('a race that was still open when its run ended is closed when the next run has begun', async () => {
  const run = await startRace();
  const first = space().activityId;
  run.controller(SpaceCompetitionViewController).open(SpaceOpenType.Button);
  await run.runUntilShown(SCREEN);
  // Sleeps until one minute after the event goes offline, with the window still open.
  sleepInBackground(run, (space().activity?.intervalToOffline() ?? 0) + 60);
  // The next run has a higher id, so this waits for the change of runs and not just for the end.
  await run.runUntil(() => space().activityId > first);
  run.screen.wait(2);
  expect(run.find(SCREEN)).toBeNull();
});

test("the event's theme is used after each start until the player has joined the race", async () => {
  const run = await start();
  // Looked up at each call, because the game is opened again between the calls.
  const themes = () => Entry.require(ThemeController);
  const plain = themes().defaultBoardTheme();
  const wornAfterRestart = async () => {
    themes().saveChosenThemeId(plain);
    PlayerManager.forceSync();
    // The plain theme must be saved before the restart. Otherwise the check couldn't tell the
    // event's choice from an old record.
    await runUntilSettled(run, PlayerManager.flush());
    await run.open();
    return themes().chosenBoardThemeId();
  };
  expect(await wornAfterRestart()).toBe('1560019');
  await runUntilSettled(run, space().requestJoinFiveGroup());
  // After joining, the player's own choice of the plain theme survives the start.
  expect(await wornAfterRestart()).toBe(plain);
});
