/*
 * Begins timed things while the game's clock is 20 hours fast, puts the clock back, and checks
 * that each ends after its normal length. An entry of `countdowns` pairs that length with a
 * function that begins the thing and returns its end check; the first test runs every entry with
 * both `ways` of putting the clock back. The second test does the same for the day count and the
 * daily gift. The last test turns to the device's clock: its jump alone must not end a cup or an
 * event, until a server time confirms it.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { itemOf } from '../../content/tables/chain';
import { tree } from '../../content/tables/main-chains';
import {
  isGiftDue,
  returningData,
  takeTodaysGift,
} from '../../src/activities/returning/returning-gifts';
import { runActivities } from '../../src/activities/run-activities';
import { features } from '../../src/app/features';
import { GameBoardBubble } from '../../src/board/model/game-board-bubble';
import { BoardType } from '../../src/board/model/game-board-define';
import { MachineState, MachineType } from '../../src/board/model/item-define';
import { ItemFactory } from '../../src/board/model/item-factory';
import type { ProduceItem } from '../../src/board/model/produce-item';
import { GiftModel, ShopModel } from '../../src/config/models';
import { TickManager } from '../../src/core/tick-manager';
import { clock, host } from '../../src/engine';
import { BalloonController } from '../../src/events/balloon/balloon-controller';
import { ButterFlyController } from '../../src/events/butterfly/butter-fly-controller';
import { ChefController } from '../../src/events/chef/chef-controller';
import type { ChefMachineData } from '../../src/events/chef/chef-machine-data';
import { Form } from '../../src/events/common/payload/carriers';
import { CupController } from '../../src/events/cup/cup-controller';
import { CHALLENGE_TIME, CupId } from '../../src/events/cup/cup-define';
import { DreamActivityController } from '../../src/events/dream/dream-activity-controller';
import { FireflyController } from '../../src/events/firefly/firefly-controller';
import { PetPassCardController } from '../../src/events/pet/pet-pass-card-controller';
import { WorkshopController } from '../../src/events/workshop/workshop-controller';
import { SDKManager } from '../../src/platform/sdk-manager';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { AdGiftBoxController } from '../../src/store/ad-gift-box/ad-gift-box-controller';
import { GiftPackController } from '../../src/store/gift-packs/gift-pack-controller';
import type { Pack } from '../../src/store/gift-packs/pack-define';
import { countPurchase, videoCdCount } from '../../src/store/shop/goods';
import type { Good } from '../../src/store/shop/shop-defines';
import { isSmartTaskDue } from '../../src/tasks/smart-task-handler';
import { TaskType } from '../../src/tasks/task-interface';
import { TaskManager } from '../../src/tasks/task-manager';
import { passHours, reopenAfter, startOffer } from '../support/offer-rules';
import { board, cell, put } from '../support/payload-rules';

/*
 * The game's clock was ahead for some hours, because the device's own was put right while the app
 * slept without a network, and the server has put it back since. What began in those hours must take
 * no longer for it.
 */

const HOURS_AHEAD = 20;
/**
 * Lengths and game timestamps are in seconds. `passHours` and `reopenAfter` take hours, and the
 * device's clock in the last test counts milliseconds.
 */
const HOUR = 3600;
const DAY = 24 * HOUR;

const { EnActivityType: type } = pbMsg;
/**
 * A function, like the two below, so that a check made after the game was reopened doesn't read an
 * object kept from before.
 */
const player = () => PlayerManager.instance.userData;
const petOrders = () =>
  TaskManager.instance
    .getAllDoingTasks(BoardType.MAIN)
    .filter(({ taskType }) => taskType === TaskType.PetLimitTask);
const chefMachine = () =>
  ChefController.instance.userChefData.board!.getMachineData(MachineType.OVEN) as ChefMachineData;

/** How long each thing takes, and what begins it; that returns whether it is over. */
const countdowns: Readonly<Record<string, readonly [seconds: number, begin: () => () => boolean]>> =
  {
    "a producer's rest": [
      4 * HOUR,
      () => {
        const producer = ItemFactory.createItem(itemOf(tree, 5)) as ProduceItem;
        // With nothing left to produce, `recover` begins the rest. A count left above zero would
        // pass for the end of it.
        producer.produceCount = 0;
        producer.recover();
        cell(0).item = producer;
        return () => (cell(0).item as ProduceItem).produceCount > 0;
      },
    ],
    'a bubble': [
      120,
      () => {
        board().addBubble(new GameBoardBubble(put(0, 3)));
        return () => board().gameBubbles.length === 0;
      },
    ],
    'a limit balloon': [
      996,
      () => {
        const { carriers } = BalloonController.instance;
        // A rare carrier falls back to the normal form when its time is up, so the check waits for
        // exactly one normal carrier.
        carriers.put(put(0, 6), Form.Rare);
        return () => carriers.on(board(), Form.Normal).length === 1;
      },
    ],
    'a colour butterfly': [
      900,
      () => {
        const { carriers } = ButterFlyController.instance;
        carriers.put(put(0, 6), Form.Rare);
        return () => carriers.on(board(), Form.Normal).length === 1;
      },
    ],
    'a frenzy': [
      300,
      () => {
        BalloonController.instance.data.lastBingeTs = TickManager.timestamp;
        return () => !BalloonController.instance.binge.isInBinge;
      },
    ],
    'a dish': [
      240,
      () => {
        for (const id of ['1620015', '1620025']) chefMachine().putItem(ItemFactory.createItem(id)!);
        return () => chefMachine().state === MachineState.DONE;
      },
    ],
    "a small order's turn": [
      300,
      () => {
        const orders = player().taskData.getNormalTaskData();
        // The turn is measured from the last accept time, so writing the present time starts a
        // full wait.
        orders.updateTypeAcceptTime(TaskType.SmartTask, TickManager.timestamp);
        return () =>
          isSmartTaskDue(
            9,
            player().taskData.getNormalTaskData().getTypeAcceptTime(TaskType.SmartTask),
          );
      },
    ],
    "the cat's next order": [
      3 * HOUR,
      () => {
        const { data } = PetPassCardController.instance;
        // The wait counts from `lastSendTs`. The check calls `acceptDueTasks` itself: before three
        // hours have passed it adds no order and the count stays 0, afterwards it adds one.
        Object.assign(data, { hadGift: true, lastSendTs: TickManager.timestamp });
        return () => {
          TaskManager.instance.acceptDueTasks(BoardType.MAIN);
          return petOrders().length === 1;
        };
      },
    ],
    "the cat's order": [
      DAY,
      () => {
        // `lastSendTs` is left alone here, so an order is due at once and its own day begins. The
        // check looks for this very order, because another may have taken its place by the end.
        PetPassCardController.instance.data.hadGift = true;
        TaskManager.instance.acceptDueTasks(BoardType.MAIN);
        const [order] = petOrders();
        return () => !petOrders().includes(order!);
      },
    ],
    'a shift of the workshop': [
      900,
      () => {
        const event = WorkshopController.instance;
        event.participate();
        event.tryOpenTask();
        return () => !WorkshopController.instance.workshopData.isTaskOpen();
      },
    ],
    'a swarm of fireflies': [
      180,
      () => {
        cell(0).item = ItemFactory.createItem(itemOf(tree, 5));
        FireflyController.instance.swarm.triggerEvent();
        // The swarm is over only when its event time has ended and the item no longer carries a
        // firefly.
        return () =>
          !FireflyController.instance.swarm.inEventTime && !cell(0).item?.payload.firefly;
      },
    ],
    "a cup's challenge": [
      CHALLENGE_TIME,
      () => {
        CupController.instance.startCupActivity(CupId.SUMMER);
        return () => CupController.instance.userCupData.getCupData(CupId.SUMMER)?.state === 'lost';
      },
    ],
    'the dream': [
      7 * DAY,
      () => {
        DreamActivityController.instance.tryJoinActivity();
        return () => !DreamActivityController.instance.inActivity;
      },
    ],
    'a point of energy': [
      120,
      () => {
        // One point below full begins the refill, so 120 seconds must make it full again.
        player().resData.minusResource(ResourceType.Power, 1);
        return () => player().resData.isPowerFull;
      },
    ],
    "a free video's wait": [
      180,
      () => {
        // Picked by its wait, which has to equal the 180 seconds above.
        const good = ShopModel.modelsArray.find(({ CDTime }) => CDTime === 180) as Good;
        countPurchase(good);
        return () => videoCdCount(good) === 0;
      },
    ],
    'boxes that open for a video': [
      HOUR + 1,
      () => {
        AdGiftBoxController.instance.refresh();
        return () => !AdGiftBoxController.instance.isRunning;
      },
    ],
    "a gift pack's offer": [
      2 * DAY,
      () => {
        const pack = GiftModel.modelsArray.find(({ countdown }) => countdown === 2 * DAY) as Pack;
        player().shopData.setGiftBoxById(pack.id, TickManager.timestamp);
        return () => !GiftPackController.instance.isPackOffered(pack.id);
      },
    ],
  };

beforeEach(() => {
  startOffer([...features], 20);
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  onTestFinished(() => void vi.restoreAllMocks());
  // Some checks count what lies on the board, for example one normal balloon or no bubble, so the
  // test must start with an empty one.
  for (const grid of board().gameBoard.boardGrids) grid.item = null;
  open();
});

const summerCup = {
  ...{ type: type.ACTIVITY_TYPE_CHALLENGE_CUP, activityParam: CupId.SUMMER },
  closesIn: 20 * DAY,
};

/**
 * Has to run again after `reopenAfter`, so that the events are there when the end checks ask for
 * them.
 */
function open(): void {
  const types = [
    ...[type.ACTIVITY_TYPE_BALLOON, type.ACTIVITY_TYPE_BUTTERFLY, type.ACTIVITY_TYPE_CHEF],
    ...[type.ACTIVITY_TYPE_PET, type.ACTIVITY_TYPE_WORKSHOP, type.ACTIVITY_TYPE_FIREFLY],
  ];
  runActivities(...types.map((one) => ({ type: one, closesIn: 20 * DAY })), summerCup);
}

const ways = {
  'in play'() {
    // The game keeps running and is given a time 72,000 seconds below its own.
    TickManager.syncTimestamp(TickManager.timestamp - HOURS_AHEAD * HOUR);
  },
  'while it was closed'() {
    // The game comes back 20 hours earlier than it left, so the start times that it saved lie in
    // its future.
    reopenAfter(-HOURS_AHEAD);
    open();
  },
};

test.each(
  Object.keys(countdowns).flatMap((name) => Object.keys(ways).map((way) => [name, way] as const)),
)('%s is over in its time when the clock was put back %s', (name, way) => {
  const [seconds, begin] = countdowns[name]!;
  passHours(HOURS_AHEAD);
  // Must come between the 20 hours and the correction, so that the start is stamped with the fast
  // time. A bubble begun at T + 20 h would end at T + 20 h + 120 s. With the clock back at T, the
  // test gets only to about T + 121 s, and fails unless the countdown was moved back too.
  const isOver = begin();
  // Without this, a thing that never began would pass the last check.
  expect(isOver()).toBe(false);
  ways[way as keyof typeof ways]();
  clock.step(1.1);
  passHours(seconds / HOUR);
  expect(isOver()).toBe(true);
});

test.each(Object.entries(ways))('a day that began early begins once: put back %s', (_, putBack) => {
  const days = () => player().resData.onlineDay;
  const first = days();
  passHours(HOURS_AHEAD);
  Object.assign(returningData(), { initiate: true });
  takeTodaysGift();
  expect([days() - first, isGiftDue()]).toEqual([1, false]);
  putBack();
  clock.step(1.1);
  // Hours since the row before, days begun since the start, and whether a gift is due. The rows
  // stand 13, 15 and 39 hours after the corrected time: the day that was counted early must not
  // count again in the first two, and the third brings the second day with a new gift.
  for (const [hours, begun, isDue] of [
    [13, 1, false],
    [2, 1, false],
    [24, 2, true],
  ] as const) {
    passHours(hours);
    expect([days() - first, isGiftDue()]).toEqual([begun, isDue]);
  }
});

test('nothing that would be lost ends by the word of the phone alone', () => {
  let device = 5e12;
  // Reads `device` at each call, so raising the variable later moves the device's clock.
  vi.spyOn(clock, 'wallTime').mockImplementation(() => device);
  CupController.instance.startCupActivity(CupId.SUMMER);
  // Leaves ten hours of the challenge, and Chef closes in ten hours too, so a jump of 20 hours
  // passes both ends.
  passHours(CHALLENGE_TIME / HOUR - 10);
  runActivities({ type: type.ACTIVITY_TYPE_CHEF, closesIn: 10 * HOUR }, summerCup);
  const state = () => [
    ChefController.instance.isActivityOpen,
    CupController.instance.userCupData.getCupData(CupId.SUMMER)?.state,
  ];
  const isOn = [true, 'challenging'];
  expect(state()).toEqual(isOn);
  host().events.emit('hide');
  device += HOURS_AHEAD * HOUR * 1000;
  host().events.emit('show');
  clock.step(3);
  clock.step(3);
  // The login no longer counts as today, which shows that the game did take over the jump. Only
  // the losses have to wait.
  expect([TickManager.isTimeToday(TickManager.loginTimestamp), state()]).toEqual([false, isOn]);
  // The server says the same.
  TickManager.syncTimestamp(TickManager.timestamp);
  // The time handed over was the game's own, so the clock didn't move. The confirmation alone lets
  // both ends take effect.
  clock.step(1.1);
  expect(state()).toEqual([false, 'lost']);
});
