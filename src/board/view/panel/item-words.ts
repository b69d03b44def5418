/*
 * Chooses the text key that describes an item and, where the text shows a time, the formatted time
 * to insert. The first matching state wins, so a sealed item tells nothing about its box or
 * countdown.
 */
import { GameUtils } from '../../../core/game-utils';
import type { BaseItem } from '../../model/base-item';
import type { BoardData } from '../../model/board-data';
import { GameItemOperateData } from '../../model/game-item-operate-data';
import { ItemState } from '../../model/item-define';
import { BoxProduceItem, ProduceItem } from '../../model/produce-item';
import { durationWords } from '../duration-words';
import { boardPorts } from '../ports';

/** The key of a text, and the time that is inserted into the text if it contains one. */
type TextKeyWithTime = readonly [textKey: string, time?: string];

export function describeItem(board: BoardData, item: BaseItem): TextKeyWithTime {
  const data = new GameItemOperateData(board, item);
  if (item.state === ItemState.Sealed) return ['panel_sealed'];
  if (data.isLockUpBox) return ['panel_box', durationWords(data.boxUnlockTime)];
  if (board.gameBoard.gridOf(item)?.isItemUnlockBoxProduce) return ['panel_box_ready'];
  const { countdownTime: seconds } = data;
  // Without a running countdown that may be shown, the text is the item's own description from its
  // configuration, unless the item counts as left over.
  if (seconds <= 0 || !data.canShowCountDownTimer) {
    return [boardPorts.isLeftOver(item) ? 'panel_left_over' : item.itemConfig.describe];
  }
  return [
    board.findBubble(item) ? 'panel_bubble' : countdownText(item),
    GameUtils.formatSeconds(seconds),
  ];
}

/**
 * Whatever is neither a box nor a resting producer ends at the last line, so an item without a
 * balloon gets 'panel_butterfly'.
 */
function countdownText(item: BaseItem): string {
  if (item instanceof BoxProduceItem) return 'panel_opening';
  if (item instanceof ProduceItem && item.isWaitingForRefill) return 'panel_resting';
  return item.payload.balloon?.isLimit ? 'panel_bear' : 'panel_butterfly';
}
