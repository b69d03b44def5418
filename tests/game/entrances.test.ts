/*
 * Checks the entrance buttons, the centre button and the VIP cards of the main window in one game
 * that the tests share. `beforeAll` keeps the real event buttons in `ofEvents` and then empties
 * the three button ports, so that a test sees the buttons it puts in itself. Tests move time
 * through `TickManager` and the harness screen, and read the results mainly from visible nodes on
 * the stage. Because the game is shared, a test that changes the player's level has to set it
 * back.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { entranceLooks } from '../../content/art/entrance-looks';
import { ActivityController } from '../../src/activities/activity-controller';
import { ActivityManager } from '../../src/activities/activity-manager';
import { ButtonConfig, type ButtonRow } from '../../src/activities/entrances/button-config';
import { createButtonData } from '../../src/activities/entrances/button-data';
import {
  activityButtons,
  centerButtons,
  featureButtons,
  notificationOffer,
  vipAndAdCards,
} from '../../src/activities/entrances/ports';
import type { PopupName } from '../../src/activities/popups/popup-order';
import { popups } from '../../src/activities/popups/ports';
import { setTestActivities } from '../../src/activities/set-test-activities';
import { testActions } from '../../src/activities/test-actions';
import { ClientActivityType, ClientButtonType } from '../../src/core/button-types';
import { Entry } from '../../src/core/entry';
import { EventManager } from '../../src/core/event-manager';
import { EventName } from '../../src/core/event-name';
import { overrideSlot } from '../../src/core/port';
import { stubSlot } from '../../src/core/stub-port';
import { TickManager, TickTokSecond } from '../../src/core/tick-manager';
import { TipsManager } from '../../src/core/tips-manager';
import { Label, stage } from '../../src/engine';
import { SDKManager } from '../../src/platform/sdk-manager';
import { playerHooks } from '../../src/player/ports';
import { pbMsg } from '../../src/protocol/messages';
import { reasonsAgainstPopups } from '../../src/rooms/screen-obstacles';
import { TestFun } from '../../src/ui/developer/test-fun';
import { MainViewController } from '../../src/ui/main/main-view-controller';
import { RedDotManager, RedDotType, redDots } from '../../src/ui/red-dot-manager';
import type { ViewHarness } from '../../src/ui/view-harness';
import { startAllFeatures } from '../support/content-harness';

const {
  ACTIVITY_TYPE_CANDY: CANDY,
  ACTIVITY_TYPE_CHEF: CHEF,
  ACTIVITY_TYPE_HALLOWEEN: HALLOWEEN,
} = pbMsg.EnActivityType;
const [HOUR, DAY] = [3600, 86_400];
/**
 * A button that may be shown at any time and does nothing when tapped. Tests spread it and replace
 * only the part they examine.
 */
const always = { canShow: () => true, onClickHandle() {} };

let harness: ViewHarness;
let main: MainViewController;
/** The buttons of all live events. The tests replace them with their own. */
let ofEvents: Partial<typeof activityButtons>;

beforeAll(async () => {
  harness = await startAllFeatures();
  // The copy has to be made before the loop below empties the port, because the last test needs
  // the real rules.
  ofEvents = { ...activityButtons };
  for (const port of [featureButtons, activityButtons, centerButtons]) {
    overrideSlot<object>(port, Object.fromEntries(Object.keys(port).map((id) => [id, undefined])));
  }
  // Emits `secondPassed` every second, because the game itself does so only after a login.
  const pass = (...second: [elapsed: number, now: number]) =>
    playerHooks.secondPassed.emit(...second);
  TickManager.registerTickTokListener(TickTokSecond.S, pass, harness);
  main = Entry.require(MainViewController);
  main.showView(undefined);
  // The window loads over several frames, and the tests need its layers.
  await harness.screen.runUntil(() => main.view?.giftPackLayer);
  main.hideWorldMask();
  // Later tests count on level 12: a button from level 12 is usable, and one from level 13 is
  // still locked.
  testActions[TestFun.SetLevel]?.run({ x: 0, y: 0 }, '12');
});
afterAll(() => harness.destroy());

const visibleNodesLike = (pattern: RegExp) =>
  [...stage.root.walk()].filter((node) => pattern.test(node.name) && node.activeInHierarchy);
/**
 * Returns undefined if no visible node has this name or the part is missing, so the tests also use
 * it to check that a button is gone.
 */
const textOn = (name: string, part = 'plate/label') =>
  visibleNodesLike(new RegExp(`^${name}$`))[0]
    ?.find(part)
    ?.component(Label).string;

test('the button of a live event appears, changes and disappears with its run', () => {
  const name = `entrance_${ClientActivityType.CANDY_MATCH}`;
  const heard: string[] = [];
  const offered: boolean[] = [];
  stubSlot(activityButtons, { [ClientActivityType.CANDY_MATCH]: always });
  stubSlot(notificationOffer, { show: (opening) => void offered.push(opening) });
  // The run lasts from day 2 to day 4, counted from `start`.
  const times = { opensIn: 2 * DAY, closesIn: 4 * DAY };
  setTestActivities({ type: CANDY, ...times, activityName: 'a', activityDesc: 'b' });
  const events = EventManager.instance;
  events.addListener(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, () => heard.push('online'));
  events.addListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, () => heard.push('open'));
  const start = TickManager.timestamp;

  // Each row gives a day, the text on the button, the events heard and the offers made by a tap.
  // On day 1.6 the opening is 9.6 hours away, rounded up to 10. On day 2.6 there are 1 day and 9.6
  // hours left, rounded down to 9.
  for (const [days, words, news, offers] of [
    [0.5, undefined, [], []],
    [1.6, '10小时后', ['online'], [true]],
    [2.6, '1天9时', ['open'], []],
    [4.5, '已结束', ['open'], [false]],
    [5.5, undefined, ['online'], []],
  ] as const) {
    // The clock jumps, and the wait then lets the updates that run each second notice the new
    // time.
    TickManager.syncLocalTime(start + days * DAY);
    harness.screen.wait(2.5);
    if (words) harness.finger.tap(name);
    // `splice(0)` empties the lists, so each row sees only what has happened since the row before.
    expect([textOn(name), heard.splice(0), offered.splice(0)]).toEqual([words, news, offers]);
  }
});

test("a long column of buttons can be unfolded and folded by a tap, and a button that throws an error doesn't affect the others", () => {
  const taps: number[] = [];
  const { PIGGY_BANK, LIMIT_GIFT, LEVEL_GIFT, POWER_GIFT, AD_GIFT, HOT_SALE, TAP_ENTER_GROUP } =
    ClientButtonType;
  for (const id of [PIGGY_BANK, LIMIT_GIFT, LEVEL_GIFT, POWER_GIFT, AD_GIFT, HOT_SALE]) {
    stubSlot(featureButtons, { [id]: { ...always, onClickHandle: () => taps.push(id) } });
  }
  // This button fails when it is asked whether it can be shown, and the six others still have to
  // appear and work.
  const canShow = () => {
    throw new Error('broken');
  };
  stubSlot(featureButtons, {
    [TAP_ENTER_GROUP]: { ...always, canShow },
    [ClientButtonType.CUP_RANK]: always,
  });
  // Waits one second after the tap, so that the column has finished moving before the buttons are
  // counted.
  const countAfter = (place?: string | { x: number; y: number }) => {
    if (place) harness.finger.tap(place);
    harness.screen.wait(1);
    return visibleNodesLike(/^entrance_\d+$/).length;
  };
  const few = countAfter();
  // The label gives the number of folded buttons: with four of the six visible it would read '+2'.
  expect(textOn('list_direction', 'pill/more')).toBe(`+${6 - few}`);
  // Unfolds the column, folds it with a tap beside it, unfolds it again and taps a button. That
  // last tap both opens the button and folds the column. The tap beside it must reach no button,
  // so `taps` holds a single entry.
  const places = ['list_direction', { x: 600, y: 400 }, 'list_direction', `entrance_${HOT_SALE}`];
  expect([places.map(countAfter), taps]).toEqual([[6, few, 6, few], [HOT_SALE]]);
  expect(reasonsAgainstPopups()).toEqual([]);
  // Revealing a folded button unfolds the column, which the next check relies on.
  expect(main.revealEntrance(HOT_SALE)?.activeInHierarchy).toBe(true);
  // While the column is unfolded, no pop-up may open.
  expect(reasonsAgainstPopups()).toEqual(['a page holds the screen']);
  // Hiding and showing the window folds the column again.
  main.hideUI();
  main.showUI();
  expect(countAfter()).toBe(few);
});

test.each(['the button', 'the row of rights cards above it'])(
  'a tap on a button at the moment when %s disappears does not open the button that moves into its place',
  (what) => {
    const { PIGGY_BANK, LIMIT_GIFT } = ClientButtonType;
    const taps: number[] = [];
    let isOnSale = true;
    const button = (id: ClientButtonType) => ({ ...always, onClickHandle: () => taps.push(id) });
    stubSlot(featureButtons, {
      [PIGGY_BANK]: { ...button(PIGGY_BANK), canShow: () => isOnSale },
      [LIMIT_GIFT]: button(LIMIT_GIFT),
    });
    // The rights cards appear only if the player can pay, so this puts their row above the
    // buttons.
    const hasPay = vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
    harness.screen.wait(2);
    // Copied while the button still exists, because the taps below aim at this place after it has
    // gone.
    const place = { ...visibleNodesLike(new RegExp(`^entrance_${PIGGY_BANK}$`))[0]!.worldPosition };
    const next = visibleNodesLike(new RegExp(`^entrance_${LIMIT_GIFT}$`))[0]!;
    const { y } = next.worldPosition;
    // In both cases the next button moves up to `place`: either the button there disappears, or
    // the row above makes room for the whole column.
    if (what === 'the button') isOnSale = false;
    else hasPay.mockReturnValue(false);
    // Announces both kinds of change, so that the column reacts in the next frame in either case.
    EventManager.dispatch(EventName.UPDATE_BUTTONS);
    EventManager.dispatch(EventName.HOT_SALE_UPDATE);
    harness.screen.wait(1 / 60);
    // The next button must glide to its new place, not jump.
    expect(next.worldPosition.y - y).toBeLessThan(40);
    // The finger lands 0.1 seconds after the change, too soon for a player to have seen it. One
    // second later, the same tap has to work.
    harness.screen.wait(0.1);
    harness.finger.tap(place);
    expect(taps).toEqual([]);
    harness.screen.wait(1);
    harness.finger.tap(place);
    expect(taps).toEqual([LIMIT_GIFT]);
  },
);

test('if a tap removes a button, the next one glides into its place', () => {
  const { PIGGY_BANK, LIMIT_GIFT } = ClientButtonType;
  let isOnSale = true;
  // The button removes itself while its own tap is still being handled.
  const onClickHandle = () => {
    isOnSale = false;
    EventManager.dispatch(EventName.UPDATE_BUTTONS);
  };
  stubSlot(featureButtons, {
    [PIGGY_BANK]: { ...always, canShow: () => isOnSale, onClickHandle },
    [LIMIT_GIFT]: always,
  });
  harness.screen.wait(2);
  const next = visibleNodesLike(new RegExp(`^entrance_${LIMIT_GIFT}$`))[0]!;
  const { y } = next.worldPosition;
  const rise = (seconds: number) => {
    harness.screen.wait(seconds);
    return next.worldPosition.y - y;
  };
  harness.finger.tap(`entrance_${PIGGY_BANK}`);
  // The whole way is more than 100 units, so a rise below 80 right after the tap means that the
  // button has not jumped to the end.
  expect(rise(0)).toBeLessThan(80);
  expect(rise(1)).toBeGreaterThan(100);
});

test('buttons that can be used come first, beginning with one for each event, and those that open later come last', () => {
  const { BALLOON_PASS, BALLOON_RANK, CANDY_MATCH, SCRATCH, SIGN_IN, SPACE_TRAVEL } =
    ClientActivityType;
  const Type = pbMsg.EnActivityType;
  // The player is at level 12, so buttons from level 13 and 14 are visible but locked, and the one
  // from level 12 can be used.
  const from = (level: number) => ({ ...always, playLevel: () => level });
  stubSlot(activityButtons, { [SIGN_IN]: from(13), [SCRATCH]: from(14), [BALLOON_PASS]: from(12) });
  // Adds to the buttons of the first call. They are not given in the expected order, so the column
  // has to sort them.
  stubSlot(activityButtons, {
    [BALLOON_RANK]: always,
    [CANDY_MATCH]: always,
    [SPACE_TRAVEL]: always,
  });
  setTestActivities(
    ...[CANDY, Type.ACTIVITY_TYPE_BALLOON, Type.ACTIVITY_TYPE_SCRATCH, Type.ACTIVITY_TYPE_SIGN_IN],
    { type: Type.ACTIVITY_TYPE_SPACE_TRAVEL, opensIn: DAY },
  );
  // Returns the button ids from top to bottom, taken from the node names: 'entrance_7' gives 7.
  const line = () =>
    visibleNodesLike(/^entrance_\d+$/)
      .sort((one, other) => other.worldPosition.y - one.worldPosition.y)
      .map(({ name }) => Number(name.split('_')[1]));
  harness.screen.wait(1);
  // A single x value means a single column, so height alone gives the order.
  expect(
    new Set(visibleNodesLike(/^entrance_\d+$/).map(({ worldPosition }) => worldPosition.x)).size,
  ).toBe(1);
  // The balloon event has two buttons. Its second one waits until the candy event has had its
  // first.
  const first = [BALLOON_PASS, CANDY_MATCH, BALLOON_RANK];
  // A folded column shows fewer buttons, so only the beginning of the expected order is compared.
  expect(line()).toEqual([...first, SIGN_IN, SCRATCH, SPACE_TRAVEL].slice(0, line().length));
});

test('a red dot that appears with the new day is also shown on a button that is already visible', () => {
  let isOn = false;
  const redDotType = RedDotType.WeeklyPass;
  stubSlot(redDots, { [redDotType]: () => isOn });
  stubSlot(featureButtons, { [ClientButtonType.WEEKLY_PASS]: { ...always, redDotType } });
  harness.screen.wait(1);
  expect(RedDotManager.getRedDotActive(redDotType)).toBe(false);
  isOn = true;
  // The button is already visible, so its dot has to follow from this event alone. The check comes
  // without any wait.
  EventManager.dispatch(EventName.ACTIVITY_ONLINE_STATUS_CHANGE);
  expect(RedDotManager.getRedDotActive(redDotType)).toBe(true);
});

test('a button shows no red dot before its event opens', () => {
  const id = ClientActivityType.CANDY_MATCH;
  const redDotType = RedDotType.WeeklyPass;
  stubSlot(activityButtons, { [id]: { ...always, redDotType } });
  // The event first opens in an hour and then has been open for an hour. Only in the second case
  // may the button pass on its type of red dot.
  const dots = [HOUR, -HOUR].map((opensIn) => {
    setTestActivities({ type: CANDY, opensIn, closesIn: DAY });
    return createButtonData({ activityType: CANDY, clientActivityType: id }).state()?.redDotType;
  });
  expect(dots).toEqual([RedDotType.None, redDotType]);
});

// With the player at level 12, the first row is locked and the second counts down from a day, of
// which the wait takes a few seconds. After the end, a player who was too low sees no button,
// while one who could take part keeps both the button and the dot.
test.each([
  [13, DAY, RedDotType.None, '13级开'],
  [12, DAY, RedDotType.CandyPassCard, '23时59分'],
  [13, -HOUR, undefined, undefined],
  [12, -HOUR, RedDotType.CandyPassCard, '已结束'],
])(
  'only players who can take part see a red dot: button from level %i, event closes in %i s',
  (level, closesIn, dot, words) => {
    const id = ClientActivityType.CANDY_PASS;
    const redDotType = RedDotType.CandyPassCard;
    stubSlot(activityButtons, { [id]: { ...always, redDotType, playLevel: () => level } });
    setTestActivities({ type: CANDY, opensIn: -DAY, closesIn });
    const button = createButtonData({ activityType: CANDY, clientActivityType: id });
    expect(button.state()?.redDotType).toBe(dot);
    harness.screen.wait(2.5);
    expect(textOn(`entrance_${id}`)).toBe(words);
  },
);

test('the centre button opens the first available event, even if that becomes available later', () => {
  // Keeps the first event unavailable until the test changes the answer.
  const canShow = vi.fn(() => false);
  stubSlot(centerButtons, { [CHEF]: { ...always, canShow }, [HALLOWEEN]: always });
  setTestActivities();
  expect(textOn('center_button', 'title')).toBeUndefined();
  setTestActivities(CHEF, HALLOWEEN);
  // The second event gets the button as long as the first one can't be shown. The third entry of a
  // look is its title.
  expect(textOn('center_button', 'title')).toBe(entranceLooks[`center_${HALLOWEEN}`]?.[2]);
  canShow.mockReturnValue(true);
  // No event announces the change, so the button has to find it by itself within a second.
  harness.screen.wait(1);
  expect(textOn('center_button', 'title')).toBe(entranceLooks[`center_${CHEF}`]?.[2]);
  // An event that has closed must not hide one that can still be played.
  setTestActivities({ type: CHEF, opensIn: -DAY, closesIn: -HOUR }, HALLOWEEN);
  expect(textOn('center_button', 'title')).toBe(entranceLooks[`center_${HALLOWEEN}`]?.[2]);
});

test('a tap on the centre button at the moment when it changes to another event does not open that event', () => {
  const taps: number[] = [];
  let isChefOpen = true;
  stubSlot(centerButtons, {
    [CHEF]: { canShow: () => isChefOpen, onClickHandle: () => taps.push(CHEF) },
    [HALLOWEEN]: { ...always, onClickHandle: () => taps.push(HALLOWEEN) },
  });
  setTestActivities(CHEF, HALLOWEEN);
  harness.screen.wait(2);
  isChefOpen = false;
  EventManager.dispatch(EventName.ACTIVITY_OPEN_STATUS_CHANGE);
  // At this moment the tap may open neither the old event nor the new one. After a further second
  // it opens the new one.
  harness.screen.wait(0.1);
  harness.finger.tap('center_button');
  expect(taps).toEqual([]);
  harness.screen.wait(1);
  harness.finger.tap('center_button');
  expect(taps).toEqual([HALLOWEEN]);
});

test('the centre button ignores taps while it moves across the tab bar', () => {
  const onClickHandle = vi.fn();
  stubSlot(centerButtons, { [HALLOWEEN]: { ...always, onClickHandle } });
  setTestActivities(HALLOWEEN);
  harness.screen.wait(2);
  // Looks up the position for each tap, because the button is moving. If it is not visible, the
  // tap goes to the middle of the stage.
  const tap = () =>
    harness.finger.tap({
      ...(visibleNodesLike(/^center_button$/)[0]?.worldPosition ?? stage.middle),
    });
  main.hideGiftPackLayer(true);
  // Short enough to catch the button on its way. The second tap does the same on the way back.
  harness.screen.wait(0.15);
  tap();
  harness.screen.wait(1);
  main.showUI(true);
  harness.screen.wait(0.1);
  tap();
  expect(onClickHandle).not.toHaveBeenCalled();
  harness.screen.wait(1);
  tap();
  expect(onClickHandle).toHaveBeenCalledOnce();
});

test('no pop-up invites players to an event or a pass in its last ten minutes', () => {
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  // A higher level lets more events and passes send invitations, so more of them are tested.
  testActions[TestFun.SetLevel]?.run({ x: 0, y: 0 }, '22');
  const invitations = (closesIn: number) => {
    // Keeps the numbers only, because an enum object can also hold the names of its values.
    const types = Object.values(pbMsg.EnActivityType).filter((type) => typeof type === 'number');
    setTestActivities(...types.map((type) => ({ type, opensIn: -DAY, closesIn })));
    return Object.keys(popups).filter((name) => {
      // Counts pop-ups that are news and would open now, without opening them.
      const task = popups[name as PopupName];
      return task?.urgency === 'news' && task.predicate();
    });
  };
  // With all events closed an hour ago, these are the invitations that don't depend on a running
  // event.
  const usual = invitations(-HOUR);
  // Ten minutes are 600 seconds. At 601 more than nine further invitations are due, and at 599
  // none.
  expect(invitations(601).length - usual.length).toBeGreaterThan(9);
  expect(invitations(599)).toEqual(usual);
  // The tests share one game, so the level has to go back to 12.
  testActions[TestFun.SetLevel]?.run({ x: 0, y: 0 }, '12');
  vi.restoreAllMocks();
});

test('data of an earlier run are deleted once, when the next run is announced', () => {
  class Rules extends ActivityController {
    readonly activityType = CANDY;
    activityId = 'former';
    drops = 0;
    protected deleteData(): void {
      this.drops++;
      // Takes over the id of the new run, so that the data no longer belong to the former one.
      this.activityId = String(this.activity?.id);
    }
  }
  // At 25 hours before the opening, the run is not announced yet and the old data stay. Two hours
  // later, at 23, it is announced.
  setTestActivities({ type: CANDY, opensIn: DAY + HOUR });
  const rules = harness.entry.getOrCreate(Rules);
  rules.gameStart();
  expect(rules.drops).toBe(0);
  TickManager.syncLocalTime(TickManager.timestamp + 2 * HOUR);
  harness.screen.wait(2);
  // Sends the announcement once more, which must not delete the data a second time.
  ActivityManager.instance.getActivityByType(CANDY)?.dispatchOnlineStatusChange();
  expect(rules.drops).toBe(1);
});

test('every button in the columns has a picture', () => {
  const ids = Object.values(ButtonConfig).flatMap((rows) => rows.map(createButtonData));
  // The piggy bank has several pictures, one for each stage of its savings.
  const looks = ids.map(({ id }) => (id === ClientButtonType.PIGGY_BANK ? 'bank_0' : id));
  // Keeps the looks without a picture, so a failure names them.
  expect(looks.filter((look) => !entranceLooks[look])).toEqual([]);
});

test('the cards for VIP and for skipping videos appear only if the player can pay, with the remaining days', () => {
  const openVip = vi.fn();
  // Two days and five hours are shown as two days, because only whole days count.
  let seconds = 2 * DAY + 5 * HOUR;
  const cards = {
    canSkipAd: () => true,
    vipSecondsLeft: () => seconds,
    openVip,
  };
  stubSlot(vipAndAdCards, { cards: { ...cards, openSkipAd() {} } });
  const hasPay = vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  harness.screen.wait(1);
  expect(textOn('vipButton', 'plate/vipLabel')).toBe('2天');
  // Without any time left, the card shows its name instead of the days, and a tap opens the VIP
  // offer.
  seconds = 0;
  harness.screen.wait(1);
  harness.finger.tap('vipButton');
  expect([textOn('vipButton', 'plate/vipLabel'), openVip.mock.calls.length]).toEqual(['特权卡', 1]);
  hasPay.mockReturnValue(false);
  harness.screen.wait(1);
  expect(visibleNodesLike(/^cardLayer$/)).toEqual([]);
  hasPay.mockReturnValue(true);
  harness.screen.wait(1);
  expect(visibleNodesLike(/^cardLayer$/)).toHaveLength(1);
});

// Must be the last test, because it opens windows.
test('on the day after a run, no button is left that only says that the event is over', () => {
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  const tips = vi.spyOn(TipsManager.instance, 'show').mockReturnValue(undefined);
  // Collects the events whose button is still offered after the end, although a tap on it brings
  // up a tip. An empty array drops a row from the result.
  const vain = Object.values<readonly ButtonRow[]>(ButtonConfig)
    .flat()
    .flatMap((row) => {
      // Rows without an activity type don't belong to an event and have no run that could end.
      if (!('activityType' in row)) return [];
      setTestActivities({ type: row.activityType, closesIn: -HOUR });
      const run = ActivityManager.instance.getActivityByType(row.activityType);
      // Uses the real rules kept by `beforeAll`, because the port itself has been emptied.
      const rules = ofEvents[row.clientActivityType];
      if (!run || !rules?.canShow(run)) return [];
      // Forgets the tips of earlier buttons, so that the count belongs to this one alone.
      tips.mockClear();
      rules.onClickHandle(run);
      return tips.mock.calls.length > 0 ? ClientActivityType[row.clientActivityType] : [];
    });
  vi.restoreAllMocks();
  expect(vain).toEqual([]);
});
