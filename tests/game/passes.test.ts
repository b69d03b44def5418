/*
 * Drives a running game through the life of its passes, by simulated touches and by direct calls
 * to the models and windows, and checks what the player pays, gains and sees. Every test begins
 * with a new run that has the rose event, a player at level 10 and a noted diamond balance, so
 * amounts are differences from that balance. A test typically adds points or buys a track, waits
 * until a named node is on the screen, touches it and then compares bills, diamonds and reward
 * states. The end of a run is simulated by changing the activity in place, and ports are stubbed
 * where a test must decide an answer itself.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { Activity } from '../../src/activities/activity';
import { popupHooks } from '../../src/activities/popups/ports';
import { ClientActivityType } from '../../src/core/button-types';
import { Entry } from '../../src/core/entry';
import { EventManager } from '../../src/core/event-manager';
import { EventName } from '../../src/core/event-name';
import { GameModule } from '../../src/core/game-enum';
import { attachDuringTest, stubSlot } from '../../src/core/stub-port';
import { TickManager } from '../../src/core/tick-manager';
import { TipsManager } from '../../src/core/tips-manager';
import { clock, ListView } from '../../src/engine';
import { CupId } from '../../src/events/cup/cup-define';
import { PassCardController, passOf } from '../../src/passcard/model/pass-card-controller';
import {
  createTicket,
  PassCardViewTriggerType,
  PassReward,
  TrackName,
} from '../../src/passcard/model/pass-define';
import { CellState } from '../../src/passcard/model/pass-record';
import { payIdOf } from '../../src/passcard/model/pass-settings';
import { passes } from '../../src/passcard/model/ports';
import { PassCardRemindViewController } from '../../src/passcard/reminder/remind-view-controllers';
import { isReminderDue, reminders } from '../../src/passcard/reminder/reminders';
import { MainBPController } from '../../src/passcard/task-pass/main-bp-controller';
import { PassRuleViewController } from '../../src/passcard/window/dialog-controllers';
import { passWindowOf } from '../../src/passcard/window/pass-card-view-controller';
import { queueSettledRewardsWindow } from '../../src/passcard/window/show-settled';
import { payWindows } from '../../src/platform/pay/ports';
import { purchase } from '../../src/platform/pay/purchase';
import { decorations } from '../../src/player/decoration-catalog';
import { ownedDecorations } from '../../src/player/decorations';
import { PlayerManager } from '../../src/player/player-manager';
import { playerPorts } from '../../src/player/ports';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { RewardViewController } from '../../src/ui/reward/reward-view-controller';
import { TabBarManager } from '../../src/ui/tabs/tab-bar-manager';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { balanceOf } from '../../tools/bot/board-snapshot';
import { fileFaults } from '../support/file-faults';
import { openBoard, tapRepeatedly } from '../support/play-by-touch';
import { allowOnlyPopups } from '../support/quiet-player';
import { payBillsAndListPrices } from '../support/shopper';
import { GameRun } from './start-game';

/**
 * These three are assigned again before each test. The tests read bills as the list of prices
 * charged so far, so a purchase that went through twice would show up as a second entry.
 */
let run: GameRun;
let bills: number[];
/**
 * The balance that gained() subtracts. The reminder test moves it forward after claiming, so that
 * earlier rewards don't count there.
 */
let atStart: number;

/**
 * A function rather than a constant, because no game is running yet when this module is loaded,
 * and each test starts a new one.
 */
const rose = () => passOf('rose');
/**
 * This is a net change. Diamonds that a test adds itself count as a gain, and diamonds that are
 * spent count against it.
 */
const gained = () => balanceOf(ResourceType.Diamond) - atStart;
/**
 * Adds the whole sum of points from the start up to the level, not the difference from the present
 * points. It therefore lands on the level only if the pass has no points yet, and a second call
 * would overshoot.
 */
const reach = (level: number) => rose().addExpAndUplevel(rose().levels.totalPointsToReach(level));

beforeEach(async () => {
  run = await GameRun.start();
  await run.restartWithEvents('rose');
  // The restriction takes effect at once, and the function that the call returns is run when the
  // test has finished.
  onTestFinished(allowOnlyPopups());
  PlayerManager.instance.userData.playerData.level = 10;
  // The level above is written straight into the player data, so the event is sent by hand to tell
  // the listeners.
  EventManager.dispatch(EventName.UP_LEVEL);
  // Read after the restart and the level change, so that nothing the player receives until then
  // counts as a gain.
  atStart = balanceOf(ResourceType.Diamond);
  bills = payBillsAndListPrices();
});
afterEach(() => run.close());

test('a tap skips the tour of the pass, and double taps buy and claim only once', async () => {
  await run.runUntilShown(`entrance_${ClientActivityType.ROSE_PASS}`);
  run.finger.tap(`entrance_${ClientActivityType.ROSE_PASS}`);
  await run.runUntilShown('pass_card_view');
  run.finger.tap('allMask');
  run.screen.wait(1);
  // If the second tap started another purchase, bills would hold 1200 twice.
  run.tapTwice('middle_pay_btn');
  await run.runUntil(() => run.find('middle_paied_label'));
  run.screen.wait(1);
  await tapRepeatedly(run, 'getAllBtn');
  expect([bills, gained(), !!run.find('collectBtn')]).toEqual([[1200], 20, true]);

  // These 700 diamonds raise gained() from 20 to 720. It ends at 420, so the level costs 300 net.
  // A double tap that bought twice would lower the balance further and lift the pass above level
  // 2.
  PlayerManager.instance.userResData.addResource(ResourceType.Diamond, 700);
  run.tapTwice('unlock_btn');
  await run.runUntilShown('pass_card_unlock_view');
  run.tapTwice('pass_card_unlock_view/panel/buy_btn');
  await run.runUntil(() => run.find('getAllBtn'));
  run.screen.wait(1);
  expect([rose().level, gained()]).toEqual([2, 420]);
});

test('a tap counts for the reward on which the finger was put down, even if the list has scrolled since', async () => {
  passWindowOf('rose').showView();
  await run.runUntilShown('pass_card_view');
  run.finger.tap('allMask');
  run.screen.wait(1);
  // The spy records the calls and still passes them on, so the tip also appears in the game.
  const tip = vi.spyOn(Entry.require(TipsManager), 'show');
  const list = run.find('scroll_view')!.component(ListView);
  // Press and release are separate steps, so that the list can move in between. Item 2 is the
  // third row, which belongs to level 3. If the row were looked up at the release, the tip would
  // name a level further down.
  run.finger.press(list.visibleItems.get(2)!.child('column/normal'));
  list.scrollToIndex(20);
  run.finger.release();
  expect(tip.mock.calls).toEqual([['pass_needs_level', [3]]]);
  // Waits until the pictures of the other rows have loaded.
  await run.runUntil(() => true);
});

// held is the time in seconds for which the second tap stays down. It is added to the 0.3 seconds
// after the first tap, so the two cases release the finger at different moments of the claim.
test.each([
  { second: 'before the chest', held: 0 },
  { second: 'as the chest comes', held: 0.3 },
])('two quick taps on a reward claim it and show no tip: second tap $second', async ({ held }) => {
  reach(2);
  passWindowOf('rose').showView();
  await run.runUntilShown('pass_card_view');
  run.screen.wait(1);
  const tip = vi.spyOn(Entry.require(TipsManager), 'show');
  const cell = run
    .find('scroll_view')!
    .component(ListView)
    .visibleItems.get(0)!
    .child('column/normal');
  run.finger.tap(cell);
  run.screen.wait(0.3);
  run.finger.press(cell);
  run.screen.wait(held);
  run.finger.release();
  await run.tapThroughRewards();
  // Level 2 makes two free rewards claimable. The first is claimed, so exactly one is left, and
  // the second tap must neither claim that one nor be answered with a tip.
  expect([rose().cellsInState(CellState.Claimable).length, tip.mock.calls]).toEqual([1, []]);
});

test("points fly to the pass's card above the board, and a new level opens the window, which claims the reward", async () => {
  Entry.require(TabBarManager).currentTabViewController?.showViewController(TabStage.Board);
  await run.runUntilShown('pass_entrance');
  // Registered before the fault is set, so that the fault is removed even if the test fails
  // halfway.
  onTestFinished(() => fileFaults.clear());
  fileFaults.set('passcard_window', { after: 8 });
  reach(3);
  // The window loads in the background, without an hourglass over the board.
  await run.runUntil(() => run.find('waiting') ?? run.find('butter_fly_upgrade_view'));
  // The wait above ends with whichever node comes first, so an hourglass would still be found
  // here. The hit count shows that loading really was disturbed. Without it, a missing hourglass
  // would prove nothing.
  expect([run.find('waiting'), fileFaults.hitCount > 0]).toEqual([null, true]);
  await run.tapThroughRewards();
  expect([gained(), rose().isHasUnGeted(), run.find('allMask')]).toEqual([2, false, null]);
});

test.each(['rose', 'mainLine'] as const)(
  'a new level of the %s pass that was reached before its card appeared is celebrated after a restart, but only once',
  async (name) => {
    // Looked up at each use, because the game is opened again twice in this test.
    const pass = () => passOf(name);
    PlayerManager.instance.userData.playerData.level = 13;
    // The setup starts just the rose event, so the main pass has to be given its first run here.
    if (name === 'mainLine') MainBPController.instance.beginFirstRun();
    pass().addExpAndUplevel(pass().levels.totalPointsToReach(3));
    // The state is synchronised before the game is opened again, so that the new session starts
    // with the points and with what the player has seen. The popup restriction is set once more
    // for each session.
    const reopen = async () => {
      PlayerManager.forceSync();
      await run.open();
      onTestFinished(allowOnlyPopups());
      await openBoard(run);
    };
    await reopen();
    await run.runUntilShown('butter_fly_upgrade_view');
    // Closes the window without claiming. This leaves a reward that can be claimed but no new
    // level, and the second start must tell these two states apart.
    passWindowOf(name).hideView();
    await reopen();
    run.screen.wait(8);
    expect([pass().isHasUnGeted(), pass().hasNewLevel]).toEqual([true, false]);
    expect(passWindowOf(name).isViewVisible).toBe(false);
  },
);

test("if the player has already seen a new level in the pass, its window doesn't open again by itself", async () => {
  // The hook reads this variable at each call, so setting it to false later lets popups through
  // again without detaching the hook.
  let isEngaged = true;
  attachDuringTest(popupHooks.cantPopup, () => isEngaged);
  Entry.require(TabBarManager).currentTabViewController?.showViewController(TabStage.Board);
  await run.runUntilShown('pass_entrance');
  reach(3);
  run.screen.wait(5);
  const window = passWindowOf('rose');
  const report = vi.fn();
  // Stubbed just before the tap, so that the mock doesn't record earlier reports. The trigger type
  // then shows that the tap opened the window, and not the new level.
  stubSlot(playerPorts, { report });
  run.finger.tap('pass_entrance');
  await run.runUntilShown('pass_card_view');
  const opening = report.mock.calls.find(([event]) => event === TrackName.BpOpen);
  expect(opening?.[1]).toMatchObject({ trigger_type: PassCardViewTriggerType.CLICK });
  window.hideView();
  isEngaged = false;
  // Ends the wait after 8 seconds on the engine clock, or earlier if the window does open.
  const end = clock.time + 8;
  await run.runUntil(() => window.isViewVisible || clock.time >= end);
  expect(window.isViewVisible).toBe(false);
});

test("if the pass's window is closed during a level-up, the rewards can still be claimed", async () => {
  reach(3);
  passWindowOf('rose').showView(true);
  await run.runUntil(() => run.find('butter_fly_upgrade_view'));
  passWindowOf('rose').hideView();
  run.screen.wait(5);
  // Level 3 gives three free rewards. All three must still be there, because closing the window
  // interrupted the celebration before anything was claimed.
  expect(rose().cellsInState(CellState.Claimable)).toHaveLength(3);
});

test("buying a track of another pass or run doesn't disturb a level-up, and the pass leads from a cup to the main board", async () => {
  reach(3);
  const window = passWindowOf('rose');
  window.showView(true);
  await run.runUntil(() => run.find('butter_fly_upgrade_view'));
  // A record with a different activity id. Passed to the main pass, it is a purchase for another
  // pass. Passed to the rose pass, it is a purchase for another run of the same pass.
  const earlier = pbMsg.PassCardData.create({ activityId: '1', levels: 1 });
  for (const pass of [passOf('mainLine'), rose()]) pass.buySuccess(PassReward.Middle, earlier);
  await run.tapThroughRewards();
  expect(rose().isHasUnGeted()).toBe(false);

  const modules = Entry.require(TabBarManager);
  window.hideView();
  // Not awaited, because the next line waits for the visible result: the cup module is active and
  // the curtain is gone.
  void modules.switchBetween(GameModule.Main, GameModule.Cup, CupId.WINTER, TabStage.Room);
  await run.runUntil(() => modules.isInCupModule && !run.find('curtain'));
  window.showView();
  await run.runUntilShown('collectBtn');
  run.finger.tap('collectBtn');
  await run.runUntil(
    () => modules.isInMainModule && run.find('game_board') && !run.find('curtain'),
  );
});

test('after a pass has closed, the reminder sells the missing track, and gives only rewards that are unclaimed', async () => {
  const isDue = () => reminders.filter(isReminderDue).map(({ pass }) => pass);
  reach(10);
  await rose().buyPassCard(PassReward.Middle);
  await run.runUntil(() => rose().getPaied(PassReward.Middle));
  rose().getAllRewards();
  // Everything unlocked so far has been claimed, so from here on gained() measures just what the
  // reminder pays out.
  atStart = balanceOf(ResourceType.Diamond);
  expect(isDue()).toEqual([]);

  // Ends the run now. If the pass had no activity, the change would go to an empty object, and the
  // next check would fail.
  Object.assign(rose().activity ?? {}, { endOpenTime: TickManager.timestamp });
  // The candy pass is at the same level, but reminds players only from a higher one on.
  stubSlot(passes, { candy: { run: () => rose().activity } });
  expect(isDue()).toEqual(['rose']);

  run.controller(PassCardRemindViewController).showView({ name: 'rose' });
  await run.runUntilShown('pass_card_remind_view');
  run.tapTwice('payButton');
  await run.tapThroughRewards();
  // 1200 is the first track and 3000 the one sold by the reminder, billed once despite the double
  // tap. The 155 diamonds come from rewards that were still unclaimed. With nothing left to sell,
  // the reminder is no longer due.
  expect([bills, gained(), isDue()]).toEqual([[1200, 3000], 155, []]);
});

test('after a pass has closed, a tip says that locked rewards cost diamonds, because no more points can be earned', async () => {
  Object.assign(rose().activity ?? {}, { endOpenTime: TickManager.timestamp });
  passWindowOf('rose').showView();
  await run.runUntilShown('pass_card_view');
  run.finger.tap('allMask');
  run.screen.wait(1);
  const tip = vi.spyOn(Entry.require(TipsManager), 'show');
  // No points were added in this test, so the third row is still locked.
  const row = run.find('scroll_view')!.component(ListView).visibleItems.get(2)!;
  const cells = row.children.flatMap(({ children }) => children);
  for (const track of ['normal', 'high']) {
    run.finger.tap(cells.find(({ name }) => name === track)!);
    // Waits until the pictures of the other rows have loaded.
    await run.runUntil(() => true);
    run.screen.wait(1);
  }
  // The free reward needs only diamonds. The paid reward also needs its track, which the player
  // hasn't bought.
  expect(tip.mock.calls.map(([text]) => text)).toEqual([
    'pass_needs_diamonds',
    'pass_needs_both_late',
  ]);
});

test('a track that is bought as the run closes costs and pays what the window showed', async () => {
  reach(3);
  passWindowOf('rose').showView();
  await run.runUntilShown('middle_pay_btn');
  // Counted while the run is still open. At level 3 the track unlocks three rewards.
  const held = rose().rewardsUnlockedBy(PassReward.Middle).length;
  // The run ends while the window still offers the track, so the tap on the buy button leads to
  // the reminder window instead.
  Object.assign(rose().activity ?? {}, { endOpenTime: TickManager.timestamp });
  run.tapTwice('middle_pay_btn');
  await run.runUntilShown('pass_card_remind_view');
  run.tapTwice('payButton');
  await run.tapThroughRewards();
  const { Middle, High } = PassReward;
  expect([bills, held]).toEqual([[1200], 3]);
  // The reminder must sell the track that was tapped at its own price, without adding the higher
  // one.
  expect([rose().getPaied(Middle), rose().getPaied(High)]).toEqual([true, false]);
});

test('a track that is paid for after its run is over pays its rewards at once, even over another window', async () => {
  reach(3);
  const { activity } = rose();
  if (!(activity instanceof Activity)) throw new Error('The rose pass has no run.');
  // Takes the place of the player at the payment window. The run goes offline at the very moment
  // of paying, so the order is placed during the run but the track arrives after it.
  stubSlot(payWindows, {
    async showPaymentWindow() {
      vi.spyOn(activity, 'intervalToOffline').mockReturnValue(0);
      return 'pay';
    },
  });
  run.controller(PassRuleViewController).showView('rose');
  await run.runUntilShown('pass_rule_view');
  await rose().buyPassCard(PassReward.Middle);
  await run.tapThroughRewards();
  expect([gained(), !!run.find('pass_rule_view')]).toEqual([122, true]);
});

test('the final rewards of several events appear in one window, which names the events', async () => {
  const type = pbMsg.EnRewardType.REWARD_TYPE_POWER;
  for (const [amount, name] of [
    [3, '糖果奇遇'],
    [4, '刮刮乐派对'],
  ] as const) {
    // Both calls use the same reward type, so the window adds the amounts up to a single entry of
    // 3 + 4 = 7, and the note lists both names in the order of the calls.
    queueSettledRewardsWindow([pbMsg.RewardItem.create({ type, amount })], name);
  }
  await run.runUntilShown('reward_view');
  const { rewards, note } = run.controller(RewardViewController).view?.param ?? {};
  expect(rewards?.map(({ amount }) => amount)).toEqual([7]);
  expect(note).toContain('“糖果奇遇”“刮刮乐派对”');
});

test('a payment for a track that the player already has is returned in diamonds, and the reward window says so', async () => {
  await rose().buyPassCard(PassReward.Middle);
  await run.runUntil(() => rose().getPaied(PassReward.Middle));
  // Delivers another order for the same track, which the player placed earlier on another phone.
  const itemId = createTicket(payIdOf('rose', PassReward.Middle), rose().runId);
  Entry.require(PassCardController).takePassCard(pbMsg.RewardItem.create({ itemId }));
  await run.runUntilShown('reward_view');
  const { rewards, note } = run.controller(RewardViewController).view?.param ?? {};
  // The track that is billed at 1200 comes back as 120 diamonds.
  expect([rewards?.map(({ amount }) => amount), note]).toEqual([[120], 'pay_refunded']);
});

test("a complete pass gives all avatar frames and name cards that aren't free", async () => {
  reach(30);
  // Buys both paid tracks in one offer. The wait below checks the higher one.
  await rose().buyPassCard(PassReward.Double);
  await run.runUntil(() => rose().getPaied(PassReward.High));
  rose().getAllRewards();
  for (const kind of ['avatarBoxId', 'businessCardId'] as const) {
    const { free, granted } = decorations[kind];
    // The comparison includes the order: first the free decorations, then the granted ones.
    expect(ownedDecorations(PlayerManager.instance.userData, kind)).toEqual([...free, ...granted]);
  }
});

test('if a bought track arrives after its window was closed, a tip says so', async () => {
  const tip = vi.spyOn(Entry.require(TipsManager), 'show');
  passWindowOf('rose').showView();
  await run.runUntilShown('pass_card_view');
  await rose().buyPassCard(PassReward.Middle);
  expect([rose().getPaied(PassReward.Middle), tip.mock.calls]).toEqual([true, []]);
  // Kept as a promise so that the window can be closed in the meantime. Within this test, the name
  // hides the imported purchase function.
  const purchase = rose().buyPassCard(PassReward.High);
  // Closes the window before the purchase is complete, as the start of a new day does.
  passWindowOf('rose').hideView();
  await purchase;
  expect(tip.mock.calls).toEqual([['pass_arrived', ['玫瑰之约', '豪华版']]]);
});

test('the server sells no track for another run, and none that the player already has', async () => {
  // Calls purchase directly instead of buyPassCard, so that an order can name any run, and an
  // offer that the player partly owns.
  const order = (offer: PassReward.Middle | PassReward.Double, runId: string) => {
    const id = payIdOf('rose', offer);
    const rewards = [pbMsg.RewardItem.create({ itemId: createTicket(id, runId) })];
    const good = { id, price: rose().priceOf(offer) ?? 0 };
    return purchase(pbMsg.EnPayPointType.POINT_HOT_SELL, good, { details: '', rewards });
  };
  const runId = String(rose().activity?.id);
  expect(await order(PassReward.Middle, '26')).toBe(false);
  expect(await order(PassReward.Middle, runId)).toBe(true);
  await run.runUntil(() => rose().getPaied(PassReward.Middle));
  // The double offer includes the middle track, which the player now has. It is refused as a
  // whole, and no second bill appears.
  expect([await order(PassReward.Double, runId), bills]).toEqual([false, [1200]]);
});
