import { GameUtils } from '../../../core/game-utils';
import type { BoardData } from '../../model/board-data';
import { GameItemOperateData } from '../../model/game-item-operate-data';
import { ItemState } from '../../model/item-define';
import type { BoardChoice } from '../../model/item-offers';
import { BoxProduceItem, ProduceItem } from '../../model/produce-item';
import { durationWords } from '../duration-words';

/** What is to be said of the item now: a key of the texts, and what fills it in. */
export function wordsFor(board: BoardData, choice: BoardChoice): readonly [string, string?] {
  const { item } = choice;
  if (!item) return [''];
  const data = new GameItemOperateData(board, item, choice.isBubble ? choice : null);
  if (item.state === ItemState.Sealed) return ['panel_sealed'];
  if (data.isLockUpBox) return ['panel_box', durationWords(data.boxUnlockTime)];
  if (!choice.isBubble && choice.isItemUnlockBoxProduce) return ['panel_box_ready'];
  const { countdownTime: seconds } = data;
  if (seconds <= 0 || !data.canShowCountDownTimer) return [item.itemConfig.describe];
  return [waits(choice), GameUtils.formatSeconds(seconds)];
}

function waits({ isBubble, item }: BoardChoice): string {
  if (isBubble) return 'panel_bubble';
  if (item instanceof BoxProduceItem) return 'panel_opening';
  return item instanceof ProduceItem && item.isCooling ? 'panel_resting' : 'panel_guest';
}
