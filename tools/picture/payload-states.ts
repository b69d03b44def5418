/*
 * Fills the main board with items that carry payloads, and offers states that trigger the moments
 * of a payload event. `payloadStates` takes a function instead of a controller, so the controller
 * is looked up only when a state runs, and the states can be defined before a game has started.
 */
import { itemIdOf } from '../../content/tables/chain';
import { dessert, flower, fruit } from '../../content/tables/main-chains';
import { announceChangeAndDiscoveries } from '../../src/board/model/board-change';
import { BoardController } from '../../src/board/model/board-controller';
import type { BoardData } from '../../src/board/model/board-data';
import { ItemFactory } from '../../src/board/model/item-factory';
import { EventManager } from '../../src/core/event-manager';
import { PayloadForm } from '../../src/events/common/payload/carriers';
import type { PayloadEventController } from '../../src/events/common/payload/payload-event-controller';
import { playSeconds, waitForWindow } from './open-game';
import type { SceneContext } from './scene';

/**
 * Fills the main board, and puts a payload (event points that an item carries) on one item in
 * `every`. One of the payloads is rare.
 */
export function fillBoardWithPayloads({ carriers }: PayloadEventController, every = 4): BoardData {
  const board = BoardController.getCurBoardData() as BoardData;
  for (const [index, grid] of board.gameBoard.boardGrids.entries()) {
    const chain = [flower, fruit, dessert][index % 3] ?? flower;
    // Every fifth cell stays empty. Cell 32 gets a dessert with number 3, since 32 % 3 is 2 and 32
    // % 4 is 0.
    const item = index % 5 === 4 ? null : ItemFactory.createItem(itemIdOf(chain, 3 + (index % 4)));
    grid.item = item;
    // The rare payload needs an `every` that divides 32, such as 4 or 1.
    if (item && index % every === 0)
      carriers.putPayloadOn(item, index === 32 ? PayloadForm.Rare : PayloadForm.Normal);
  }
  announceChangeAndDiscoveries(board);
  return board;
}

/** The states that the scenes of the balloon and the butterfly share. */
export const payloadStates = (event: () => PayloadEventController) => ({
  board: () => fillBoardWithPayloads(event()),
  async bingeStart(context: SceneContext) {
    // The board is filled while the arguments are evaluated, so listeners already find a payload
    // on each item.
    EventManager.dispatch(
      event().settings.bingeComeEvent,
      fillBoardWithPayloads(event(), 1).boardType,
    );
    await waitForWindow(context);
  },
  bingeEnd: () => event().hooks.bingeEnding.emit(),
  async rareArrival(context: SceneContext) {
    // Refills the board first, because the rare carrier is searched for on it.
    const [cell] = event().carriers.carriersOn(fillBoardWithPayloads(event()), PayloadForm.Rare);
    if (cell) event().hooks.born.emit(cell.grid, PayloadForm.Rare);
    await playSeconds(context, 0.6);
  },
  caught: () => event().hooks.collected.emit({ points: 12, isRare: true }),
});
