import { ToolItemRuleModel } from '../../config/models';
import type { BaseItem } from './base-item';
import { announceChangeAndDiscoveries } from './board-change';
import type { BoardData } from './board-data';
import type { GameBoardGrid } from './game-board-grid';
import { DragResult, GridChangeSource, ItemType, PropItemType } from './item-define';
import { ItemFactory } from './item-factory';
import { ItemHelper } from './item-helper';
import { MachineItem, PropItem, ToolItem } from './item-kinds';
import { canMergeWith, type MergeResult, mergeBoardGridWith } from './merge-items';
import { type PutResult, putItemInBoard, removeItemAndNotify } from './move-items';
import { BoxProduceItem, ProduceItem } from './produce-item';

/** Result of a drop. The board has changed already; the screen only has to show the change. */
export type DropResult =
  | { readonly kind: DragResult.Reset | DragResult.Switch }
  | { readonly kind: DragResult.Merge | DragResult.Universal; readonly merge: MergeResult }
  | { readonly kind: DragResult.Boost; readonly seconds: number }
  | { readonly kind: DragResult.Slice | DragResult.Process; readonly puts: readonly PutResult[] };

const reset: DropResult = { kind: DragResult.Reset };

export function canDrag({ freeItem }: GameBoardGrid): boolean {
  return freeItem !== null && !(freeItem instanceof MachineItem);
}

/** Returns what a drop would do, without doing it. On the item's own cell a drop does nothing. */
export function predictDragResult(
  dragGrid: GameBoardGrid,
  targetGrid: GameBoardGrid | null | undefined,
): DragResult {
  const { item } = dragGrid;
  if (!item || !canDrag(dragGrid)) return DragResult.Reset;
  if (!targetGrid || targetGrid === dragGrid) return DragResult.Reset;
  const { item: target, isEmpty } = targetGrid;
  if (isEmpty) return DragResult.Switch;
  if (!target || target.isInvisible || target instanceof MachineItem) return DragResult.Reset;
  const use = toolOrPropResult(item, target);
  if (use) return use;
  if (canMergeWith(item, target)) return DragResult.Merge;
  return target.isFrozen ? DragResult.Reset : DragResult.Switch;
}

/**
 * Returns the open or opening box that this drop would merge, if there is one. The merge makes a
 * new, locked box, so the player would lose the progress of the old one.
 */
export function unlockedBoxLostByMerge(
  dragGrid: GameBoardGrid,
  targetGrid: GameBoardGrid | undefined,
): BaseItem | undefined {
  if (predictDragResult(dragGrid, targetGrid) !== DragResult.Merge) return undefined;
  const items = [dragGrid.item, targetGrid?.item].flatMap((item) => item ?? []);
  return items.find((item) => item instanceof BoxProduceItem && !item.isLockedBox);
}

export function dropItem(
  board: BoardData,
  dragGrid: GameBoardGrid,
  targetGrid: GameBoardGrid | null | undefined,
): DropResult {
  const result = applyDrop(board, dragGrid, targetGrid);
  if (result.kind !== DragResult.Reset) announceChangeAndDiscoveries(board);
  return result;
}

function applyDrop(
  board: BoardData,
  dragGrid: GameBoardGrid,
  targetGrid: GameBoardGrid | null | undefined,
): DropResult {
  const kind = predictDragResult(dragGrid, targetGrid);
  const { item } = dragGrid;
  if (!item || !targetGrid) return reset;
  const { item: target } = targetGrid;
  if (kind === DragResult.Switch) {
    dragGrid.item = target;
    targetGrid.item = item;
    return { kind };
  }
  if (!target) return reset;
  switch (kind) {
    case DragResult.Merge:
    case DragResult.Universal: {
      const merge = mergeBoardGridWith(board, dragGrid, targetGrid);
      return merge ? { kind, merge } : reset;
    }
    case DragResult.Boost: {
      const seconds = item.itemConfig.useResnum;
      removeItemAndNotify(dragGrid, GridChangeSource.DISAPPEAR);
      if (target instanceof ProduceItem) target.speedUp(seconds);
      return { kind, seconds };
    }
    case DragResult.Slice: {
      const { useResnum: count } = item.itemConfig;
      const pieces = createItems(Array<string>(count).fill(lowerItemId(target) ?? ''));
      removeItemAndNotify(dragGrid, GridChangeSource.DISAPPEAR);
      removeItemAndNotify(targetGrid, GridChangeSource.DISAPPEAR);
      return { kind, puts: placeAll(board, pieces, targetGrid) };
    }
    case DragResult.Process: {
      const products = createItems(toolProducts(item, target));
      removeItemAndNotify(dragGrid, GridChangeSource.TOOL_DROP);
      return { kind, puts: placeAll(board, products, targetGrid) };
    }
    default:
      return reset;
  }
}

// ---- props and tools ----

interface PropUse {
  readonly kind: DragResult;
  worksOn(target: BaseItem): boolean;
}

const isPlain = ({ itemConfig }: BaseItem): boolean => itemConfig.isCreator === ItemType.Merge;

const propUses: Readonly<Record<PropItemType, PropUse>> = {
  [PropItemType.Universal]: {
    kind: DragResult.Universal,
    worksOn: (target) => isPlain(target) && !target.isTopOfTheLine,
  },
  [PropItemType.Scissor]: {
    kind: DragResult.Slice,
    worksOn: (target) => isPlain(target) && !target.isFrozen && lowerItemId(target) !== undefined,
  },
  [PropItemType.Booster]: {
    kind: DragResult.Boost,
    worksOn: (target) =>
      target instanceof ProduceItem &&
      !target.isFrozen &&
      target.isRefilling &&
      !target.hasEndlessStoreNow,
  },
};

function toolOrPropResult(item: BaseItem, target: BaseItem): DragResult | undefined {
  if (item instanceof PropItem) {
    const use = propUses[item.propType];
    return use?.worksOn(target) ? use.kind : undefined;
  }
  return toolProducts(item, target).length > 0 ? DragResult.Process : undefined;
}

/** Returns the id of the next lower item in the chain. Two of those merge into this item. */
function lowerItemId({ itemId, itemConfig }: BaseItem): string | undefined {
  const chain = ItemHelper.itemConfigsWithLineId(itemConfig.ownchain);
  return chain.find(({ mergeTarget }) => mergeTarget === itemId)?.id;
}

function toolProducts({ itemId }: BaseItem, tool: BaseItem): readonly string[] {
  if (!(tool instanceof ToolItem) || tool.isFrozen) return [];
  const rule = ToolItemRuleModel.modelsArray.find(
    ({ toolType, dealItem }) => toolType === tool.toolType && dealItem === itemId,
  );
  return rule?.targetItems ?? [];
}

const createItems = (itemIds: readonly string[]): BaseItem[] =>
  itemIds.flatMap((itemId) => ItemFactory.createItem(itemId) ?? []);

const placeAll = (board: BoardData, items: readonly BaseItem[], { center }: GameBoardGrid) =>
  items.map((item) => putItemInBoard(board, item, center));
