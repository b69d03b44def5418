import { announceChangeAndDiscoveries } from '../../../board/model/board-change';
import { BoardController } from '../../../board/model/board-controller';
import type { BoardData } from '../../../board/model/board-data';
import { boardHooks } from '../../../board/model/ports';
import { EventManager } from '../../../core/event-manager';
import type { Scope } from '../../../core/port';
import { TickManager } from '../../../core/tick-manager';
import { PlayerManager } from '../../../player/player-manager';
import { playerPorts } from '../../../player/ports';
import { repeatEvery } from '../listen';
import { eventPorts } from '../ports';
import { type Carrier, PayloadForm } from './carriers';
import type { PayloadEventController } from './payload-event-controller';

/**
 * Seconds between two checks whether a binge (minutes in which all items carry event points) can
 * begin.
 */
const CHECK_INTERVAL = 60;
/**
 * A binge begins only if the event stays open for at least this many seconds. Otherwise the event
 * would end right after the player was told to hurry.
 */
const LEAST_TIME_LEFT = 60;
/**
 * The player is reminded once that the binge is about to end, while its remaining seconds are
 * between these values.
 */
const REMINDER = { from: 60, to: 50 } as const;

/**
 * A binge: for a few minutes, each item that can carry event points (a payload) gets some. The
 * points come from the event's pool, and those that the player doesn't collect in time return to
 * it.
 */
export class Binge {
  private isLent = false;
  private hasReminded = false;
  private nextCheck = 0;

  constructor(private readonly event: PayloadEventController) {}

  get secondsLeft(): number {
    const { event } = this;
    return (
      event.record.lastBingeTs + event.payloadTunable('BingeLastInterval') - TickManager.timestamp
    );
  }

  get isInBinge(): boolean {
    return this.secondsLeft >= 0;
  }

  /**
   * Checks each second whether a binge must begin or end, until the scope ends. If a binge has
   * ended while the app was closed, the event points that it lent to items are taken back at once.
   */
  scheduleBinges(scope: Scope): void {
    this.isLent = this.isInBinge;
    this.nextCheck = 0;
    if (!this.isLent) this.takeBackUncollectedPoints();
    repeatEvery(scope, 1, () => {
      if (this.isInBinge) this.checkBingeRemind();
      else this.endOrBeginBinge();
    });
    scope.add(boardHooks.entered, () => {
      const board = this.currentBoardIfEligible();
      if (board && this.isInBinge) this.lendPayloadsFromPool(board);
    });
  }

  private endOrBeginBinge(): void {
    const hasEnded = this.isLent;
    if (hasEnded) this.takeBackUncollectedPoints();
    // After hours away, the next binge may be due at once. It must begin before `bingeOverEvent` is
    // sent: the listeners then see that a binge is running, and don't announce an end.
    if (TickManager.timestamp >= this.nextCheck) this.beginIfPossible();
    if (hasEnded) EventManager.dispatch(this.event.settings.bingeOverEvent);
  }

  private beginIfPossible(): void {
    const { event } = this;
    const { record } = event;
    const now = TickManager.timestamp;
    const board = this.currentBoardIfEligible();
    this.nextCheck = now + CHECK_INTERVAL;
    const earliest =
      record.lastBingeTs > 0
        ? record.lastBingeTs + event.payloadTunable('BingeAppearInterval')
        : TickManager.loginTimestamp + event.payloadTunable('BingeOnlineInterval');
    if (!board || now < earliest || record.scorePool < event.payloadTunable('BingeScore')) return;
    if ((event.activity?.intervalToClose() ?? 0) < LEAST_TIME_LEFT) return;
    if (event.carriers.emptyCarriersOn(board).length <= event.payloadTunable('BingeGridCount'))
      return;
    if (!eventPorts.isBoardWatched()) return;

    record.lastBingeTs = Math.floor(now);
    this.isLent = true;
    this.hasReminded = false;
    this.lendPayloadsFromPool(board);
    EventManager.dispatch(event.settings.bingeComeEvent, board.boardType);
  }

  /** Announces once, shortly before the end of a binge, that it is about to end. */
  private checkBingeRemind(): void {
    const left = this.secondsLeft;
    if (this.hasReminded || left > REMINDER.from || left <= REMINDER.to) return;
    if (!eventPorts.isBoardWatched()) return;
    this.hasReminded = true;
    this.event.hooks.bingeEnding.emit();
  }

  private lendPayloadsFromPool(board: BoardData): void {
    const { carriers, record } = this.event;
    const takers = carriers.emptyCarriersOn(board);
    if (takers.length === 0) return;
    const worth = this.reportAndSumWorth('butterflyfrenzy_get', 'use_score', takers);
    record.scorePool -= worth;
    for (const { item } of takers) carriers.putPayloadOn(item, PayloadForm.Binge);
    announceChangeAndDiscoveries(board);
    PlayerManager.sync();
  }

  /**
   * Removes the event points that a binge has put on items, and adds them to the pool again. Points
   * that the player has already collected stay with the player.
   */
  private takeBackUncollectedPoints(): void {
    const { carriers, record } = this.event;
    this.isLent = false;
    for (const board of carriers.boards) {
      const left = carriers.carriersOn(board, PayloadForm.Binge);
      if (left.length === 0) continue;
      const worth = this.reportAndSumWorth('butterflyfrenzy_lose', 'return_score', left);
      record.scorePool += worth;
      for (const { item } of left) carriers.removePayload(item);
      announceChangeAndDiscoveries(board);
    }
    record.scorePool += carriers.removePointsFromWarehouse(PayloadForm.Binge);
    PlayerManager.sync();
  }

  private reportAndSumWorth(name: string, worthKey: string, cells: readonly Carrier[]): number {
    const { carriers, record } = this.event;
    const worth = cells.reduce((sum, { item }) => sum + carriers.payloadPointsFor(item), 0);
    const item_id = cells.map(({ item }) => item.itemId).join(',');
    playerPorts.report(name, { pool_score: record.scorePool, [worthKey]: worth, item_id });
    return worth;
  }

  private currentBoardIfEligible(): BoardData | undefined {
    const board = BoardController.getCurBoardData();
    return board && this.event.carriers.boards.includes(board) ? board : undefined;
  }
}
