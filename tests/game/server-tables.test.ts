/*
 * Runs the game against a server that sends its own configuration tables, and checks their effect
 * on the board, the orders and the tunables. sendTables swaps one feature of the server, restarts
 * it and opens the game again, so a test must save its progress before calling it.
 */
import { expect, onTestFinished, test } from 'vitest';
import { features } from '../../server/features';
import { configuration } from '../../server/features/configuration';
import { publicRoute } from '../../server/messages/feature';
import { LockAreaModel, MainboardModel, MergeItemModel } from '../../src/config/models';
import { tunableIds } from '../../src/config/tunable-ids';
import { tunables } from '../../src/config/tunables';
import { PlayerManager } from '../../src/player/player-manager';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { RoomViewController } from '../../src/rooms/room-view-controller';
import { TaskManager } from '../../src/tasks/task-manager';
import { mainBoard } from '../../tools/bot/board-snapshot';
import { fileFaults } from '../support/file-faults';
import { openBoard } from '../support/play-by-touch';
import { onlyPopups } from '../support/quiet-player';
import { GameRun } from './start-game';

/** Restarts the server so that it sends these tables, and opens the game again. */
async function sendTables(run: GameRun, tables: object): Promise<void> {
  // Copies the configuration feature and replaces its routes, so this server answers with the
  // given tables.
  const sender = {
    ...configuration,
    routes: [publicRoute(pbMsg.NcGameConfig, () => [pbMsg.NsGameConfig.fromObject(tables)])],
  };
  await run.stopServer();
  await run.startServer({
    features: features.map((one) => (one === configuration ? sender : one)),
  });
  await run.open();
}

test('items and orders that disappeared because of a wrong table from the server return with the right one', async () => {
  const run = await GameRun.start(onlyPopups());
  onTestFinished(() => run.close());
  await openBoard(run);
  const orders = () => TaskManager.instance.getSortAllDoingTasks().map(({ taskId }) => taskId);
  const items = () => mainBoard().gameBoard.boardGrids.map(({ item }) => item?.itemId);
  const before = [orders(), items()];
  // The first order's first wanted item is chosen, so that its absence from the tables must also
  // hide that order.
  const [wanted] = TaskManager.instance.getSortAllDoingTasks()[0]?.taskItems ?? [];
  // The second of these items is on every player's board from the start.
  const lost = [wanted?.goodId, String(MainboardModel.modelsArray[0]?.item)];
  const mergeItems = MergeItemModel.modelsArray.filter(({ id }) => !lost.includes(id));
  // Drops the first lock area too, so the wrong tables damage more than the items.
  const lockAreas = LockAreaModel.modelsArray.slice(1);
  PlayerManager.forceSync();

  await sendTables(run, { mergeItems, lockAreas });
  await run.runUntil(() => run.controller(RoomViewController).isRoomShown);
  await openBoard(run);
  expect(items()).not.toEqual(before[1]);
  expect(orders()).not.toContain(before[0]?.[0]);
  expect(run.logged).toEqual([]);
  // Saves while the wrong tables are in use. If the game had thrown the hidden items away, this
  // would make the loss lasting.
  PlayerManager.forceSync();

  // An empty message replaces no tables, so the game uses its own again.
  await sendTables(run, {});
  await openBoard(run);
  expect([orders(), items()]).toEqual(before);
});

test('tables from the server also reach a phone that gets a network only during the login', async () => {
  const run = await GameRun.start(onlyPopups());
  onTestFinished(() => run.close());
  onTestFinished(() => fileFaults.clear());
  // The first requests are lost, and the connection returns once the hit count has passed 2. The
  // tables must still arrive in that same start.
  fileFaults.set(DefaultBaseURL, 'lost', () => fileFaults.hitCount > 2);
  // A tunable travels as a row of the packs table, with its value in `unlockprice`.
  await sendTables(run, { packs: [{ id: tunableIds.startDiamonds, unlockprice: 77 }] });
  expect(tunables.startDiamonds).toBe(77);
});
