/*
 * Puts the kitchen event into a chosen state for a picture. States with a board go through
 * `enter`, which opens the board window and returns its view. `fill` and `choose` then work on
 * that view: they put ingredients into machines and select a cell without any taps. The states for
 * the rules and the pass card open their windows directly, without `enter`.
 */
import { itemIdOf } from '../../../content/tables/chain';
import { baked, chefChains } from '../../../content/tables/chef-board';
import { MachineType } from '../../../src/board/model/item-define';
import { ItemFactory } from '../../../src/board/model/item-factory';
import { MenuRuleModel } from '../../../src/config/models';
import { Entry } from '../../../src/core/entry';
import { ChefController } from '../../../src/events/chef/chef-controller';
import {
  ChefBoardViewController,
  ChefDescViewController,
  ChefPassCardRuleViewController,
  ChefRuleViewController,
} from '../../../src/events/chef/chef-windows';
import type { ChefBoardView } from '../../../src/events/chef/views/chef-board-view';
import { PlayerManager } from '../../../src/player/player-manager';
import { pbMsg } from '../../../src/protocol/messages';
import { AtlasType } from '../../../src/rooms/collection/atlas-define';
import { AtlasViewController } from '../../../src/rooms/collection/atlas-view-controller';
import { TaskState, TaskType } from '../../../src/tasks/task-interface';
import { TaskManager } from '../../../src/tasks/task-manager';
import { eventScene } from '../event-pictures';
import { openWindow, playSeconds, waitForWindow } from '../open-game';
import type { SceneContext } from '../scene';

/** The producer that players need for every card order. */
const FARM = '1620008';

/**
 * Joins the event and marks order 1680004 as in progress before the board opens. With `isRookie`
 * both steps are left out, so the board opens as for a player who has not joined yet.
 */
async function enter(context: SceneContext, { isRookie = false } = {}): Promise<ChefBoardView> {
  if (!isRookie) {
    ChefController.instance.tryParticipateIn();
    const orders = TaskManager.instance.getTaskHandler(TaskType.ChefTask);
    orders?.setTaskStateWithId('1680004', TaskState.DoTasking);
  }
  const { view } = await openWindow(context, Entry.require(ChefBoardViewController));
  await waitForWindow(context);
  await playSeconds(context, 1);
  return view as ChefBoardView;
}

/** Puts the first `count` ingredients of a recipe into its machine, and returns the machine. */
function fill({ machineLayer }: ChefBoardView, recipe: number, count: number) {
  // `recipe` is an index into the table, starting at 0, and not an ID. The row also names the
  // machine, so callers do not choose one.
  const { cookTool, materialOne, materialTwo } = MenuRuleModel.modelsArray[
    recipe
  ] as pbMsg.MenuRule;
  const view = machineLayer.machineWithType(cookTool);
  // A `count` of 1 leaves out the second ingredient, so the recipe stays incomplete.
  for (const itemId of [materialOne, materialTwo].slice(0, count)) {
    const item = ItemFactory.createItem(itemId);
    if (item) view?.machine.data.putItem(item);
  }
  // Undefined when the board has no machine of this type, which is why callers use `?.` on the
  // result.
  return view?.machine;
}

function choose({ gameBoardView, machineLayer }: ChefBoardView, type: MachineType): void {
  // Selects the first cell of the machine. Nothing is selected if the board has no such machine.
  const grid = machineLayer.machineWithType(type)?.machine.grids[0];
  if (grid) gameBoardView.selectBoardGrid(grid);
}

/**
 * The kitchen event. `--state`: board, cardOrders, cooking, ready, waiting, allItems, guide,
 * recipe-1 to recipe-14, menu, rule, pass.
 */
export const scene = eventScene(pbMsg.EnActivityType.ACTIVITY_TYPE_CHEF, {
  board: (context) => enter(context),
  async cardOrders(context) {
    PlayerManager.instance.userData.playerData.level = 18;
    // The level and the unclaimed producer are set before `enter`, so that the board opens with
    // both in place.
    ChefController.instance.userChefData.unclaimedItemData.addItem(FARM);
    await enter(context);
  },
  async cooking(context) {
    const view = await enter(context);
    fill(view, 11, 2);
    fill(view, 16, 1);
    choose(view, MachineType.OVEN);
    await playSeconds(context, 1);
  },
  async ready(context) {
    const view = await enter(context);
    // Only this first machine is sped up. The recipe in the next line gets both ingredients too,
    // but keeps its normal cooking time.
    fill(view, 0, 2)?.data.speedUp();
    fill(view, 19, 2);
    choose(view, MachineType.OVEN);
    await playSeconds(context, 1);
  },
  async waiting(context) {
    const view = await enter(context);
    // One ingredient only, so this machine still lacks the other one, while the machine in the
    // next line is sped up.
    fill(view, 0, 1);
    fill(view, 19, 2)?.data.speedUp();
    choose(view, MachineType.OVEN);
  },
  async allItems(context) {
    const { boardData, gameBoardView } = await enter(context);
    const items = chefChains.flatMap((chain) => chain.items);
    // Leaves out the cells with y up to 1 whose x is 0, 1, 5 or 6: for x = 6, 6 % 5 is 1, which is
    // not above 1.
    const cells = boardData.gameBoard.boardGrids.filter(
      ({ vector: { x, y } }) => y > 1 || x % 5 > 1,
    );
    // The first item goes into the last cell. `filter` made a new array, so reversing it does not
    // change the order of the board's own cells.
    for (const [index, cell] of cells.reverse().entries()) {
      cell.item = ItemFactory.createItem(items[index]?.id ?? '');
    }
    gameBoardView.showChanges();
  },
  guide: (context) => enter(context, { isRookie: true }),
  async recipe(context, dish) {
    await enter(context);
    // A state without a usable number, such as plain "recipe", shows dish 1.
    await openWindow(
      context,
      Entry.require(ChefDescViewController),
      itemIdOf(baked, Number(dish) || 1),
    );
  },
  async menu(context) {
    await enter(context);
    await openWindow(context, Entry.require(AtlasViewController), AtlasType.CHEF);
  },
  rule: (context) => openWindow(context, Entry.require(ChefRuleViewController)),
  async pass(context) {
    await openWindow(context, Entry.require(ChefPassCardRuleViewController));
    // The steps of the explanation appear one by one.
    await playSeconds(context, 3);
  },
});
