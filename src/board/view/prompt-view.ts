import { type Atlas, fade, Label, type Node, Sprite } from '../../engine';
import type { BaseItem } from '../model/base-item';
import { BoardFuncHelper } from '../model/board-func-helper';
import { ItemType } from '../model/item-define';
import { BoxProduceItem, ProduceItem } from '../model/produce-item';

/** They end their chains, but nobody would see them as the best of a kind. */
const WITHOUT_CROWN: ReadonlySet<ItemType> = new Set([
  ItemType.CustomBox,
  ItemType.Collect,
  ItemType.LegacyDisappearProduce,
  ItemType.LegacyDisappearAutoProduce,
]);

/** The clock's hand moves in so many steps: nobody would see it move each second. */
const CLOCK_STEPS = 24;

/** Softly only for an item that stays: one that goes takes its marks along. */
export const setMarkShown = (node: Node, isShown: boolean, softly: boolean): void =>
  fade(node, isShown, softly ? undefined : 0);

export const hasCrown = ({ isTopOfTheLine, itemConfig }: BaseItem): boolean =>
  isTopOfTheLine && !WITHOUT_CROWN.has(itemConfig.isCreator);

/** The small marks at the corners of a cell. */
export class PromptView {
  private isSame = false;

  /** `node` is a "game_board_prompt", `atlas` has the pictures of the energy mark. */
  constructor(
    readonly node: Node,
    private readonly atlas: Atlas,
  ) {}

  /** Of items that can be used; all others have no marks. */
  static isNeededFor(item: BaseItem): boolean {
    return item.taskNeed || item instanceof ProduceItem || hasCrown(item);
  }

  /** `isSame`: it was shown before. */
  show(item: BaseItem, isSame: boolean): void {
    this.isSame = isSame;
    const producer = item instanceof ProduceItem ? item : null;
    const box = item instanceof BoxProduceItem ? item : null;
    this.showMark('task_done', item.taskNeed);
    this.showMark('max', hasCrown(item));
    const isCharged = !!producer?.canProduce && producer.itemConfig.energyUse > 0;
    const charge = this.showMark('charged', isCharged)?.component(Sprite);
    if (charge) charge.frame = this.atlas.frame(`power_${BoardFuncHelper.energyCostFactor}`);
    this.showClock('cool_down', producer?.isWaitingForRefill && !box ? producer : null);

    this.showMark('locked', !!box?.isLocked);
    this.showClock('unlocking', box?.isUnlocking ? box : null);
    const gifts = this.showMark('gifts', !!box?.canProduce)?.find('gift_count');
    if (gifts) gifts.component(Label).string = String(box?.produceCount);
  }

  private showMark(name: string, isShown: boolean): Node | null {
    const node = this.node.find(name);
    if (node) setMarkShown(node, isShown, this.isSame);
    return isShown ? node : null;
  }

  private showClock(name: string, producer: ProduceItem | null): void {
    const hand = this.showMark(name, producer !== null)?.find(`${name}_anim`);
    if (!hand || !producer) return;
    const left = Math.min(producer.curRoundCdTime / Math.max(producer.currentCdTime, 1), 1);
    hand.component(Sprite).fillRange = Math.max(1, Math.ceil(left * CLOCK_STEPS)) / CLOCK_STEPS;
  }
}
