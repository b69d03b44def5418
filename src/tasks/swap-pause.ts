import type { Scope } from '../core/port';
import { TickManager } from '../core/tick-manager';
import { playerHooks } from '../player/ports';

/**
 * The pause before the player can swap another order by watching a video. It also runs while the
 * app sleeps, and ends if the game is restarted.
 */
export class SwapPause {
  private began: number | null = null;

  constructor(
    scope: Scope,
    private readonly seconds: () => number,
    private readonly onOver: () => void,
  ) {
    scope.add(playerHooks.secondPassed, () => this.endIfOver());
  }

  get isOver(): boolean {
    return this.began === null;
  }

  begin(): void {
    this.began = TickManager.timestamp;
  }

  private endIfOver(): void {
    if (this.began === null) return;
    if (TickManager.timestamp - this.began < this.seconds()) return;
    this.began = null;
    this.onOver();
  }
}
