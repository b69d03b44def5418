import { CardBoxModel } from '../../config/models';
import type { pbMsg } from '../../protocol/messages';
import { BaseItem } from './base-item';
import {
  CustomBoxType,
  type MachineType,
  type PropItemType,
  type ToolItemType,
} from './item-define';
import { cards } from './ports';
import { DisappearProduceItem, ProduceItem } from './produce-item';

export class MergeItem extends BaseItem {}

export class TapProduceItem extends ProduceItem {}
/** Produces on its own, without taps. */
export class AutoProduceItem extends ProduceItem {}

/** Leaves another item behind when it is used up. */
export class LegacyDisappearProduceItem extends DisappearProduceItem {}
/** Produces on its own, and leaves another item behind when it is used up. */
export class LegacyDisappearAutoProduceItem extends LegacyDisappearProduceItem {}

export class MainCardBoxProduceItem extends DisappearProduceItem {
  get boxId(): pbMsg.CardBox['id'] {
    return CardBoxModel.modelsArray.find(({ itemId }) => itemId === this.itemId)?.id ?? '1350001';
  }
}

export class MatchCardBoxProduceItem extends DisappearProduceItem {
  /**
   * Id of the card box of the current season. All seasons share one item, so a box that is left from
   * an earlier season contains a card of the current one.
   */
  get boxId(): pbMsg.CardBox['id'] {
    return cards.seasonBoxId();
  }
}

export class ResourceItem extends BaseItem {
  get resType(): number {
    return this.itemConfig.useRestype;
  }
  get resRewardCount(): number {
    return this.itemConfig.useResnum;
  }
}

export class PropItem extends BaseItem {
  get propType(): PropItemType {
    return this.itemConfig.useRestype;
  }
}

export class ToolItem extends BaseItem {
  get toolType(): ToolItemType {
    return this.itemConfig.useRestype;
  }
}

/** One cell of a cooking machine. All cells with the same `machineType` form the machine. */
export class MachineItem extends BaseItem {
  get machineType(): MachineType {
    return this.itemConfig.useRestype;
  }
}

const NORMAL_CUSTOM_BOX = '10249';

/**
 * A box from which the player takes one of several items. The selection is drawn when the box is
 * first opened, and stays the same after that.
 */
export class CustomBoxItem extends BaseItem {
  selectedItems: readonly string[] = [];

  get boxType(): CustomBoxType {
    return this.itemId === NORMAL_CUSTOM_BOX ? CustomBoxType.NORMAL : CustomBoxType.RARE;
  }
  /** Whether the items that the player can choose from have been drawn at random. */
  get hasShow(): boolean {
    return this.selectedItems.length > 0;
  }

  override serialization(): pbMsg.BoardItem {
    return Object.assign(super.serialization(), { customItems: [...this.selectedItems] });
  }

  override deserialization(record: pbMsg.BoardItem): void {
    super.deserialization(record);
    this.selectedItems = record.customItems;
  }
}

/** A bottle that collects fireflies. When it is full, it turns into another item. */
export class CollectItem extends BaseItem {
  /** Whether the bottle is full. */
  get hadAchieved(): boolean {
    return this.customValue >= this.itemConfig.useResnum;
  }
  /** Id of the item into which the full bottle turns. */
  get changeItemId(): string {
    return this.itemConfig.vanishMatrix;
  }

  addValue(fireflies: number): void {
    this.customValue += fireflies;
  }
}
