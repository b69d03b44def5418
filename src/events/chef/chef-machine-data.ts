import type { BaseItem } from '../../board/model/base-item';
import { CookConfig } from '../../board/model/cook-config';
import { MachineState, MachineType } from '../../board/model/item-define';
import { ItemFactory } from '../../board/model/item-factory';
import { ItemHelper } from '../../board/model/item-helper';
import type { MachineData } from '../../board/model/ports';
import { MenuRuleModel } from '../../config/models';
import { TickManager } from '../../core/tick-manager';
import { pbMsg } from '../../protocol/messages';

export interface WorkData {
  readonly targetItem: string;
  /** In seconds. */
  readonly workTime: number;
}

const SLOTS = 2;
/** For a machine of which no waste is known. */
const DEFAULT_WASTE: WorkData = { targetItem: '1620076', workTime: 3 };

const usesIngredient = ({ materialOne, materialTwo }: pbMsg.MenuRule, itemId: string): boolean =>
  materialOne === itemId || materialTwo === itemId;

/**
 * An oven or a juicer. Its state follows from its ingredients and the clock, so it needs no timer,
 * and cooks on while the app is closed.
 */
export class ChefMachineData implements MachineData {
  readonly machineType: MachineType;
  readonly limitItemCount = SLOTS;
  /** In the order of the slots. */
  readonly items: BaseItem[] = [];
  /** What no table has, as it was saved. */
  private readonly unknownItems: pbMsg.BoardItem[] = [];
  /** When the dish is ready. This is the saved `timestamp`. */
  private readyAt: number;

  constructor(record: pbMsg.UserBoardMachine) {
    this.machineType = record.machineType;
    for (const saved of record.items) {
      const item = ItemFactory.restoreItem(saved);
      if (item) this.items.push(item);
      else this.unknownItems.push(saved);
    }
    this.readyAt = record.timestamp;
  }

  get machineName(): string {
    return (MachineType[this.machineType] ?? '').toLowerCase();
  }
  get firstItem(): BaseItem | undefined {
    return this.items[0];
  }
  get isEmpty(): boolean {
    return this.items.length === 0;
  }

  get state(): MachineState {
    if (this.items.length < this.limitItemCount) return MachineState.NORMAL;
    return TickManager.timestamp < this.readyAt ? MachineState.WORK : MachineState.DONE;
  }
  isFree(): boolean {
    return this.state === MachineState.NORMAL;
  }
  isWorking(): boolean {
    return this.state === MachineState.WORK;
  }
  isWorkDone(): boolean {
    return this.state === MachineState.DONE;
  }

  /** Null until the slots are full. Ingredients that are no recipe make waste. */
  get workData(): WorkData | null {
    const [one, two] = this.items;
    if (!one || !two) return null;
    const recipe = ItemHelper.menuConfig(one.itemId, two.itemId, this.machineType);
    if (recipe) return { targetItem: recipe.menuList, workTime: recipe.cookTime };
    const trash = CookConfig.getTrashCookData(this.machineType);
    return trash ? { targetItem: trash.trashItemId, workTime: trash.cookTime } : DEFAULT_WASTE;
  }
  get targetItem(): string {
    return this.workData?.targetItem ?? '';
  }
  get workTime(): number {
    return this.workData?.workTime ?? 0;
  }
  /** Seconds of cooking left. */
  get curWorkCdTime(): number {
    return this.isWorking() ? this.readyAt - TickManager.timestamp : 0;
  }

  /** Some machine cooks with it. */
  isRawMaterial(itemId: string): boolean {
    return MenuRuleModel.modelsArray.some((recipe) => usesIngredient(recipe, itemId));
  }
  /** This machine does. */
  canItemPutIn(itemId: string): boolean {
    return MenuRuleModel.modelsArray.some(
      (recipe) => recipe.cookTool === this.machineType && usesIngredient(recipe, itemId),
    );
  }

  /** The last ingredient starts the work. */
  putItem(item: BaseItem): void {
    this.items.push(item);
    this.readyAt = TickManager.timestamp + this.workTime;
  }

  takeItem(itemId: string): void {
    const index = this.items.findIndex((item) => item.itemId === itemId);
    if (index >= 0) this.items.splice(index, 1);
  }

  speedUp(): void {
    this.readyAt = 0;
  }

  /** Leaves an ingredient that was unknown while its slot was used for others. */
  takeTargetItem(): void {
    this.items.splice(0, SLOTS);
  }

  serialization(): pbMsg.UserBoardMachine {
    return pbMsg.UserBoardMachine.create({
      machineType: this.machineType,
      timestamp: this.readyAt,
      state: this.state,
      items: [...this.items.map((item) => item.serialization()), ...this.unknownItems],
    });
  }
}
