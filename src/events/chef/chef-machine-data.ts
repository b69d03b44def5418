import type { BaseItem } from '../../board/model/base-item';
import { CookConfig } from '../../board/model/cook-config';
import { MachineState, MachineType } from '../../board/model/item-define';
import { ItemFactory } from '../../board/model/item-factory';
import { ItemHelper } from '../../board/model/item-helper';
import type { MachineData } from '../../board/model/ports';
import { MenuRuleModel } from '../../config/models';
import type { SecondsLeft } from '../../core/durations';
import { TickManager } from '../../core/tick-manager';
import { pbMsg } from '../../protocol/messages';

export interface WorkData {
  readonly targetItem: string;
  /** Seconds that the dish cooks. */
  readonly workTime: number;
}

const SLOTS = 2;
/** The result of a wrong pair in a machine for which the tables name no waste. */
const DEFAULT_WASTE: WorkData = { targetItem: '1620076', workTime: 3 };

const usesIngredient = ({ materialOne, materialTwo }: pbMsg.MenuRule, itemId: string): boolean =>
  materialOne === itemId || materialTwo === itemId;

/**
 * The contents of an oven or a juicer. Whether the dish is ready is calculated from the ingredients
 * and the clock, so no timer is needed, and the machine continues to cook while the app is closed.
 */
export class ChefMachineData implements MachineData {
  readonly machineType: MachineType;
  readonly limitItemCount = SLOTS;
  /** The ingredients, in the order of the slots. */
  readonly items: BaseItem[] = [];
  /**
   * Saved ingredients that are missing from the tables. They are kept, because a later release may
   * know them again.
   */
  private readonly unknownItems: pbMsg.BoardItem[] = [];
  /** When the dish is ready, in seconds of the game's clock. It is saved as `timestamp`. */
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

  /** The machine's name in the names of nodes and pictures, such as "oven". */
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
  /** Whether the machine still takes ingredients. It may already contain one. */
  isFree(): boolean {
    return this.state === MachineState.NORMAL;
  }
  isWorking(): boolean {
    return this.state === MachineState.WORK;
  }
  isWorkDone(): boolean {
    return this.state === MachineState.DONE;
  }

  /**
   * The dish in the making and its cooking time; null until the slots are full. Two ingredients
   * without a recipe make waste.
   */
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
  /** Seconds until the dish is ready; 0 if nothing is cooking. */
  get curWorkCdTime(): SecondsLeft {
    return this.isWorking() ? this.readyAt - TickManager.timestamp : 0;
  }

  /** Whether any machine can cook with this item. */
  static isRawMaterial(itemId: string): boolean {
    return MenuRuleModel.modelsArray.some((recipe) => usesIngredient(recipe, itemId));
  }
  /** Whether this machine can cook with this item. */
  canItemPutIn(itemId: string): boolean {
    return MenuRuleModel.modelsArray.some(
      (recipe) => recipe.cookTool === this.machineType && usesIngredient(recipe, itemId),
    );
  }

  /** Adds an ingredient. The last one starts the cooking. */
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

  /**
   * Removes the two ingredients of the finished dish. A third ingredient can exist, and stays: its
   * item was missing in the tables for a while, so another ingredient took its slot.
   */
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
