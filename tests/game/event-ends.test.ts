/*
 * Checks that the end of an event's run changes the player's holdings by the same amounts, however
 * the player was away. `leftovers` holds a function for an event that creates unclaimed things,
 * and `ways` holds different routes to the same moment, an hour into the next run. For each route,
 * the test starts a new session, creates the leftovers, opens the books, and lets the route run.
 * The books then give a ledger of what has changed since. The ledgers are compared with one
 * another, so no expected amounts are written down here.
 */
import { expect, test } from 'vitest';
import { type ScheduleName, schedules } from '../../content/calendar';
import { itemIdOf } from '../../content/tables/chain';
import { summerChains } from '../../content/tables/cup-chains';
import { jigsawBox, scratchTicket, snack, star } from '../../content/tables/main-chains';
import type { Activity } from '../../src/activities/activity';
import { ActivityManager } from '../../src/activities/activity-manager';
import { BoardController } from '../../src/board/model/board-controller';
import type { BoardData } from '../../src/board/model/board-data';
import { BoardType } from '../../src/board/model/game-board-define';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import { ItemFactory } from '../../src/board/model/item-factory';
import { wareHouse } from '../../src/board/model/ware-house';
import { BalloonController } from '../../src/events/balloon/balloon-controller';
import { ButterFlyController } from '../../src/events/butterfly/butter-fly-controller';
import { CandyController } from '../../src/events/candy/candy-controller';
import { ChefController } from '../../src/events/chef/chef-controller';
import { machinesOn } from '../../src/events/chef/machine';
import { PayloadForm } from '../../src/events/common/payload/carriers';
import type { PayloadEventController } from '../../src/events/common/payload/payload-event-controller';
import { CupController } from '../../src/events/cup/cup-controller';
import type { CupData } from '../../src/events/cup/cup-data';
import { CupId } from '../../src/events/cup/cup-define';
import { userCups } from '../../src/events/cup/user-cup-data-model';
import { STARTER_BOTTLE } from '../../src/events/firefly/bottles';
import { HalloweenController } from '../../src/events/halloween/halloween-controller';
import { JigsawController } from '../../src/events/jigsaw/jigsaw-controller';
import { MidAutumnController } from '../../src/events/mid-autumn/mid-autumn-controller';
import { topItemId } from '../../src/events/mid-autumn/moon-line';
import { BASE_ITEM_ID } from '../../src/events/mid-autumn/user-mini-board-data-model';
import { ScratchController } from '../../src/events/scratch/scratch-controller';
import { SpaceTravelController } from '../../src/events/space/space-travel-controller';
import { WorkshopController } from '../../src/events/workshop/workshop-controller';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { type PassName, passSettings } from '../../src/passcard/model/pass-settings';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import type { Ledger } from '../../tools/bot/ledger';
import type { Session } from '../../tools/bot/session';
import { startSessionWithEvents } from '../support/event-runs';

const HOUR = 3600;
const cupStars = itemIdOf(summerChains.star, 3);
const kitchen = { tomato: '1620012', broccoli: '1620015', star: '1620077' };

const mainBoard = () => BoardController.boardDatas.get(BoardType.MAIN) as BoardData;

/** Puts the item into the first empty cell. */
function putOnBoard({ gameBoard }: BoardData, itemId: string): GameBoardGrid {
  // The cast hides that `find` gives undefined on a full board. The next line would then throw, so
  // callers need a board with a free cell.
  const cell = gameBoard.boardGrids.find(({ item }) => !item) as GameBoardGrid;
  cell.item = ItemFactory.createItem(itemId);
  // Returns the cell and not the item, because a machine in the kitchen takes its ingredient from
  // a cell.
  return cell;
}

/**
 * Puts the item on the main board, into the box of waiting items, into the warehouse, and on the
 * board of a cup.
 */
function putEverywhere(itemId: string): void {
  // Spreads five items if the warehouse has room: one on each of the two boards, two in the box,
  // and one in the warehouse. The player must already have a first cup, because its board is used
  // without a check.
  putOnBoard(mainBoard(), itemId);
  putOnBoard((userCups().cups[0] as CupData).boardData, itemId);
  PlayerManager.instance.userData.unclaimedData.unclaimedItemData.addItem(itemId, 2);
  // A slot counts as free while its `itemData` is empty. If no open slot is free, the warehouse is
  // skipped without an error.
  const slot = wareHouse.openSlots.find(({ itemData }) => !itemData);
  // A slot keeps the serialized form of an item, not the item object. If no item can be made, the
  // slot stays null, which means empty.
  if (slot) slot.itemData = ItemFactory.createItem(itemId)?.serialization() ?? null;
}

/**
 * Fills whatever empty carriers the event finds on the main board at this moment. Without such
 * carriers the loop does nothing, and the event would have no payloads left over.
 */
const addPayloads = ({ carriers }: PayloadEventController) => {
  for (const { item } of carriers.emptyCarriersOn(mainBoard()))
    carriers.putPayloadOn(item, PayloadForm.Rare);
};

/**
 * For each event, gives the player things that are left over when the run ends. The test itself
 * adds unclaimed rewards of the event's pass.
 */
const leftovers = {
  // The entries are functions, so the controllers are looked up when the test calls them, after
  // its session has started, and not when the module loads.
  balloon: () => addPayloads(BalloonController.instance),
  butterfly: () => addPayloads(ButterFlyController.instance),
  candy: () => CandyController.instance.candyData.addCandy(7),
  chef() {
    const data = ChefController.instance.userChefData;
    const board = data.board as BoardData;
    putOnBoard(board, kitchen.star);
    data.unclaimedItemData.addItem(kitchen.star, 3);
    // These two items match no recipe, so the machine makes waste, which is worth a star, too.
    for (const itemId of [kitchen.tomato, kitchen.broccoli]) {
      // Both ingredients go into the same, first machine. If the board had no machine, the
      // optional chaining would skip `putOnBoard` as well, so the ingredients wouldn't even appear
      // on the board.
      machinesOn(board)[0]?.putItemIn(putOnBoard(board, itemId));
    }
  },
  cup() {
    const cups = CupController.instance;
    // The cup has to be started and selected first, because the pass points and `curCupData` below
    // belong to the current cup.
    cups.startCupActivity(CupId.SUMMER);
    cups.switchCupAndSettle(CupId.SUMMER);
    // The cup gets its pass points here, since the test leaves it out of its own call of
    // `addExpAndUplevel`.
    passOf('cup').addExpAndUplevel(300);
    const { boardData, box } = cups.curCupData as CupData;
    putOnBoard(boardData, cupStars);
    putOnBoard(boardData, itemIdOf(snack, 3));
    box.addItem(cupStars, 2);
  },
  firefly: () => void putOnBoard(mainBoard(), STARTER_BOTTLE),
  halloween: () => HalloweenController.instance.addResourceCount(9),
  jigsaw() {
    putEverywhere(itemIdOf(jigsawBox, 1));
    const event = JigsawController.instance;
    // Gives two of each piece, so that there are duplicates among the leftovers, too.
    for (const point of event.allPieceNumbers) event.addJigsawRes(point, 2);
  },
  midAutumn() {
    const { board, unclaimedData } = MidAutumnController.instance.userMiniBoardData;
    // One of each item goes on the board and four into the box, which makes 15 items of three
    // kinds.
    for (const itemId of [topItemId(), BASE_ITEM_ID, itemIdOf(star, 1)]) {
      putOnBoard(board as BoardData, itemId);
      unclaimedData.addItem(itemId, 4);
    }
  },
  pet: () => putEverywhere(itemIdOf(snack, 3)),
  scratch() {
    putEverywhere(itemIdOf(scratchTicket, 1));
    ScratchController.instance.addCoin(11);
  },
  spaceTravel() {
    const { userSpaceTravelData, target } = SpaceTravelController.instance;
    userSpaceTravelData.addScore(target);
  },
  workshop() {
    const { workshopData } = WorkshopController.instance;
    workshopData.setTaskOpen();
    // Writes the count of finished tasks straight into the record, so that no tasks have to be
    // played.
    workshopData.record.taskCompleteTimes = 12;
  },
} satisfies Partial<Record<ScheduleName, () => void>>;

/**
 * Ways in which a player can be away when a run ends. In each of them, the player finally returns
 * an hour into the next run.
 */
const ways: Record<string, (session: Session, close: number, next: number) => Promise<void>> = {
  // Both arguments are seconds from now. For example, if `close` is 100,000 and `next` is 200,000,
  // the first absence lasts 103,600 and the second 100,000. Together that is 203,600, an hour
  // after `next`.
  async 'looked in on the day after'(session, close, next) {
    await session.closeAndReopenAfter(close + HOUR);
    await session.closeAndReopenAfter(next - close);
  },
  'stayed away': (session, _, next) => session.closeAndReopenAfter(next + HOUR),
  // The app isn't restarted during the long absence: it is hidden, time jumps, and it is shown
  // again. The last 60 seconds are kept for a restart, so the total is again `next` plus an hour.
  async 'left the app asleep'(session, _, next) {
    session.driver.hide();
    session.world.skipTime(next + HOUR - 60);
    session.driver.show();
    await session.closeAndReopenAfter(60);
  },
  // Passes the same times as the first way, but changes the phone between the two absences, after
  // the run has closed and before the next one begins.
  async 'took up a new phone'(session, close, next) {
    await session.closeAndReopenAfter(close + HOUR);
    await session.checkMoveToNewPhone();
    await session.closeAndReopenAfter(next - close);
  },
};

// `satisfies` keeps the exact keys of `leftovers`, so this cast gives the event names that have an
// entry, and each of them becomes a test of its own.
test.each(Object.keys(leftovers) as (keyof typeof leftovers)[])(
  'the end of the %s pays everything that is left over, and the same however the player returns',
  async (name) => {
    const changes: Ledger[] = [];
    for (const comeBack of Object.values(ways)) {
      // Each way gets a new session with the same seed, so that the ways differ in nothing but the
      // absence.
      const session = await startSessionWithEvents({ seed: 5, events: [name] }, 30);
      // Gives the player so much energy that none recovers with time, because recovered energy
      // would change the result.
      PlayerManager.instance.userResData.setResourceByType(ResourceType.Power, 5000);
      // The cup is left out because its points may only be added once it has been started, which
      // its own entry does.
      if (name in passSettings && name !== 'cup') passOf(name as PassName).addExpAndUplevel(300);
      leftovers[name]();
      PlayerManager.forceSync();
      // The books open after the leftovers have been created. Otherwise these things, which nobody
      // has earned, would count as changes.
      session.books.open();
      const before = session.books.holdings();
      const run = ActivityManager.instance.getActivityByType(schedules[name].type) as Activity;
      // The bot's own account of what it must own (its books) reveals everything that is lost
      // meanwhile.
      await comeBack(session, run.intervalToClose(), run.intervalToOffline());
      // Both intervals are worked out before the absence begins, so they count from the moment at
      // which the leftovers were ready.
      changes.push(session.books.changeSince(before));
      await session.end();
    }
    // The first ledger is the standard, and its comparison with itself always succeeds. The other
    // three have to match it.
    for (const change of changes) expect(change).toEqual(changes[0]);
  },
);
