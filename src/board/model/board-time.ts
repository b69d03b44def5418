import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { videoRequested } from '../../platform/ads/ports';
import { playerHooks } from '../../player/ports';
import { tryAutoProduce } from './auto-produce';
import { announceChangeAndDiscoveries } from './board-change';
import { BoardController } from './board-controller';
import type { BoardData } from './board-data';
import type { GameBoardBubble } from './game-board-bubble';
import { BoardEvent } from './item-define';
import { ItemFactory } from './item-factory';
import { type PutResult, putItemInBoard } from './move-items';
import { boardHooks, guideState, player } from './ports';
import { wareHouse } from './ware-house';

export interface BubbleBreak {
  readonly id: string;
  /** Id of the item that the bubble left on the board; empty for none. */
  readonly itemId: string;
  readonly bubble: GameBoardBubble;
  readonly board: BoardData;
  /** Where the item from the bubble was put; null if the bubble left no item. */
  readonly put: PutResult | null;
}

/**
 * Applies everything that was due on a board by `now`: refills, butterflies and balloons that turn
 * normal, bubbles that burst, and automatic products.
 */
export function advanceBoard(board: BoardData, now: number): void {
  const filled = new Set<string>();
  for (const { item } of board.gameBoard.boardGrids) {
    if (item?.advanceTo(now)) filled.add(item.itemId);
  }
  for (const itemId of filled) EventManager.dispatch(BoardEvent.ItemFillStoreEvent, { itemId });
  for (const bubble of [...board.gameBubbles]) {
    if (bubble.isPaused || bubble.secondsLeft > 0) continue;
    breakBubble(board, bubble, board.kind.bubbleBreakItemId());
  }
  tryAutoProduce(board);
}

/**
 * Removes a bubble and puts the item `itemId` on the board. Beginners can open a few bubbles for
 * free. Each bubble that disappears uses up one of these chances, even if it burst unopened.
 */
export function breakBubble(board: BoardData, bubble: GameBoardBubble, itemId: string): void {
  const item = ItemFactory.createItem(itemId);
  board.removeBubbleWithId(bubble.id);
  player.countBrokenBubble();
  const put = item && putItemInBoard(board, item, bubble.position);
  EventManager.dispatch(BoardEvent.BubbleBreakEvent, { id: bubble.id, itemId, bubble, board, put });
  announceChangeAndDiscoveries(board);
}

/**
 * Stops the time of all bubbles during a guide or a video, and of a single bubble while the player
 * is being asked about its item. Otherwise lets their time continue.
 */
function pauseOrResumeBubbles(): void {
  const isWatching = Entry.getManager(GameAdManager)?.isWatching ?? false;
  const mustAllWait = isWatching || guideState.isExecuting();
  for (const { gameBubbles } of BoardController.allBoards) {
    for (const bubble of gameBubbles) {
      if (mustAllWait || boardHooks.isUndecided.some(bubble.item)) bubble.pause();
      else bubble.resume();
    }
  }
}

/**
 * Lets time pass on all boards, including those that aren't on the screen. What happened while the
 * app was closed is applied in the first second of play, because all listeners are ready by then.
 */
@registered('BoardTimeController')
export class BoardTimeController extends BaseController {
  protected override onInit(): void {
    this.scope.add(playerHooks.secondPassed, (_, now) => {
      pauseOrResumeBubbles();
      for (const board of BoardController.boardDatas.values()) advanceBoard(board, now);
    });
    // Some hosts stop the whole game during a video, and the player may close the app then. So the
    // bubbles are paused and saved before the video begins.
    this.scope.add(videoRequested, () => {
      pauseOrResumeBubbles();
      player.save();
    });
    this.scope.add(playerHooks.dayBegan, () => this.resetRefillCounts());
  }

  private resetRefillCounts(): void {
    const midnight = TickManager.dayStartTime();
    for (const { gameBoard } of BoardController.allBoards) {
      gameBoard.resetProduceRecoverTimes(midnight);
    }
    wareHouse.applyToItems((item) => item.resetRefillCount(midnight));
  }
}

declare module '../../core/event-name' {
  interface EventPayloads {
    [BoardEvent.ItemFillStoreEvent]: [refilled: { readonly itemId: string }];
    [BoardEvent.BubbleBreakEvent]: [burst: BubbleBreak];
  }
}
