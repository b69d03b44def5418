import { BUBBLE_LIFE, LAST_LEVEL_WITH_FREE_BUBBLES } from '../../../content/tables/tunables';
import { tunables } from '../../config/tunables';
import { GameUtils } from '../../core/game-utils';
import { TickManager } from '../../core/tick-manager';
import type { Point } from '../../engine';
import { pbMsg } from '../../protocol/messages';
import type { BaseItem } from './base-item';
import { player } from './ports';

/** Floats over the board with an item that the player can buy until it bursts. */
export class GameBoardBubble {
  /** Holds just what an order asks for. */
  smart = false;
  /** In the board's own units. */
  position: Readonly<Point> = { x: 0, y: 0 };
  private startTime = TickManager.timestamp;
  /** Seconds left when it was paused, as while a video plays. */
  private pausedAt: number | null = null;

  constructor(
    readonly item: BaseItem,
    readonly id = GameUtils.UUID(),
  ) {}

  static get freeBubbleLimit(): number {
    return tunables.freeBubbles;
  }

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
    this.startTime = TickManager.timestamp + this.secondsLeft - BUBBLE_LIFE;
    this.pausedAt = null;
  }

  prolong(seconds: number): void {
    this.startTime += seconds;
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

  /** One that was saved while it was paused has its whole life again. */
  deserialization({ x, y, timestamp }: pbMsg.UserBoardBubble): this {
    this.position = { x, y };
    this.startTime = timestamp || this.startTime;
    return this;
  }
}
