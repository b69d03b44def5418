import { BUBBLE_LIFE, LAST_LEVEL_WITH_FREE_BUBBLES } from '../../../content/tables/tunables';
import { tunables } from '../../config/tunables';
import { GameUtils } from '../../core/game-utils';
import { TickManager } from '../../core/tick-manager';
import type { Point } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import type { BaseItem } from './base-item';
import { player } from './ports';

/**
 * A bubble that floats over the board. The player can buy the item in it until the bubble bursts.
 */
export class GameBoardBubble {
  /** Whether the bubble was made because an order wants exactly its item. */
  smart = false;
  /** Centre of the bubble, as a point of the board. */
  position: Readonly<Point> = { x: 0, y: 0 };
  private startTime = TickManager.timestamp;
  /** Seconds that were left when the bubble was paused. Null while it isn't paused. */
  private pausedAt: number | null = null;

  constructor(
    readonly item: BaseItem,
    readonly id = GameUtils.UUID(),
  ) {}

  /** Number of bubbles that are free for a beginner. Bubbles that expire count as well. */
  static get freeBubbleLimit(): number {
    return tunables.freeBubbles;
  }

  /**
   * Whether the player can open bubbles without paying, as a beginner can a few times. The board
   * may have no bubble now.
   */
  static get hasFreeBubble(): boolean {
    return (
      player.level() <= LAST_LEVEL_WITH_FREE_BUBBLES &&
      player.freeBubbleTimes() < GameBoardBubble.freeBubbleLimit
    );
  }

  get isFree(): boolean {
    return GameBoardBubble.hasFreeBubble;
  }

  get secondsLeft(): number {
    return this.pausedAt ?? Math.max(0, this.startTime + BUBBLE_LIFE - TickManager.timestamp);
  }

  get isPaused(): boolean {
    return this.pausedAt !== null;
  }

  pause(): void {
    this.pausedAt = this.secondsLeft;
  }

  resume(): void {
    if (!this.isPaused) return;
    this.startTime = TickManager.timestamp + this.secondsLeft - BUBBLE_LIFE;
    this.pausedAt = null;
  }

  serialization(): pbMsg.UserBoardBubble {
    return pbMsg.UserBoardBubble.create({
      id: this.id,
      x: Math.floor(this.position.x),
      y: Math.floor(this.position.y),
      itemId: this.item.itemId,
      timestamp: this.isPaused ? 0 : this.startTime,
    });
  }

  /** A bubble that was saved while it was paused gets its full time again. */
  deserialization({ x, y, timestamp }: pbMsg.UserBoardBubble): this {
    this.position = { x, y };
    this.startTime = timestamp || this.startTime;
    return this;
  }
}
