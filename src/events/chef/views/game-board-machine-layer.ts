import type { BaseItem } from '../../../board/model/base-item';
import type { GameBoardGrid } from '../../../board/model/game-board-grid';
import { MachineType } from '../../../board/model/item-define';
import type { GameBoardView } from '../../../board/view/game-board-view';
import { boardViewHooks, dropTargets } from '../../../board/view/ports';
import { type Point, type Prefab, rectContains } from '../../../engine';
import { ChildView } from '../../../ui';
import { machinesOn } from '../machine';
import { ChefMachineView } from './chef-machine-view';

/**
 * Seconds between two updates of the machines. It is short, so that a finished dish appears at
 * once.
 */
const REFRESH_INTERVAL = 0.25;

/**
 * The machines of a board, and the taps and drops on them. Machines have no selection of their own:
 * a machine is selected if the board's selected cell is the machine's first one. So the player can
 * never select an item and a machine at the same time.
 */
export class GameBoardMachineLayer extends ChildView {
  /**
   * Called after each refresh of the machines, so that the panel about the selected machine is
   * updated as well.
   */
  onRefresh: () => void = () => {};
  private machineViews: readonly ChefMachineView[] = [];

  constructor(
    private readonly board: GameBoardView,
    private readonly prefabs: Readonly<Record<'oven' | 'juicer', Prefab>>,
  ) {
    super();
  }

  protected override onInit(): void {
    const { board, prefabs, scope } = this;
    this.machineViews = machinesOn(board.boardData).map((machine) => {
      const node = prefabs[machine.type === MachineType.OVEN ? 'oven' : 'juicer'].instantiate();
      node.name = `machine_${machine.data.machineName}`;
      this.node.addChild(node);
      const view = this.addChildView(new ChefMachineView(board, machine));
      view.bindNode(node);
      return view;
    });
    scope.add(dropTargets, {
      storeDroppedItem: (from, grid, point) =>
        from === board ? this.dropIntoMachine(grid, board.toBoard(point)) : null,
    });
    scope.add(boardViewHooks.tapped, (on, point) => on === board && this.clickMachine(point));
    scope.add(boardViewHooks.dragging, (on, item) => on === board && this.highlightForDrag(item));
    scope.add(boardViewHooks.changed, (on) => on === board && this.refresh());
    scope.add(boardViewHooks.opened, (on) => on === board && this.refresh());
    this.loopCall(REFRESH_INTERVAL, REFRESH_INTERVAL, () => board.isActive() && this.refresh());
  }

  get selected(): ChefMachineView | undefined {
    return this.machineViews.find(({ isSelected }) => isSelected);
  }

  machineWithType(type: MachineType): ChefMachineView | undefined {
    return this.machineViews.find(({ machine }) => machine.type === type);
  }

  refresh(): void {
    for (const view of this.machineViews) view.refresh();
    this.onRefresh();
  }

  private touchTest({ x, y }: Readonly<Point>): ChefMachineView | undefined {
    return this.machineViews.find(({ machine }) => rectContains(machine.rect, x, y));
  }

  private clickMachine(point: Readonly<Point>): boolean {
    const view = this.touchTest(point);
    view?.onTap(this.board.toScreen(point));
    return view !== undefined;
  }

  private dropIntoMachine(grid: GameBoardGrid, point: Readonly<Point>): Point | null {
    return this.touchTest(point)?.putItemIn(grid) ?? null;
  }

  private highlightForDrag(item: BaseItem | null): void {
    for (const view of this.machineViews) view.highlightForDrag(item);
  }
}
