/*
 * Plays the jigsaw event in a running game with a test server: placing pieces, finishing pictures,
 * opening boxes, and giving pieces away by link. The tests act by touch or call the controllers
 * directly, and mostly compare the number of unplaced pieces before and after. Giver and friend
 * use the same run one after the other: `changeToFriend` replaces the stored player, while the
 * server still knows what the giver did. The link travels between them through the recorded calls
 * of the mocked `share`. Planned server faults stand for refusals and lost messages.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { Calendar } from '../../server/calendar';
import { linkOpened } from '../../src/activities/deep-links/ports';
import { PopupJudge } from '../../src/activities/popups/popup-judge';
import { announceChangeAndDiscoveries } from '../../src/board/model/board-change';
import { ItemFactory } from '../../src/board/model/item-factory';
import { putItemInBoard } from '../../src/board/model/move-items';
import { ThemeViewController } from '../../src/board/view/screens/theme/theme-view-controller';
import { Entry } from '../../src/core/entry';
import { PrefUtils } from '../../src/core/pref-utils';
import { TipsManager } from '../../src/core/tips-manager';
import { clock, ListView, ScrollView, Sprite, timers } from '../../src/engine';
import { JigsawController } from '../../src/events/jigsaw/jigsaw-controller';
import { ActivityTriggerType, BOX_ITEM, GiveViewType } from '../../src/events/jigsaw/jigsaw-define';
import {
  findGiftOrExplain,
  giveAwayByLink,
  receiveJigsaw,
} from '../../src/events/jigsaw/jigsaw-gifts';
import {
  GiveJigsawViewController,
  JigsawViewController,
} from '../../src/events/jigsaw/jigsaw-windows';
import { isGuideRunning } from '../../src/guide/guide-gates';
import { PrivacyAgreedKey } from '../../src/platform/consent';
import { type LaunchQuery, sanitizeQuery } from '../../src/platform/launch-options';
import { PlatformManager } from '../../src/platform/platform-manager';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { type Login, storedLogin } from '../../src/player/stored-login';
import { pbMsg } from '../../src/protocol/messages';
import { LoadingManager } from '../../src/ui/loading-manager';
import { balanceOf, mainBoard } from '../../tools/bot/board-snapshot';
import { followGuideHand, forcedStep } from '../../tools/bot/follow-guide';
import { hasWindow } from '../../tools/bot/touch';
import { fileFaults } from '../support/file-faults';
import { createPlayerPastGuides } from '../support/guided-player';
import { setClockAhead } from '../support/play-by-touch';
import { sleepInBackground, startGameWithRace, startWithEvent } from '../support/quiet-player';
import { runUntilSettled } from '../support/run-until-settled';
import { endGame } from './end-game';
import type { GameRun } from './start-game';

const jigsaw = () => JigsawController.instance;
/**
 * Counts only pieces that aren't in the picture yet. Points 1 to 9 each belong to one place, and 0
 * is the piece that fits everywhere.
 */
const held = (point: number) => jigsaw().countUnplacedPieces(point);

async function openJigsawWith(...points: number[]): Promise<GameRun> {
  const run = await startWithEvent('jigsaw', 16);
  onTestFinished(() => run.close());
  // A repeated number gives several copies: `openJigsawWith(4, 4)` adds two pieces 4, so one is
  // left to give away after the other is placed.
  for (const point of points) jigsaw().addJigsawRes(point, 1);
  Entry.require(JigsawViewController).showView(ActivityTriggerType.MainClick);
  await run.runUntilShown('jigsaw_view');
  return run;
}

async function changeToFriend(run: GameRun): Promise<void> {
  await endGame();
  // The old game has to end first, and the friend's preferences have to be stored before the game
  // opens again, so that it starts as the friend. The new player is created on the same server,
  // where the giver's gift is known.
  PrefUtils.clearAll();
  const preferences = await createPlayerPastGuides(run.server.address, 16);
  for (const [key, value] of Object.entries(preferences)) PrefUtils.setString(key, value);
  await run.openAndSkipStory();
  await run.runUntilShown('tab_bar');
}

/** Returns the tip that the game shows if a gift link leads to no gift. */
async function tipFor(run: GameRun, query: LaunchQuery): Promise<unknown> {
  const tips = vi.spyOn(TipsManager.instance, 'show');
  // Null means that no gift was found. If the game shows no tip either, the result is undefined.
  // The spy is restored after each call, so that a tip from one link isn't taken for the answer to
  // the next.
  expect(await runUntilSettled(run, findGiftOrExplain(query))).toBeNull();
  const text = tips.mock.lastCall?.[0];
  tips.mockRestore();
  return text;
}

test('a player can give away a spare piece by sharing its link, and only one friend gets it', async () => {
  const run = await openJigsawWith(4, 4);
  const share = vi.spyOn(PlatformManager.instance.platform, 'share').mockImplementation(() => {});
  run.tapTwice('tray/4');
  run.screen.wait(1);
  // The first tap places one piece 4. The second must not count as a tap on the spare piece, which
  // would open the window for giving it away. Only the separate tap below does that.
  expect([held(4), run.find('give_jigsaw_view')]).toEqual([1, null]);
  run.finger.tap('tray/4');
  await run.runUntilShown('give_btn');
  run.tapTwice('give_btn');
  await run.runUntil(() => !run.find('give_jigsaw_view'));
  // A double tap on the button gives away one piece and shares one link.
  expect([held(4), share.mock.calls.length]).toEqual([0, 1]);
  const query = sanitizeQuery(new URLSearchParams(share.mock.lastCall?.[0].query));
  const { recordId = '' } = query;
  expect(query).toEqual({ activity: 'jigsaw', point: '4', recordId });
  // The record's id consists of 16 characters followed by the id of the event's run. The forged
  // links below depend on this form.
  expect(recordId.slice(16)).toBe(jigsaw().activityId);
  // The giver who opens the link gets neither a gift nor a tip.
  expect(await tipFor(run, query)).toBeUndefined();

  run.finger.tap('record_btn');
  await run.runUntilShown('share_btn');
  run.finger.tap('share_btn');
  // Sharing from the list repeats the same link, so it can't create a second gift.
  expect(share.mock.calls[1]).toEqual(share.mock.calls[0]);

  await changeToFriend(run);
  // Points 0 and 10 lie just outside the range from 1 to 9, and such links are ignored without a
  // tip. A record id whose run is cut off or changed leads to the tip that the activity is
  // offline.
  for (const [forged, text] of [
    [{ point: '10' }, undefined],
    [{ point: '0' }, undefined],
    [{ recordId: recordId.slice(0, 16) }, 'activity_offline'],
    [{ recordId: `${recordId}abc` }, 'activity_offline'],
  ] as const) {
    expect(await tipFor(run, { ...query, ...forged })).toBe(text);
  }
  // The server decides which piece the player gets, not the `point` in the link.
  const options = { query: { ...query, point: '7' } };
  // The same link arrives twice, at launch and when the game is shown. It must still lead to one
  // piece only.
  linkOpened.emit(options, 'Launch');
  linkOpened.emit(options, 'Show');
  await run.runUntilShown('give_jigsaw_view');
  run.tapTwice('claim_btn');
  await run.tapThroughRewards();
  await run.open();
  // The game was opened again before this check, so the piece must have been saved, not just
  // shown.
  expect([held(4), held(7), run.logged]).toEqual([1, 0, []]);

  await changeToFriend(run);
  // This is a third player, who comes too late. The direct call to `receiveJigsaw` skips the
  // search for the gift, and shows that the server refuses as well.
  expect(await tipFor(run, query)).toBe('UI_JIGSAW_SLOW_BIG');
  expect([await runUntilSettled(run, receiveJigsaw(recordId)), held(4)]).toEqual(['gone', 0]);
});

test('the player keeps a piece that the server refuses to send, and a piece for which only the reply was lost is given once and listed', async () => {
  const run = await openJigsawWith(4, 4, 4);
  const tips = vi.spyOn(TipsManager.instance, 'show');
  const id = pbMsg.EnMid.MID_NC_GIVE_JIGSAW;
  run.server.faults?.planFault({ id, code: pbMsg.EnCode.CODE_SYSTEM_ERROR });
  expect([await runUntilSettled(run, giveAwayByLink(4)), held(4)]).toEqual([false, 3]);
  // Unlike the refusal above, the server carries out this request, and only its answers are lost.
  // The giver sees false in both cases, but gets a different tip.
  run.server.faults?.planFault({ id, lost: 'reply', times: 9 });
  expect(await runUntilSettled(run, giveAwayByLink(4))).toBe(false);
  expect(tips.mock.calls).toEqual([['jigsaw_give_refused'], ['jigsaw_give_unheard']]);
  run.server.faults?.cancelPlanned();
  run.finger.tap('tray/4');
  await runUntilSettled(run, PlayerManager.flush());
  // Of three pieces, the refused gift took none, the unheard gift took one, and the tap placed
  // one, which leaves 3 - 1 - 1 = 1.
  expect([held(4), jigsaw().isPlaced(4)]).toEqual([1, true]);
  run.finger.tap('record_btn');
  await run.runUntilShown('share_btn');
  expect(run.find('list')?.getComponent(ListView)?.numItems).toBe(1);
});

test('a piece whose reply was lost is shown when it arrives, and claiming it again says that the player has it', async () => {
  const run = await openJigsawWith(4, 4);
  const share = vi.spyOn(PlatformManager.instance.platform, 'share').mockImplementation(() => {});
  await runUntilSettled(run, giveAwayByLink(4));
  const query = sanitizeQuery(new URLSearchParams(share.mock.lastCall?.[0].query));
  await changeToFriend(run);
  run.server.faults?.planFault({ id: pbMsg.EnMid.MID_NC_RECEIVE_JIGSAW, lost: 'reply', times: 2 });
  // The friend opens the link while the same window is already open, to give away a piece.
  const gifts = Entry.require(GiveJigsawViewController);
  gifts.showViewByType(4, GiveViewType.GiveView);
  await run.runUntilShown('give_btn');
  linkOpened.emit({ query }, 'Show');
  // The link's gift can't use the window while it shows the piece to give away, so it waits until
  // `hideView` frees the window.
  await run.runUntil(() => gifts.hasWaitingGifts);
  gifts.hideView();
  await run.runUntilShown('claim_btn');
  const tips = vi.spyOn(TipsManager.instance, 'show');
  run.finger.tap('claim_btn');
  await run.tapThroughRewards();
  expect([held(4), run.find('give_jigsaw_view')]).toEqual([1, null]);
  // A record that the player has already claimed gives 'gone', just like one that somebody else
  // took. The number of pieces stays 1.
  expect(await runUntilSettled(run, receiveJigsaw(query.recordId ?? ''))).toBe('gone');
  expect([held(4), tips.mock.calls]).toEqual([1, [['UI_wlyc'], ['jigsaw_gift_had']]]);
});

test('a player who returns to the game through a link sees the piece at once, even if the picture is open', async () => {
  const run = await openJigsawWith(4, 4);
  const share = vi.spyOn(PlatformManager.instance.platform, 'share').mockImplementation(() => {});
  await runUntilSettled(run, giveAwayByLink(4));
  await changeToFriend(run);
  Entry.require(JigsawViewController).showView(ActivityTriggerType.MainClick);
  await run.runUntilShown('jigsaw_view');
  linkOpened.emit(
    { query: sanitizeQuery(new URLSearchParams(share.mock.lastCall?.[0].query)) },
    'Show',
  );
  // If the player is dragging something when a slow reply arrives, the window waits until the
  // finger is lifted.
  run.finger.press('jigsaw_view').moveBy(40, 0);
  await run.runUntil(() => Entry.require(GiveJigsawViewController).hasWaitingGifts);
  // Gives the window a second in which it could open too early. Without this wait, the next check
  // would prove little.
  await runUntilSettled(run, timers.sleep(1));
  expect(run.find('give_jigsaw_view')).toBeNull();
  run.finger.release();
  await run.runUntilShown('claim_btn');
  run.finger.tap('claim_btn');
  await run.tapThroughRewards();
  expect([held(4), run.find('jigsaw_view') !== null]).toEqual([1, true]);
});

test('a gift from a run that began while the phone was asleep is offered as soon as the game knows of the run', async () => {
  const run = await startGameWithRace('jigsaw');
  // One hour after the current run goes offline. The calendar is asked for the run shown at that
  // time, because the game itself doesn't know it yet.
  const away = (jigsaw().activity?.intervalToOffline() ?? 0) + 3600;
  const now = Date.now() / 1000;
  const next = Calendar.openingToday(['jigsaw'], now).shownRun(jigsaw().activityType, now + away);
  // While all requests are lost, the game can't learn of the new run, so the link arrives for a
  // run it doesn't know.
  run.server.faults?.planFault({ lost: 'request', times: 999 });
  sleepInBackground(run, away);
  const recordId = `${'a'.repeat(16)}${next?.activityId}`;
  const tips = vi.spyOn(TipsManager.instance, 'show');
  linkOpened.emit({ query: { activity: 'jigsaw', point: '4', recordId } }, 'Show');
  await runUntilSettled(run, timers.sleep(3));
  run.server.faults?.cancelPlanned();
  await run.runUntilShown('give_jigsaw_view');
  // The game must wait for news of the run instead of telling the player that the activity is
  // offline.
  expect(tips).not.toHaveBeenCalled();
});

test("a gift whose window can't be loaded blocks the game for no more than 11 seconds, and is offered later", async () => {
  const run = await startGameWithRace('jigsaw');
  fileFaults.set('jigsaw', 'silent');
  onTestFinished(() => fileFaults.clear());
  const recordId = `${'a'.repeat(16)}${jigsaw().activityId}`;
  linkOpened.emit({ query: { activity: 'jigsaw', point: '4', recordId } }, 'Show');
  await run.runUntil(() => LoadingManager.instance.isWaiting);
  // Measures on the game's clock, from the moment when the game starts to block the player until
  // it stops.
  const begun = clock.time;
  await run.runUntil(() => !LoadingManager.instance.isWaiting);
  expect(clock.time - begun).toBeLessThan(11);
  fileFaults.clear();
  // No second link is sent, so the game must have kept the gift after the window failed to load.
  await run.runUntilShown('give_jigsaw_view');
});

test('a gift that is still waiting when its run closes is cancelled, and no window opens for it', async () => {
  const run = await startGameWithRace('jigsaw');
  jigsaw().addJigsawRes(4, 2);
  const share = vi.spyOn(PlatformManager.instance.platform, 'share').mockImplementation(() => {});
  await runUntilSettled(run, giveAwayByLink(4));
  const query = sanitizeQuery(new URLSearchParams(share.mock.lastCall?.[0].query));
  await changeToFriend(run);
  const gifts = Entry.require(GiveJigsawViewController);
  run.finger.tap('items/board');
  await run.runUntilShown('jigsaw_entrance');
  // This screen keeps the gift's window from opening, so the gift is still waiting when the run
  // closes.
  Entry.require(ThemeViewController).showView();
  linkOpened.emit({ query }, 'Launch');
  await run.runUntil(() => gifts.hasWaitingGifts);
  // The spies start only once the gift is waiting, so they record just what happens to it from
  // here on.
  const [tips, showView] = [vi.spyOn(TipsManager.instance, 'show'), vi.spyOn(gifts, 'showView')];
  // Simulates that the player returns to the game without a link, as happens after a video.
  linkOpened.emit({ query: {} }, 'Show');
  await runUntilSettled(run, timers.sleep(2));
  // The run has to close before the screen is hidden. In the other order, the gift's window could
  // open while the run is still on.
  sleepInBackground(run, (jigsaw().activity?.intervalToClose() ?? 0) + 10);
  Entry.require(ThemeViewController).hideView();
  await run.runUntil(() => !gifts.hasWaitingGifts);
  expect([showView.mock.calls, tips.mock.lastCall]).toEqual([[], ['activity_offline']]);
});

test("while the reply about a gift is missing, the giver can't use its piece in a picture", async () => {
  const run = await openJigsawWith(4, 1, 2, 3, 4, 5, 6, 7, 8, 9);
  run.server.faults?.planFault({ id: pbMsg.EnMid.MID_NC_GIVE_JIGSAW, lost: 'reply', times: 99 });
  expect(await runUntilSettled(run, giveAwayByLink(4))).toBe(false);
  // Places one piece of each number, which completes the picture with the first of the two pieces
  // 4. The last placement returns the reward.
  expect(
    jigsaw()
      .allPieceNumbers.map((point) => jigsaw().placePiece(point))
      .at(-1),
  ).toBe('rewarded');
  // The next picture is empty, so its place 4 is free. The second piece is refused because it may
  // already belong to a friend, although it still counts as held.
  expect([held(4), jigsaw().placePiece(4)]).toEqual([1, 'refused']);
  run.server.faults?.cancelPlanned();
  await runUntilSettled(run, PlayerManager.flush());
  // Once the server can be heard, it confirms the gift, and the piece goes.
  expect(held(4)).toBe(0);
});

test('a picture that is completed by taps is paid once, and the next one starts empty, also on a new device', async () => {
  const run = await openJigsawWith(1, 1, 2, 3, 4, 5, 6, 7, 8);
  const diamonds = balanceOf(ResourceType.Diamond);
  const picture = () => run.find('ghost')?.getComponent(Sprite)?.frame;
  await run.runUntil(picture);
  const first = picture();
  for (let point = 1; point <= 8; point++) run.finger.tap(`tray/${point}`);
  // No piece has been chosen for this place, so the tap does nothing and the wild piece stays in
  // the tray. Pieces with a number go to their place at one tap, but piece 0 needs a second tap
  // that says where.
  run.finger.tap('places/9');
  run.screen.wait(0.3);
  expect(held(0)).toBe(1);
  run.finger.tap('tray/0');
  // The first tap completes the picture. Neither the second one nor the tap on the spare piece 1
  // may place anything while the pictures change, so one piece 1 is left.
  run.tapTwice('places/9');
  run.finger.tap('tray/1');
  await run.tapThroughRewards();
  expect([held(0), held(1), run.find('pieces/5')]).toEqual([0, 1, null]);
  // The frame can be missing while the next picture loads, so this waits for one that exists and
  // differs from the first.
  await run.runUntil(() => picture() && picture() !== first);
  const { pictureIndex } = jigsaw();
  await runUntilSettled(run, PlayerManager.flush());

  // The login is read before the switch and stored again after it, so that the tablet continues
  // with the same player instead of a new one.
  const login = storedLogin.read() as Login;
  await run.closeAndSwitchDevice('tablet');
  PrefUtils.setBool(PrivacyAgreedKey, true);
  storedLogin.store(login);
  await run.open();
  // The difference of 10 diamonds is the reward for one picture. Paying again on the new device
  // would make it larger.
  expect([balanceOf(ResourceType.Diamond) - diamonds, run.logged]).toEqual([10, []]);
  expect(jigsaw().pictureIndex).toBe(pictureIndex);
});

test('a piece can be dragged onto the picture, and the piece that fits everywhere goes where it is dropped', async () => {
  const run = await openJigsawWith(3);
  run.finger.drag('tray/3', 'places/7');
  run.screen.wait(1);
  // Piece 3 was dropped on place 7 but went to place 3, the only one it fits.
  expect([held(3), held(0), jigsaw().isPlaced(3), jigsaw().isPlaced(7)]).toEqual([
    0,
    1,
    true,
    false,
  ]);
  // A drop outside the picture places nothing, so the piece can be dragged again.
  run.finger.drag('tray/0', 'tray/8');
  run.finger.drag('tray/0', 'places/7');
  expect([held(0), jigsaw().isPlaced(7), run.logged]).toEqual([0, true, []]);
});

test("if the picture can't be loaded, its window closes soon, and says so if the player is still looking at it", async () => {
  const run = await startWithEvent('jigsaw', 16);
  onTestFinished(() => run.close());
  onTestFinished(() => fileFaults.clear());
  // Only files of the picture's pieces fail, so the window itself still opens.
  fileFaults.set(/jigsaw_mainview.*pieces/, 'silent');
  const window = Entry.require(JigsawViewController);
  const tips = vi.spyOn(TipsManager.instance, 'show');
  for (const closesItself of [true, false]) {
    window.showView(ActivityTriggerType.MainClick);
    await run.runUntilShown('jigsaw_view');
    if (!closesItself) window.hideView();
    await runUntilSettled(run, timers.sleep(12));
    // The first round shows one tip, because the player waits until the window closes itself. In
    // the second, the player closes it earlier, so the total must stay 1.
    expect([run.find('jigsaw_view') === null, tips.mock.calls.length]).toEqual([true, 1]);
  }
});

test('boxes can be opened as soon as the network returns, even if the run began without one', async () => {
  const run = await startWithEvent('jigsaw', 16);
  onTestFinished(() => run.close());
  run.server.faults?.planFault({
    id: pbMsg.EnMid.MID_NC_JIGSAW_PROB_GROUP,
    lost: 'request',
    times: 99,
  });
  await run.open();
  await runUntilSettled(run, timers.sleep(30));
  expect(jigsaw().areOddsKnown).toBe(false);
  run.server.faults?.cancelPlanned();
  // The game isn't opened again here, so it must still be asking for the odds by itself.
  await run.runUntil(() => jigsaw().areOddsKnown);
});

test("a player who has opened the jigsaw already doesn't get its rules a day later", async () => {
  const run = await startWithEvent('jigsaw', 16, 'JigsawRuleViewTask');
  onTestFinished(() => run.close());
  // Makes sure that the rules would be due, as otherwise their absence at the end would prove
  // nothing.
  expect(PopupJudge.isStillDue('JigsawRuleViewTask')).toBe(true);
  const window = Entry.require(JigsawViewController);
  window.showView(ActivityTriggerType.MainClick);
  await run.runUntilShown('jigsaw_view');
  window.hideView();
  setClockAhead(run, 86_400);
  await runUntilSettled(run, timers.sleep(10));
  expect(run.find('jigsaw_rule_view')).toBeNull();
});

test('lessons lead from the first box to its piece in the picture', async () => {
  const run = await startWithEvent('jigsaw', 16);
  onTestFinished(() => run.close());
  const { finishGuides } = PlayerManager.instance.userData.playerData;
  // The player starts with these lessons finished. They only run if their names are removed.
  for (const name of ['JigsawBoxChecker', 'JigsawPlaceChecker']) finishGuides.delete(name);
  const followUntil = (isDone: () => unknown) =>
    run.runUntil(() => {
      // Each check also plays: it taps where the guide's hand points, then gives the game half a
      // second to react.
      if (followGuideHand(run.finger)) run.screen.wait(0.5);
      return isDone();
    });
  run.finger.tap('items/board');
  await run.runUntilShown('jigsaw_entrance');
  await run.runUntil(() => jigsaw().areOddsKnown);
  const box = ItemFactory.createItem(BOX_ITEM);
  if (box) putItemInBoard(mainBoard(), box, { x: 3, y: 3 });
  // Adds an ordinary piece for the lesson, because the box may only contain the wild piece, which
  // fits everywhere.
  jigsaw().addJigsawRes(5, 1);
  // The box and the piece were added directly to the model, so the game has to be told of them.
  // This comes after both exist.
  announceChangeAndDiscoveries(mainBoard());

  await followUntil(() => run.find('reward_view'));
  await run.tapThroughRewards();
  // With the first point, the player reaches a new level of the pass. The window that shows this
  // must not interrupt the lessons.
  await run.runUntil(() => hasWindow() || forcedStep());
  expect([hasWindow(), forcedStep()?.configId]).toEqual([false, '220071']);
  // The lesson has to scroll a long row of order cards until its target is visible.
  const strip = run.find('task_view')?.component(ScrollView);
  // The wider row leaves enough room to scroll the entrance off the left edge, where its x is
  // negative. An entrance that isn't found counts as out of sight too.
  if (strip?.content) strip.content.width += 1000;
  strip?.scrollTo({ x: 600, y: 0 });
  const isInSight = () => (run.find('jigsaw_entrance')?.worldBounds.x ?? -1) >= 0;
  expect(isInSight()).toBe(false);
  await run.runUntil(isInSight);
  run.screen.wait(0.5);
  // The first entry in `boards` shows that the lesson's piece has been placed. The guide may still
  // be running then, so its end is awaited separately.
  await followUntil(() => jigsaw().activityData.boards.length > 0);
  await run.runUntil(() => !isGuideRunning());
  expect([jigsaw().activityData.boards.length, run.logged]).toEqual([1, []]);
});
