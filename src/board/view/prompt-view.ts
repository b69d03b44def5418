import { type Atlas, fade, Label, type Node, Sprite } from '../../engine';
import type { BaseItem } from '../model/base-item';
import { BoardFuncHelper } from '../model/board-func-helper';
import { ItemType } from '../model/item-define';
import { BoxProduceItem, ProduceItem } from '../model/produce-item';

/**
 * Kinds of items that get no crown, although they are the last of their chain. They don't look like
 * the best of a series.
 */
const WITHOUT_CROWN: ReadonlySet<ItemType> = new Set([
  ItemType.CustomBox,
  ItemType.Collect,
  ItemType.LegacyDisappearProduce,
  ItemType.LegacyDisappearAutoProduce,
]);

/** The hand of the clock moves in this many steps. Smaller steps couldn't be seen. */
const CLOCK_STEPS = 24;

/**
 * Shows or hides a mark on an item, such as a crown. Set `softly` to fade the mark of an item that
 * stays. If the item itself appears or disappears, its marks change at once.
 */
export const setMarkShown = (node: Node, isShown: boolean, softly: boolean): void =>
  fade(node, isShown, softly ? undefined : 0);

export const hasCrown = ({ isTopOfTheLine, itemConfig }: BaseItem): boolean =>
  isTopOfTheLine && !WITHOUT_CROWN.has(itemConfig.isCreator);

/** Null if the mark is missing or hidden. */
type NodeIfShown = Node | null;

/** The small marks at the corners of a cell, such as a crown, a clock or a lock. */
export class PromptView {
  private changesSoftly = false;

  /**
   * `node` is an instance of the prefab "game_board_prompt". `atlas` contains the pictures of the
   * energy mark.
   */
  constructor(
    readonly node: Node,
    private readonly atlas: Atlas,
  ) {}

  /**
   * Whether the item has any mark to show, such as a crown. Don't call this for covered or sealed
   * items, which never show marks.
   */
  static hasMarks(item: BaseItem): boolean {
    return item.taskNeed || item instanceof ProduceItem || hasCrown(item);
  }

  /** Shows the marks that the item needs. For `softly`, see `setMarkShown`. */
  showMarks(item: BaseItem, softly: boolean): void {
    this.changesSoftly = softly;
    const producer = item instanceof ProduceItem ? item : null;
    const box = item instanceof BoxProduceItem ? item : null;
    this.showMark('task_done', item.taskNeed);
    this.showMark('max', hasCrown(item));
    const isCharged = !!producer?.canProduce && producer.itemConfig.energyUse > 0;
    const charge = this.showMark('charged', isCharged)?.component(Sprite);
    if (charge) charge.frame = this.atlas.frame(`power_${BoardFuncHelper.energyCostFactor}`);
    this.showClock('cool_down', producer?.isWaitingForRefill && !box ? producer : null);

    this.showMark('locked', !!box?.isLockedBox);
    this.showClock('unlocking', box?.isUnlocking ? box : null);
    const gifts = this.showMark('gifts', !!box?.canProduce)?.find('gift_count');
    if (gifts) gifts.component(Label).string = String(box?.produceCount);
  }

  private showMark(name: string, isShown: boolean): NodeIfShown {
    const node = this.node.find(name);
    if (node) setMarkShown(node, isShown, this.changesSoftly);
    return isShown ? node : null;
  }

  private showClock(name: string, producer: ProduceItem | null): void {
    const hand = this.showMark(name, producer !== null)?.find(`${name}_anim`);
    if (!hand || !producer) return;
    const left = Math.min(producer.curRoundCdTime / Math.max(producer.currentCdTime, 1), 1);
    hand.component(Sprite).fillRange = Math.max(1, Math.ceil(left * CLOCK_STEPS)) / CLOCK_STEPS;
  }
}
