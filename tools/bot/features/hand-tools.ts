/*
 * Turns the first tool that fits an item into a drag move. `effectOf` asks the game's own drag
 * prediction what the pair would do, and `useAnyTool` adds the cost of the tool. Nothing is
 * remembered between calls.
 */
import { predictDragResult } from '../../../src/board/model/drag-items';
import { DragResult } from '../../../src/board/model/item-define';
import { ItemHelper } from '../../../src/board/model/item-helper';
import { PropItem } from '../../../src/board/model/item-kinds';
import type { BoardSnapshot, Cell } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { declareMoves } from '../move-names';
import { dragMove, possibleMergeGift } from './board';

const named = declareMoves('tools', { all: ['use a wand', 'use a saw', 'use an hourglass'] });

/**
 * Uses wands, saws and hourglasses as soon as they fit any item, because each of them occupies a
 * cell.
 */
export const feature = defineBotFeature(() => ({ tactics: { collect: useAnyTool } }));

function useAnyTool(board: BoardSnapshot): Move | undefined {
  const tools = board.free.filter(({ item }) => item instanceof PropItem);
  // Only items that the board can spare are targets.
  const targets = board.free.filter(({ item }) => board.spareCount(item.itemId) > 0);
  for (const tool of tools) {
    for (const target of targets) {
      const effect = effectOf(tool, target);
      if (!effect) continue;
      // `effectOf` leaves out the tool itself, so its loss is added here for every kind of tool.
      const change = [[tool.item.itemId, -1] as const, ...(effect.change ?? [])];
      // The order matters: the effect's name replaces that of the plain drag, and `change` comes
      // last because it includes the tool.
      return { ...dragMove(tool, target), ...effect, change };
    }
  }
  return undefined;
}

function effectOf(
  tool: Cell,
  target: Cell,
): Pick<Move, 'name' | 'change' | 'randomGains'> | undefined {
  const { itemId, itemConfig } = target.item;
  const becomes = (id: string, count: number) => [[itemId, -1] as const, [id, count] as const];
  switch (predictDragResult(tool, target)) {
    case DragResult.Universal: {
      const made = itemConfig.mergeTarget;
      return {
        name: named('use a wand'),
        change: becomes(made, 1),
        randomGains: possibleMergeGift(made),
      };
    }
    case DragResult.Slice: {
      // Sawing reverses a merge. If two of A merge into B, sawing B removes it and gives two of A.
      // Without such an A, the pair yields no move.
      const chain = ItemHelper.itemConfigsWithLineId(itemConfig.ownchain);
      const piece = chain.find(({ mergeTarget }) => mergeTarget === itemId);
      return piece && { name: named('use a saw'), change: becomes(piece.id, 2) };
    }
    case DragResult.Boost:
      // Has no `change`, so the move expects only the loss of the hourglass.
      return { name: named('use an hourglass') };
    default:
      return undefined;
  }
}
