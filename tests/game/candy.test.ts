/*
 * Plays the candy race against a server whose replies and clock the tests can disturb, and checks
 * that steps, rooms and prizes are neither lost nor paid twice. Three candies lead from WAITING to
 * SEARCHING, the full list of racers to MATCHING, the last room to END, and a successful claim
 * back to WAITING. The tests prepare a position directly through the controller, then either call
 * it or touch its windows. Server time and game time are moved separately, so a test that needs
 * both must move both. Planned faults stay active until they are used up or cancelled.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { itemIdOf } from '../../content/tables/chain';
import { star } from '../../content/tables/main-chains';
import { DAY } from '../../src/core/calendar-time';
import { Entry } from '../../src/core/entry';
import { GameModule } from '../../src/core/game-enum';
import { PrefUtils } from '../../src/core/pref-utils';
import { TickManager } from '../../src/core/tick-manager';
import { TipsManager } from '../../src/core/tips-manager';
import { clock, Label, timers } from '../../src/engine';
import { CandyController } from '../../src/events/candy/candy-controller';
import { CandyMatchState } from '../../src/events/candy/candy-define';
import {
  CandyPopRewardViewController,
  CandyViewController,
} from '../../src/events/candy/candy-windows';
import { isMainBoardTop } from '../../src/guide/conditions';
import { checkerGuides, checkerNames, GuidePrefKey } from '../../src/guide/guide-defines';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { TabBarManager } from '../../src/ui/tabs/tab-bar-manager';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { followGuideHand, forcedStep, isAwaitingTouch } from '../../tools/bot/follow-guide';
import { fileFaults } from '../support/file-faults';
import { openBoard } from '../support/play-by-touch';
import { serverClock, startGameWithRace } from '../support/quiet-player';
import { runUntilSettled } from '../support/run-until-settled';
import type { GameRun } from './start-game';

const { EnCode, EnMid } = pbMsg;
const { WAITING, SEARCHING, MATCHING, END } = CandyMatchState;

/**
 * These helpers look their object up on each call, so they stay right after a relaunch or the end
 * of a race.
 */
const candy = () => CandyController.instance;
const record = () => candy().candyData.record;
const diamonds = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Diamond);

/** Starts the game, and collects the three candies with which the player joins the race. */
async function startRace(): Promise<GameRun> {
  const run = await startGameWithRace('candy');
  for (let count = 0; count < 3; count++) candy().addCandy();
  await run.runUntil(() => candy().state === SEARCHING);
  // Moves the server ten seconds ahead, after which the standings list four racers and the race
  // can begin.
  serverClock.skipped += 10;
  await run.runUntil(() => candy().matchRoomData.rankList.length === 4);
  return run;
}

/**
 * Walks to this room and collects the free reward of each room. The player has plenty of candy
 * afterwards.
 */
function walkTo(roomId: number): void {
  while (record().currentBuild < roomId) {
    // Rooms can't be skipped, so the walk takes one step at a time. The expectation stops the test
    // here if a step is refused, since the loop would otherwise never end.
    expect(candy().forward(record().currentBuild + 1)).toBe(true);
    candy().claimFreeReward();
    // This goes past the controller, so the pass doesn't count it: after startRace and any walk,
    // the pass still stands at 3. The record holds at most 100 candies, which is why tests that
    // begin with a walk to room 3 can reckon with exactly 100.
    candy().candyData.addCandy(99);
  }
}

test("only a reply of the server can take a player out of the race, and the player's progress remains", async () => {
  const run = await startRace();
  expect(passOf('candy').passCardValue).toBe(3);
  walkTo(2);
  // From room 2, a step to room 4 is refused, and the free reward that walkTo has already
  // collected gives an empty list.
  expect([candy().forward(4), candy().claimFreeReward()]).toEqual([false, []]);
  // The stored text breaks off within its JSON, so the next launch can't read the race from it and
  // needs the server for the standings.
  PrefUtils.setString('candy_match_data', '{"list":7');
  await run.open();
  // Lost messages and a busy server say nothing about the race, so the state stays MATCHING. Only
  // the last two codes are answers about the player's place in it, and they lead back to
  // SEARCHING.
  for (const [fault, state] of [
    [{ lost: 'request', times: 9 }, MATCHING],
    [{ lost: 'reply', times: 9 }, MATCHING],
    [{ code: EnCode.CODE_NET_BUSY }, MATCHING],
    [{ code: EnCode.CODE_ACTIVITY_NOT_JOIN }, SEARCHING],
    [{ code: EnCode.CODE_ACTIVITY_MATCH }, SEARCHING],
  ] as const) {
    // A refresh without a fault comes first, so that the planned fault meets the second one and
    // not a request that was already on its way.
    await runUntilSettled(run, candy().refreshRace());
    run.server.faults?.planFault({ id: EnMid.MID_NC_GET_ACTIVITY_RANK, ...fault });
    expect(await runUntilSettled(run, candy().refreshRace())).toBe(false);
    expect(candy().state, JSON.stringify(fault)).toBe(state);
    // A lost message is planned nine times, more than the refresh may have used up. The rest has
    // to go before the race can recover.
    run.server.faults?.cancelPlanned();
    await run.runUntil(() => candy().state === MATCHING);
    // The progress is compared after each fault, including those that took the player out of the
    // race for a while.
    expect(record()).toMatchObject({ currentBuild: 2, receivedFreeId: [1, 2], candyNum: 100 });
  }
});

test('standings that arrive after the end of their run are not used for the next race', async () => {
  const run = await startRace();
  walkTo(3);
  // Only asked for, not awaited: the reply is still on its way when the next two lines end the
  // run.
  const standings = candy().refreshRace();
  candy().candyData.clearActivityData('1');
  candy().matchRoomData.clearRoomsAndRacers();
  expect(await runUntilSettled(run, standings)).toBe(false);
  // Both values are those of a cleared race, so the late reply has brought nothing back.
  expect([candy().matchRoomData.rankList, record().currentBuild]).toEqual([[], 0]);
});

test('if the replies about a room and a prize are lost before the app is killed, both are still paid once', async () => {
  const run = await startRace();
  async function loseAndKill<T>(id: pbMsg.EnMid, work: () => Promise<T>): Promise<T> {
    // A lost reply means that the server has done its work and the game doesn't know it. The high
    // count outlasts the game's own retries.
    run.server.faults?.planFault({ id, lost: 'reply', times: 99 });
    const result = await runUntilSettled(run, work());
    // The relaunch comes before the faults are cancelled, so no retry of the old launch can still
    // get its reply.
    await run.open();
    run.server.faults?.cancelPlanned();
    return result;
  }
  walkTo(3);
  const occupy = () => candy().occupyRoom(3);
  expect(await loseAndKill(EnMid.MID_NC_OCCUPY_CANDY_ADVENTURE_ROOM, occupy)).toBe('failed');
  // The room's price of 30 has left the 100 candies although the call reported a failure. The
  // repeated call below finds the room held and leaves the 70 alone.
  expect(record().candyNum).toBe(70);
  expect([await runUntilSettled(run, occupy()), record().candyNum]).toEqual(['held', 70]);

  walkTo(7);
  const before = diamonds();
  const claim = () => candy().takeReward();
  expect(await loseAndKill(EnMid.MID_NC_RECEIVE_CANDY_ADVENTURE_REWARD, claim)).toBeNull();
  // The failed claim must not end the race, or the prize could no longer be claimed after the
  // relaunch.
  expect(candy().state).toBe(END);
  // An empty list is a success with nothing more to show, unlike null, which stands for a failed
  // claim.
  expect(await runUntilSettled(run, claim())).toEqual([]);
  // Counted from before the first claim, so a prize that was paid by both calls would show up as
  // more than 3.
  expect([candy().state, diamonds()]).toEqual([WAITING, before + 3]);
  expect(record()).toMatchObject({ currentBuild: 0, receivedFreeId: [], rewardCnt: 1 });
});

test("the game only knows the player's place after the server has seen the last step", async () => {
  const run = await startRace();
  walkTo(7);
  // The save that carries the last step never reaches the server, so the place can't be confirmed
  // yet.
  run.server.faults?.planFault({ id: EnMid.MID_NC_USER_SAVE_DATA, lost: 'request', times: 99 });
  expect(await runUntilSettled(run, candy().confirmFinalPlace())).toBe(false);
  run.server.faults?.cancelPlanned();
  expect(await runUntilSettled(run, candy().confirmFinalPlace())).toBe(true);
});

test.each(['request', 'reply'] as const)(
  "candy that was spent on a room can't pay for a step while the lost %s is retried",
  async (lost) => {
    const run = await startRace();
    walkTo(3);
    // The remaining candy is enough for the room, which costs 30, or for the step, which costs 38,
    // but not for both.
    candy().candyData.minusCandy(50);
    // Brings the reduced balance of 50 to the server before the fault is planned, so that only the
    // room's request is disturbed.
    await runUntilSettled(run, PlayerManager.flush());
    run.server.faults?.planFault({ id: EnMid.MID_NC_OCCUPY_CANDY_ADVENTURE_ROOM, lost, times: 99 });
    expect(await runUntilSettled(run, candy().occupyRoom(3))).toBe('failed');
    // With 30 of the 50 candies taken for the room, 20 are left, too few for the step. This holds
    // even though the game can't know yet whether the server has received the request.
    expect(candy().forward(4)).toBe(false);
    run.server.faults?.cancelPlanned();
    // The end of the retry alone could also mean that it was given up, so the room must be held as
    // well.
    await run.runUntil(
      () => !candy().isRetryingRoomRequest && candy().matchRoomData.heldRooms.length === 1,
    );
    expect(record().candyNum).toBe(20);
    // Brings 20 to exactly 38, the price of the step, which shows that the room was paid only
    // once.
    candy().candyData.addCandy(18);
    expect(candy().forward(4)).toBe(true);
  },
);

test("a room's window shows the prize as the player's own as soon as a retry has got it", async () => {
  const run = await startRace();
  walkTo(3);
  Entry.require(CandyPopRewardViewController).showView(3);
  await run.runUntilShown('expensiveItem');
  const id = EnMid.MID_NC_OCCUPY_CANDY_ADVENTURE_ROOM;
  run.server.faults?.planFault({ id, lost: 'request', times: 99 });
  run.finger.tap('expensiveItem');
  run.finger.tap('candy_pop_reward_view/panel/go_btn');
  // The fault is lifted only after the game has begun to retry, so the room is won by the retry
  // and not by the first request.
  await run.runUntil(() => candy().isRetryingRoomRequest);
  run.server.faults?.cancelPlanned();
  await run.runUntil(() => candy().matchRoomData.heldRooms.length === 1);
  // 100 candies less the price of 30: the open window has to show the new balance without being
  // opened again.
  expect(run.find('detail_num')?.component(Label).string).toBe('70');
  await run.runUntil(() => !run.find('expensiveItem/chosen'));
  expect(run.find('expensiveItem/gone')?.active).toBe(true);
});

test('a player who occupies a room in the second in which the run closes is told that it is over, not that the network failed', async () => {
  const run = await startRace();
  walkTo(3);
  Entry.require(CandyPopRewardViewController).showView(3);
  await run.runUntilShown('expensiveItem');
  // The spy only records; the tips are still shown as usual.
  const tips = vi.spyOn(TipsManager.instance, 'show');
  run.finger.tap('expensiveItem');
  run.finger.tap('candy_pop_reward_view/panel/go_btn');
  // The server passes the end of the run by one second right after the tap, when the window had
  // still offered the room.
  serverClock.skipped += (candy().activity?.intervalToClose() ?? 0) + 1;
  await run.runUntil(() => !run.find('candy_pop_reward_view'));
  run.screen.wait(5);
  expect([candy().canPlay(), candy().matchRoomData.heldRooms]).toEqual([false, []]);
  // The whole list is compared, so a message about the network would fail the test even if it came
  // in addition to the right one.
  expect(tips.mock.calls.map(([key]) => key)).toEqual(['UI_national_end']);
});

test('a claim shows the prize that the server has paid, even if the game expected a better place', async () => {
  const run = await startRace();
  // Both clocks move by the same three days, so the game and the server agree on the time and
  // differ only about the place.
  serverClock.skipped += 3 * DAY;
  TickManager.syncLocalTime(TickManager.timestamp + 3 * DAY);
  walkTo(7);
  expect(candy().getSelfRankId()).toBe(1);
  // The game's own list puts the player first, but the server pays for place 4. The shown rewards
  // have to follow the server.
  expect(await runUntilSettled(run, candy().takeReward())).toEqual(candy().getRankRewards(4));
});

test('a prize that arrives after its claim has failed is still shown', async () => {
  const run = await startRace();
  walkTo(7);
  const id = EnMid.MID_NC_RECEIVE_CANDY_ADVENTURE_REWARD;
  // Two lost replies are enough to make the claim fail, but a later attempt gets through and
  // brings the prize.
  run.server.faults?.planFault({ id, lost: 'reply', times: 2 });
  expect(await runUntilSettled(run, candy().takeReward())).toBeNull();
  await run.tapThroughRewards();
  expect([candy().state, record().rewardCnt]).toEqual([WAITING, 1]);
});

test('with double taps, a player can take a step, claim both rewards of a room, finish, and join the next race', async () => {
  const run = await startRace();
  // A view that doesn't exist gives undefined and isn't idle, so a wait for this also waits for
  // the map to be there.
  const isIdle = () => Entry.require(CandyViewController).view?.isBusy === false;
  // Taps twice each time, so a step, a payment or a claim that isn't protected against a second
  // tap would happen twice.
  async function tap(path: string): Promise<void> {
    await run.runUntilShown(path);
    run.tapTwice(path);
  }
  async function enterRoom(): Promise<void> {
    await run.runUntil(isIdle);
    await tap('matching_layer/go_pulse/go_btn');
    await run.tapThroughRewards();
    // Here a missing view counts as ready, unlike in isIdle.
    await run.runUntil(() => !Entry.require(CandyPopRewardViewController).view?.isBusy);
  }
  candy().candyData.addCandy(99);
  await run.runUntilShown('entrance_1035');
  // Forgets what was logged during the preparation, so that the empty log at the end speaks only
  // for the touches.
  run.logged.length = 0;
  run.finger.tap('entrance_1035');
  await tap('candy_match_rule_view/panel/ok_btn');
  await enterRoom();
  // 3 and 99 candies are cut to 100, and the first step takes 3 of them. A second step by the
  // double tap would change both the room and the count.
  expect(record()).toMatchObject({ currentBuild: 1, receivedFreeId: [1], candyNum: 97 });

  // The player selects the room's prize but doesn't pay for it.
  run.finger.tap('expensiveItem');
  // A point at the left edge, beside the window's panel, closes the window without paying.
  run.finger.tap({ x: 8, y: 700 });
  await run.runUntil(isIdle);
  expect([candy().matchRoomData.heldRooms, run.find('exchange_reward')]).toEqual([[], null]);

  await enterRoom();
  run.finger.tap('expensiveItem');
  await tap('panel/go_btn');
  await run.runUntil(() => run.find('exchange_reward'));
  // Since the first step, 97 - 53 = 44 candies have been spent in all, so a price that was paid
  // twice would show here.
  expect([candy().matchRoomData.ownRacer?.flag, record().candyNum]).toEqual([1, 53]);

  // The rooms between are walked in the data; the last step, to room 7, is again made by touch.
  walkTo(6);
  const before = diamonds();
  await run.runUntil(isIdle);
  await tap('go_pulse/go_btn');
  await tap('candy_finish_view/panel/ok_btn');
  await tap('candy_final_reward_view/panel/ok_btn');
  await run.tapThroughRewards();
  // The last button both claims the prize and joins the next race, so the state passes WAITING and
  // ends at SEARCHING.
  await run.runUntil(() => candy().state === SEARCHING && !run.find('candy_view'));
  expect([diamonds(), record().rankidList]).toEqual([before + 2, [1]]);
  expect(run.logged).toEqual([]);
});

test("if the player closes the map on the way, a room's gift is kept until it is claimed, or paid at the end of the run", async () => {
  const run = await startRace();
  // The step is taken while the map is closed, so the room's free reward is still open when the
  // map appears.
  candy().forward(1);
  Entry.require(CandyViewController).showView();
  await run.runUntilShown('candy_match_rule_view/panel/ok_btn');
  run.finger.tap('candy_match_rule_view/panel/ok_btn');
  await run.tapThroughRewards();
  expect(record().receivedFreeId).toEqual([1]);

  // Unlike walkTo, this loop claims nothing, so the gifts of rooms 2 to 4 are still owed when the
  // run ends.
  while (record().currentBuild < 4) {
    candy().candyData.addCandy(99);
    candy().forward(record().currentBuild + 1);
  }
  TickManager.syncLocalTime(TickManager.timestamp + candy().activity!.intervalToOffline());
  const { unclaimedItemData: box } = PlayerManager.instance.userData.unclaimedData;
  // The owed gifts must land in the box of unclaimed items, where this star is expected exactly
  // once.
  await run.runUntil(() => box.countOf(itemIdOf(star, 3)) === 1);
});

test("after a finished race, the game leads from the board to its prize, but not while the server can't be reached", async () => {
  const run = await startRace();
  walkTo(7);
  // The plan names no message, so it isn't limited to a single kind of request.
  run.server.faults?.planFault({ lost: 'request', times: 999 });
  await openBoard(run);
  candy().addCandy();
  const later = clock.time + 20;
  // Also ends when the map appears, so a map that opens too early fails the check below at once.
  await run.runUntil(() => clock.time > later || run.find('candy_view'));
  // The three candies of startRace and the one above make 4: the pass goes on counting after the
  // race is finished.
  expect([run.find('candy_view'), passOf('candy').passCardValue]).toEqual([null, 4]);
  run.server.faults?.cancelPlanned();
  await run.runUntilShown('candy_view');
});

test('the rules lead to the board if the player opens them on the map', async () => {
  const run = await startRace();
  const map = Entry.require(CandyViewController);
  const pressButton = async () => {
    await run.runUntilShown('candy_match_rule_view/panel/ok_btn');
    // The label has to be read before the tap, because the window is gone afterwards.
    const { string } = run.find('ok_label')?.component(Label) ?? {};
    run.finger.tap('candy_match_rule_view/panel/ok_btn');
    await run.runUntil(() => !run.find('candy_match_rule_view') && !map.view?.isBusy);
    return string;
  };
  map.showView();
  // On the first showing the button only confirms ("got it"). When the player opens the rules from
  // the map, it says "go merge" and leads to the board.
  expect(await pressButton()).toBe('知道了');
  run.finger.tap('rule_btn');
  expect(await pressButton()).toBe('去合成');
  await run.runUntilShown('candy_entrance');
  await run.runUntil(() => !map.isViewVisible);
});

test('on the map, a tap on the start joins the race, and a tap on a later stop shows its room', async () => {
  const run = await startGameWithRace('candy');
  Entry.require(CandyViewController).showView();
  await run.runUntilShown('candy_match_rule_view/panel/ok_btn');
  run.finger.tap('candy_match_rule_view/panel/ok_btn');
  await run.runUntil(() => !run.find('candy_match_rule_view'));
  // The tap on the start has to join the race by itself, as no candies have been added here.
  run.finger.tap('counter');
  await run.runUntil(() => candy().state === SEARCHING);
  await run.runUntilShown('searching_layer');
  serverClock.skipped += 10;
  await run.runUntil(() => candy().matchRoomData.rankList.length === 4);
  run.screen.wait(1);
  expect(run.find('searching_layer'), 'the search must not cover the map').toBeNull();
  run.finger.tap('location_1');
  await run.runUntilShown('candy_pop_reward_view');
});

test("a player gets the prize even if its windows can't be loaded", async () => {
  const run = await startRace();
  onTestFinished(() => fileFaults.clear());
  walkTo(7);
  const before = diamonds();
  // The files stay silent for the whole test, so the prize has to arrive without the windows that
  // need them.
  fileFaults.set('candy_p', 'silent');
  const began = clock.time;
  Entry.require(CandyViewController).showView();
  await run.tapThroughRewards();
  // The limit of 35 seconds allows for the game's waiting for the windows, but not for a wait
  // without end.
  expect([diamonds() > before, clock.time - began < 35]).toEqual([true, true]);
});

test('if the run closes while the map is open, the occupied rooms are paid once', async () => {
  const run = await startRace();
  walkTo(3);
  await runUntilSettled(run, candy().occupyRoom(3));
  const before = diamonds();
  Entry.require(CandyViewController).showView();
  await run.runUntilShown('candy_match_rule_view');
  serverClock.skipped += (candy().activity?.intervalToClose() ?? 0) + 5;
  // Makes the game talk to the server at once, whose clock is now past the closing time.
  PlayerManager.forceSync();
  await run.runUntilShown('candy_final_reward_view');
  // The status bar doesn't count the prize before the reward window has shown it.
  expect([diamonds(), run.find('diamond_label')?.component(Label).string]).toEqual([
    before + 1,
    String(before),
  ]);
  run.finger.tap('candy_final_reward_view/panel/ok_btn');
  await run.tapThroughRewards();
  await run.runUntilShown('candy_over_panel_view');
  // The room's prize is paid, but an unfinished race adds no place to the list.
  expect([diamonds(), run.find('candy_view'), record().rankidList]).toEqual([before + 1, null, []]);
  await run.open();
  // After a relaunch, winding up once more finds nothing to pay, and the diamonds stay the same.
  expect([await runUntilSettled(run, candy().tryWindUpOnOver()), diamonds()]).toEqual([
    [],
    before + 1,
  ]);
});

test("if the run closes while the server doesn't reply, the game gives the room's gift and announces the prizes by mail", async () => {
  const run = await startRace();
  const power = () => run.find('power_label')?.component(Label).string;
  // The free reward of room 1 is left unclaimed, so the end of the run has to give it.
  candy().forward(1);
  candy().candyData.addCandy(99);
  await runUntilSettled(run, candy().occupyRoom(1));
  Entry.require(CandyViewController).showView();
  await run.runUntilShown('candy_match_rule_view');
  const before = power();
  // Stands for a server that is silent for five seconds and then still has no answer. Null is
  // neither a confirmed nor a refused place.
  candy().confirmFinalPlace = () => timers.sleep(5).then(() => null);
  serverClock.skipped += (candy().activity?.intervalToClose() ?? 0) + 5;
  PlayerManager.forceSync();
  await run.runUntilShown('candy_final_reward_view');
  // The status bar doesn't count the gift before the reward window has shown it.
  expect([candy().hasFreeReward, power()]).toEqual([false, before]);
  // The note must mention the mailbox, since the prizes can't be shown in the window without the
  // server.
  expect(run.find('note')?.component(Label).string).toContain('邮箱');
});

test('a player who claims the prize only in the next run is not told that the event is closed', async () => {
  const run = await startRace();
  walkTo(3);
  await runUntilSettled(run, candy().occupyRoom(3));
  candy().hasJoinedActivity.isSet = true;
  // Kept from the first run, so that the next one can be told apart from it.
  const { activityId } = candy();
  const tabs = Entry.require(TabBarManager);
  // Only the module's mark is changed, without entering a cup. That is enough to make the result
  // window hold back.
  tabs.currentGameModule = GameModule.Cup;
  serverClock.skipped += (candy().activity?.intervalToClose() ?? 0) + 5;
  PlayerManager.forceSync();
  await run.runUntil(() => !candy().isActivityOpen);
  const later = clock.time + 5;
  await run.runUntil(() => clock.time > later);
  expect(run.find('candy_final_reward_view'), 'the result must wait for the main game').toBeNull();
  tabs.currentGameModule = GameModule.Main;
  await run.runUntilShown('candy_final_reward_view');
  serverClock.skipped += DAY;
  PlayerManager.forceSync();
  // An open activity alone isn't enough: the id must differ, or the old run could satisfy the
  // wait.
  await run.runUntil(() => candy().isActivityOpen && candy().activityId !== activityId);
  await run.tapThroughRewards();
  run.screen.wait(2);
  expect(run.find('candy_over_panel_view')).toBeNull();
});

test('five guides lead from the first candy to the big reward of the first room', async () => {
  const run = await startRace();
  // The player of this run is past the guides, so the candy guides are marked as unfinished and
  // their start counts are set back to zero.
  for (const name of checkerNames.filter((one) => one.startsWith('Candy'))) {
    PlayerManager.instance.userData.playerData.finishGuides.delete(name);
    PrefUtils.setString(GuidePrefKey.StartCount + checkerGuides[name], '0');
  }
  async function follow(name: keyof typeof checkerGuides): Promise<void> {
    // Gives null as soon as another guide or none is forced, which is how follow() notices that
    // its guide has ended.
    const step = () => (forcedStep()?.configModel.id === checkerGuides[name] ? forcedStep() : null);
    await run.runUntil(step);
    await run.runUntil(() => {
      const shown = step();
      // A tap only counts while the step waits for one, so the hand is followed anew whenever the
      // game is ready for it.
      if (shown && isAwaitingTouch(shown)) followGuideHand(run.finger);
      return !shown;
    });
  }
  Entry.require(TabBarManager).currentTabViewController?.showViewController(TabStage.Board);
  await run.runUntilShown('candy_entrance');
  await run.runUntil(isMainBoardTop);
  run.logged.length = 0;
  candy().addCandy();
  await follow('CandyGetChecker');
  candy().candyData.addCandy(95);
  // Given a place on the screen, the candy has a way to fly, and the card must not look full
  // before it has landed.
  candy().addCandy({ x: 375, y: 800 });
  await runUntilSettled(run, candy().refreshRace());
  run.screen.wait(0.2);
  expect(!!run.find('gototown'), 'the card is full before the last candy has landed').toBe(false);
  await follow('CandyEntranceChecker');
  await run.runUntilShown('candy_match_rule_view/panel/ok_btn');
  run.finger.tap('candy_match_rule_view/panel/ok_btn');
  await follow('CandyMatchChecker');
  await follow('CandyFirstCheckPointChecker');
  await run.tapThroughRewards();
  await follow('CandyWelFreeRewardChecker');
  expect([record().receivedFreeId, run.logged]).toEqual([[1], []]);
});
