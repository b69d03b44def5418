import { completeBoardChange } from '../../../board/model/board-change';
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
 * Seconds for which the event must still be open when a binge begins. A binge tells the player to
 * hurry, so the event mustn't end right after its start.
 */
const LEAST_TIME_LEFT = 60;
/**
 * The player is reminded once that the binge is about to end, while its remaining seconds are
 * between these values.
 */
const REMINDER = { from: 60, to: 50 } as const;

/**
 * A binge: for a few minutes, each item that can carry event points (a payload) gets some. They are
 * lent from the event's pool of points, which takes back those that the player doesn't collect.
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
   * Begins and ends binges until the scope ends. If the app was closed during a binge, the binge
   * continues. If its time is over by now, the event points that it has lent are taken back.
   */
  scheduleBinges(scope: Scope): void {
    this.isLent = this.isInBinge;
    this.nextCheck = 0;
    if (!this.isLent) this.takeBackPayloads();
    repeatEvery(scope, 1, () => this.updateBinge());
    scope.add(boardHooks.entered, () => {
      const board = this.currentBoardIfEligible();
      if (board && this.isInBinge) this.lendPayloads(board);
    });
  }

  /** Begins a binge, reminds the player of its end, or ends it, as soon as it is time for that. */
  private updateBinge(): void {
    if (this.isInBinge) {
      this.checkBingeRemind();
      return;
    }
    const hasEnded = this.isLent;
    if (hasEnded) this.takeBackPayloads();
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
    this.lendPayloads(board);
    EventManager.dispatch(event.settings.bingeComeEvent, board.boardType);
  }

  /** Reminds the player one time that the binge is about to end. */
  private checkBingeRemind(): void {
    const left = this.secondsLeft;
    if (this.hasReminded || left > REMINDER.from || left <= REMINDER.to) return;
    if (!eventPorts.isBoardWatched()) return;
    this.hasReminded = true;
    this.event.hooks.bingeEnding.emit();
  }

  private lendPayloads(board: BoardData): void {
    const { carriers, record } = this.event;
    const takers = carriers.emptyCarriersOn(board);
    if (takers.length === 0) return;
    const worth = this.reportAndSumWorth('butterflyfrenzy_get', 'use_score', takers);
    record.scorePool -= worth;
    for (const { item } of takers) carriers.putPayloadOn(item, PayloadForm.Binge);
    completeBoardChange(board);
    PlayerManager.sync();
  }

  /**
   * Returns the event points that a binge has lent (its payloads) to the pool. Those that the
   * player has collected stay with the player.
   */
  private takeBackPayloads(): void {
    const { carriers, record } = this.event;
    this.isLent = false;
    for (const board of carriers.boards) {
      const left = carriers.carriersOn(board, PayloadForm.Binge);
      if (left.length === 0) continue;
      const worth = this.reportAndSumWorth('butterflyfrenzy_lose', 'return_score', left);
      record.scorePool += worth;
      for (const { item } of left) carriers.removePayload(item);
      completeBoardChange(board);
    }
    record.scorePool += carriers.removePointsFromWarehouse(PayloadForm.Binge);
    PlayerManager.sync();
  }

  private reportAndSumWorth(name: string, worthKey: string, cells: readonly Carrier[]): number {
    const { carriers, record } = this.event;
    const worth = cells.reduce((sum, { item }) => sum + carriers.payloadWorthOf(item), 0);
    const item_id = cells.map(({ item }) => item.itemId).join(',');
    playerPorts.report(name, { pool_score: record.scorePool, [worthKey]: worth, item_id });
    return worth;
  }

  private currentBoardIfEligible(): BoardData | undefined {
    const board = BoardController.getCurBoardData();
    return board && this.event.carriers.boards.includes(board) ? board : undefined;
  }
}
