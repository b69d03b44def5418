/*
 * Plays the card album through its windows, from the first visit to gifts, wishes, packs and the
 * end of a season. `openAlbum` starts between two seasons and shows the album, while `startSeason`
 * starts within a season and returns helpers that tap and that end it. Tests that plan faults in
 * `fileFaults` also clear them when they finish, because the next test shares that object. Much
 * depends on order: a file is held back or a season ended first, and only then does the player
 * act.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { popupHooks } from '../../src/activities/popups/ports';
import { setTestActivities } from '../../src/activities/set-test-activities';
import {
  CardHistoryViewController,
  ChangeListViewController,
  GiveCardViewController,
} from '../../src/cards/album/album-windows';
import { CardViewController } from '../../src/cards/album/card-view-controller';
import { CARD_ART } from '../../src/cards/face/card-resource-loader';
import { CardGiveController } from '../../src/cards/giving/card-give-controller';
import { CardController } from '../../src/cards/model/card-controller';
import type { CardData } from '../../src/cards/model/card-data';
import { CardGroupSelectType, MAIN_BOX_ITEM } from '../../src/cards/model/card-define';
import type { CardGroupData } from '../../src/cards/model/card-group-data';
import { attachDuringTest } from '../../src/core/stub-port';
import { TickManager } from '../../src/core/tick-manager';
import { bundles, clock, Label, type Node, ToggleGroup, timers } from '../../src/engine';
import { PlayerManager } from '../../src/player/player-manager';
import { playerPorts } from '../../src/player/ports';
import { pbMsg } from '../../src/protocol/messages';
import { StatusBarViewController } from '../../src/ui/status/status-bar-view-controller';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { TabViewController } from '../../src/ui/tabs/tab-view-controller';
import { forcedStep } from '../../tools/bot/follow-guide';
import { visibleNodes } from '../../tools/bot/visible-nodes';
import { fileFaults } from '../support/file-faults';
import { tapRepeatedly } from '../support/play-by-touch';
import { runUntilSettled } from '../support/run-until-settled';
import { GameRun } from './start-game';

const LIVING_ROOM = '1330001';

/** Number of card covers and atlases in memory. */
function countLoadedArt(): number {
  // Without a bundle for this path the result is 0, so the number can show both that loading has
  // begun and that everything has been released.
  const art = bundles.findByPath(`${CARD_ART}/`);
  return (['frame', 'atlas'] as const).flatMap((type) =>
    (art?.paths(type) ?? []).filter((path) => art?.getLoaded(path, type)),
  ).length;
}

const cards = () => CardController.instance;

/**
 * `prepare` runs before the album's tab is unlocked and shown, so the album finds these changes
 * when it opens. The game is handed back once the living room's group has its tile.
 */
async function openAlbum(prepare: (cards: CardController) => void): Promise<GameRun> {
  const run = await GameRun.start();
  onTestFinished(() => run.close());
  // The season begins in one day (86,400 seconds) and ends after two, so none is running when the
  // album opens.
  setTestActivities({
    type: CardController.instance.activityType,
    opensIn: 86_400,
    closesIn: 172_800,
  });
  const { playerData } = PlayerManager.instance.userData;
  playerData.level = 20;
  prepare(CardController.instance);
  run.controller(TabViewController).unlockBarItemAtIndex(TabStage.Card);
  run.controller(TabViewController).showViewController(TabStage.Card);
  await run.runUntil(() => run.controller(CardViewController).view?.tileOf(LIVING_ROOM));
  return run;
}

test("the album's buttons, covers and guide appear as soon as their files can be loaded", async () => {
  onTestFinished(() => fileFaults.clear());
  // Requests for the entrance buttons and the card art fail until the faults are cleared.
  fileFaults.set(/entrybuttons|card_art/, 'lost');
  const run = await openAlbum(({ userCardData }) => {
    userCardData.hadGuide = false;
  });
  // Gives the album ten seconds with failing requests, so that it doesn't pass just because
  // nothing has been loaded yet.
  const end = clock.time + 10;
  await run.runUntil(() => clock.time > end);
  expect([run.find('entrance_2017'), countLoadedArt()]).toEqual([null, 0]);
  // The test doesn't open the album again, so from here on the album itself has to repeat the
  // failed requests.
  fileFaults.clear();
  await run.runUntilShown('entrance_2017');
  await run.runUntil(() => countLoadedArt() > 0);
  await run.runUntil(forcedStep);
});

test("a season's introduction that the player missed appears at the next visit to the album, and shows the result when the season ends", async () => {
  onTestFinished(() => fileFaults.clear());
  const { run, tap, endSeason } = await startSeason();
  // `startSeason` sets this to 1 for an introduction that was seen, and 0 makes it due again.
  cards().userCardData.cardCollect = 0;
  // The window's file comes late, which leaves time to go to another tab while it loads.
  fileFaults.set('card_introduce', { after: 6 });
  const tabs = run.controller(TabViewController);
  tabs.showViewController(TabStage.Room);
  // Without a path, `tap` only lets a second pass.
  await tap();
  tabs.showViewController(TabStage.Card);
  // A hit proves that the introduction was already requested when the player leaves the album.
  // Without it, the test could leave too early and prove nothing.
  await run.runUntil(() => fileFaults.hitCount > 0);
  tabs.showViewController(TabStage.Room);
  // Longer than the file's delay of 6, so a window that still opened over the room would be
  // noticed.
  const end = clock.time + 15;
  await run.runUntil(() => clock.time > end || run.find('card_introduce_view'));
  expect(run.find('card_introduce_view')).toBeNull();
  tabs.showViewController(TabStage.Card);
  await run.runUntilShown('card_introduce_view');
  expect(run.find('match_over_prompt_container')).toBeNull();
  // The introduction is still open here, and has to turn into the result without being opened
  // again.
  await endSeason();
  await run.runUntilShown('match_over_prompt_container');
});

test('a complete group is paid once, and leaving the album releases all its pictures', async () => {
  const run = await openAlbum((cards) => {
    // One copy of each card completes the group.
    for (const { id } of cards.getGroupData(LIVING_ROOM)!.cardDatas) cards.addCard(id);
    cards.getGroupData('1330002')?.setUnlock();
  });
  await run.runUntil(() => countLoadedArt() > 0);
  await run.runUntilShown('group_0/reward_btn');
  run.finger.tap('group_0/reward_btn');
  await run.runUntilShown('card_collect_reward_view/scene/reward_btn');
  // The button grows as it appears, and counts as 0 while it is missing. The taps wait for its
  // full size.
  await run.runUntil(
    () => (run.find('card_collect_reward_view/scene/reward_btn')?.scale ?? 0) >= 1,
  );
  run.tapTwice('card_collect_reward_view/scene/reward_btn');
  await run.tapThroughRewards();
  expect(CardController.instance.getGroupData(LIVING_ROOM)?.isRewarded()).toBe(true);
  // The mark on the tile shows that the album behind the windows has noticed the payment.
  await run.runUntil(() => run.find('group_0/click_btn/done')?.active);

  // The order of the list only changes when the album is opened again, and the pages for each group
  // use the same order.
  run.finger.tap('group_0/click_btn');
  await run.runUntilShown('group_detail_view/panel/close_btn');
  // No button to the left means that this group still comes first, although it has been paid and a
  // second group is unlocked.
  expect(run.find('group_detail_view/panel/left_btn')).toBeNull();
  run.screen.wait(1);
  run.finger.tap('group_detail_view/panel/close_btn');

  await run.runUntilShown('entrance_2017');
  run.finger.tap('entrance_2017');
  await run.runUntil(
    () => run.find('empty_note')?.getComponent(Label)?.string === 'album_no_gifts',
  );
  // Without gifts there is nothing to begin with, so the note about spare cards takes the button's
  // place.
  expect([run.find('begin_btn'), run.find('spare_note')?.active]).toEqual([null, true]);
  run.finger.tap('change_list_view/panel/close_btn');

  run.controller(TabViewController).showViewController(TabStage.Room);
  // Only a count of exactly zero ends the wait, so a single cover that stays in memory fails the
  // test.
  await run.runUntil(() => countLoadedArt() === 0);
});

test('a past season is settled when the player opens the album, even if they just close the window with the result, and the player stays in the main album when the next season begins', async () => {
  const run = await openAlbum((cards) => {
    // The player took part in this season and has never settled it, which is why its result
    // appears as soon as the album opens.
    cards.getMatchData('s0002')?.setJoin();
    cards.getCardData('134001118')?.addCount(3);
  });
  await run.runUntilShown('card_introduce_view/panel/close_btn');
  // Reads the label again at each call, so the open window has to update its number itself.
  const price = () => run.find('reward_count')?.getComponent(Label)?.string;
  expect(price()).toBe('15');
  // This card was bought before the season ended, but its payment arrives only now.
  cards().addCard('134001118');
  // Three copies gave 15, and the fourth adds 5.
  expect(price()).toBe('20');
  // Uses the button that closes the window, not one that accepts the result, and the season has to
  // be settled all the same.
  run.tapTwice('card_introduce_view/panel/close_btn');
  await run.runUntil(() => CardController.instance.getMatchData('s0002')?.isSettled);
  // Settling takes the spare copies: of four, at most one is left.
  expect(CardController.instance.getCardData('134001118')?.count).toBeLessThan(2);

  // The next season starts while the album is open. Its tab appears, but the selection has to stay
  // on the main album.
  setTestActivities({ type: cards().activityType, activityParam: 's0001' });
  await run.runUntilShown('match_select');
  expect(run.find('select_group')?.component(ToggleGroup).selectedIndex).toBe(
    CardGroupSelectType.MAIN,
  );
});

test('a past season that the server reports before the history window has loaded appears in that window', async () => {
  onTestFinished(() => fileFaults.clear());
  const run = await openAlbum((cards) => {
    // Both calls are needed: the player joined the season, and it is already settled, so no result
    // window gets in the way.
    cards.getMatchData('s0002')?.setJoin();
    cards.getMatchData('s0002')?.setSettled();
  });
  // Answers at once that one season was added, while the window's file is still on its way.
  vi.spyOn(cards(), 'addMissingPastSeasons').mockResolvedValue(1);
  fileFaults.set('card_history', { after: 3 });
  // Not awaited, because the window can only load while the game runs in the next line.
  void run.controller(CardHistoryViewController).showViewWithRequestData();
  await run.runUntilShown('card_history_view');
  // The hit proves that the window's file was really held back. Otherwise the season could have
  // arrived after the window without anyone noticing.
  expect([run.find('seasons')?.children.length, fileFaults.hitCount > 0]).toEqual([1, true]);
}, 90_000);

/**
 * Starts a season whose introduction the player has already seen. The player has four copies of a
 * card from the main album, and two copies of a season card.
 */
async function startSeason() {
  // Players who see a season end were away for days, so a window would welcome them back and
  // disturb the test.
  attachDuringTest(popupHooks.cantPopup, () => true);
  const run = await GameRun.start();
  onTestFinished(() => run.close());
  await run.restartWithEvents('cards');
  await run.runUntilShown('tab_bar');
  PlayerManager.instance.userData.playerData.level = 20;
  cards().setupCurMatchData();
  // Marks the introduction as seen. Tests that need it set the value back to 0.
  cards().userCardData.cardCollect = 1;
  cards().getCardData('133000110')?.addCount(4);
  cards().getCardData('134000110')?.addCount(2);
  run.controller(TabViewController).unlockBarItemAtIndex(TabStage.Card);
  const rest = async () => {
    const end = clock.time + 1;
    await run.runUntil(() => clock.time > end);
  };
  // Taps the paths in turn. Each one has to be on the screen with no card animation running, and
  // then gets a second to come to rest. The last rest lets the final tap take effect before the
  // test looks at the result.
  const tap = async (...paths: readonly string[]) => {
    for (const path of paths) {
      await run.runUntil(() => run.find(path) && !run.find('card_animation_view'));
      await rest();
      // Looks for the node again, since it may have moved or been replaced during the rest.
      run.finger.tap(run.find(path) ?? path);
    }
    await rest();
  };
  const endSeason = () => {
    // Moves the game's time just past the end of the season. The empty `tap` then gives the game a
    // second to react.
    TickManager.syncLocalTime(cards().curMatchEndTime + 1);
    return tap();
  };
  await tap('items/card');
  return { run, tap, endSeason };
}

test('players can sort cards in the card pickers and take their choice back, and the album stays as it was', async () => {
  const { run, tap } = await startSeason();
  // Faces also appear outside the picker, so only those count whose grandparent is the list named
  // `cells`.
  const listed = () =>
    visibleNodes('face').filter(({ parent }) => parent?.parent?.name === 'cells');
  const chosen = () => run.find('num')?.component(Label).string;
  await tap('main_select', 'entrance_2033', 'btnBG01', 'sort_default');
  // These are the two cards that `startSeason` gave the player, one from the main album and one
  // from the season.
  expect(listed()).toHaveLength(2);
  await tap('sort_season', 'cells/cell_0', 'cells/cell_0');
  // The player has two copies of the season card, and two taps choose only one of them.
  expect([listed().length, chosen()]).toEqual([1, '1/3']);
  await tap('sort_main', 'cells/cell_0', 'cells/cell_0');
  // The main card has four copies, so here both taps count: 1 + 2 = 3, which fills the choice.
  expect(chosen()).toBe('3/3');
  // A tap on a chosen card and a confirmation take one back, from 3 to 2.
  await tap('held', 'confirm_btn');
  expect(chosen()).toBe('2/3');

  await tap('mat_select_view/panel/close_btn', 'return_btn');
  await run.runUntilShown('card_view');
  // The album behind the pickers still shows the main groups, whatever was sorted in front of it.
  expect(run.controller(CardViewController).view?.tileOf(LIVING_ROOM)).toBeDefined();
  expect(run.logged).toEqual([]);
}, 90_000);

test('if a season ends while the card picker is open, the wish is not granted, and the album settles the season', async () => {
  const { run, tap, endSeason } = await startSeason();
  // The card is chosen before the season ends, so only the confirmation comes too late.
  await tap('entrance_2033', 'select_card', 'cells/cell_0');
  await endSeason();
  await tap('confirmBtn');
  // The late confirmation must not lead to the next window of the wish.
  expect(run.find('matchSelectNode')).toBeNull();
  await tap('card_select_view/panel/close_btn');
  await run.runUntilShown('no_wish');
  await tap('return_btn', 'card_introduce_view/panel/close_btn');
  // The season's tab is gone once the season is settled, and the player is back in the main album.
  expect([cards().getMatchData('s0001')?.isSettled, run.find('match_select'), run.logged]).toEqual([
    true,
    null,
    [],
  ]);
}, 90_000);

test("if a season ends while a group's page is open, its reward and gifts disappear, and the season is settled afterwards", async () => {
  const { run, tap, endSeason } = await startSeason();
  await tap('group_0/click_btn');
  await run.runUntilShown('reward_bg');
  const card = cards().getCardData('134000110') as CardData;
  // Opens the gift window directly on top of the group's page, so that both are affected when the
  // season ends.
  run.controller(GiveCardViewController).showView({ card, from: { x: 0, y: 0 } });
  await run.runUntilShown('give_btn');
  await endSeason();
  await tap();
  // Keeps the names that are still on the screen, so a failure tells which of them remained. The
  // introduction is among them, because it has to wait for the page to close.
  expect(
    ['reward_bg', 'give_btn', 'match_select', 'card_introduce_view'].filter((name) =>
      run.find(name),
    ),
  ).toEqual([]);
  run.controller(GiveCardViewController).hideView();
  // With the gift window and the page closed, nothing holds the settlement back any longer.
  await tap('group_detail_view/panel/close_btn');
  await run.runUntilShown('card_introduce_view');
}, 90_000);

test('an unclaimed gift can no longer be sent again after its season has ended', async () => {
  const { run, endSeason } = await startSeason();
  // Leaves a gift that nobody has claimed, which the list below has to offer again.
  await CardGiveController.instance.giveCards(cards().getCardData('134000110') as CardData);
  // The number of faults is high enough that repeated requests fail as well, until the window
  // offers its button for another try.
  run.server.faults.planFault({
    id: pbMsg.EnMid.MID_NC_GET_CARD_EXCHANGE_RECORD,
    lost: 'reply',
    times: 99,
  });
  run.controller(ChangeListViewController).showView();
  await run.runUntilShown('retry_btn');
  // The retry button isn't tapped. The return to the game alone has to load the list.
  run.server.faults.cancelPlanned();
  // The list of gifts loads again when the player returns to the game, because they may have shared
  // the link meanwhile.
  run.screen.host.events.emit('show');
  await run.runUntilShown('change_cell/give_btn');
  // The player can send the next card from here, too.
  expect(run.find('begin_btn')?.activeInHierarchy).toBe(true);
  // The list stays on the screen if the next request gets no reply.
  run.server.faults.planFault({ id: pbMsg.EnMid.MID_NC_GET_CARD_EXCHANGE_RECORD, lost: 'reply' });
  run.screen.host.events.emit('show');
  // Gives the request without a reply half a minute to fail, so the list isn't just visible
  // because the failure is still to come.
  await runUntilSettled(run, timers.sleep(30));
  expect(run.find('change_cell/give_btn')?.activeInHierarchy).toBe(true);
  await endSeason();
  await run.runUntilShown('match_over');
  // The gift belonged to the season, so its button goes when the result appears.
  expect(run.find('change_cell/give_btn')).toBeNull();
}, 90_000);

test("a season's introduction takes no taps that were meant for the album, and waits until the hourglass is gone", async () => {
  const { run, tap } = await startSeason();
  await tap('group_0/click_btn');
  // Makes the introduction due while the group's page still covers the album.
  cards().userCardData.cardCollect = 0;
  void run.controller(CardViewController).scheduleGuideOrPopups();
  run.finger.tap('group_detail_view/panel/close_btn');
  // A tap every 0.6 seconds keeps the player busy. The window is looked for before each tap,
  // because that tap would otherwise land on it.
  for (const tab of ['main_select', 'match_select', 'main_select', 'match_select']) {
    await runUntilSettled(run, timers.sleep(0.6));
    expect(run.find('card_introduce_view')).toBeNull();
    run.finger.tap(tab);
  }
  // Shows the hourglass, and returns the function that takes it away.
  const hideWaiting = playerPorts.showWaiting();
  // No taps disturb these three seconds, so the hourglass is all that holds the window back.
  await runUntilSettled(run, timers.sleep(3));
  expect(run.find('card_introduce_view')).toBeNull();
  hideWaiting();
  await run.runUntilShown('card_introduce_view');
}, 90_000);

test('the energy for a new card flies from that card', async () => {
  const { run, tap } = await startSeason();
  // The spy only records the calls, and the real animation still runs.
  const fly = vi.spyOn(run.controller(StatusBarViewController), 'showResAnimation');
  await tap('group_0/click_btn', 'slot_0');
  const animationPoint = run.find('slot_0')?.worldPosition;
  // Compares only the starting point, and leaves the other values of the flight open.
  expect(fly).toHaveBeenCalledWith(expect.objectContaining({ animationPoint }));
}, 90_000);

test('a player who taps a card again and again does not give it away by accident', async () => {
  const { run, tap } = await startSeason();
  const { cardDatas } = cards().getGroupData('1340001') as CardGroupData;
  // With two copies, each card has one to spare, so any of them could be given away by a stray
  // tap.
  for (const card of cardDatas) card.count = 2;
  await tap('group_0/click_btn');
  await run.runUntilShown('group_detail_view');
  const card = run.find('card_list')?.children[7] as Node;
  // The position is read once, so the taps keep hitting the same point after a window has covered
  // the card.
  const { x, y } = card.worldPosition;
  // The button for giving the card away appears here.
  await tapRepeatedly(run, { x, y: y - 118 });
  // Shows that the taps did open the card. Otherwise the unchanged counts would prove nothing.
  await run.runUntilShown('give_btn');
  expect(cardDatas.map(({ count }) => count)).toEqual(cardDatas.map(() => 2));
}, 90_000);

test('a pack delivers its card boxes, and shows when it will be available again', async () => {
  const { run, tap } = await startSeason();
  const boxes = () => PlayerManager.instance.userData.unclaimedData.serialization();
  await tap('entrance_2020');
  await run.runUntilShown('pack_0/count_down_bg/count_down');
  const renewal = run.find('pack_0/count_down_bg/count_down')?.component(Label).string;
  // The label has to speak of new stock, not just show a time.
  expect(renewal).toMatch(/后补货$/);
  await tap('pack_0/buy_btn', 'till_pay_btn');
  await run.tapThroughRewards();
  await tap('close_btn');
  // Searches the waiting items as text, so it doesn't matter how deep in the data the box lies.
  expect(JSON.stringify(boxes())).toContain(MAIN_BOX_ITEM);
  expect(run.logged).toEqual([]);
}, 90_000);
