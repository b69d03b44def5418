import { guarded } from '../base/errors';
import { clock } from '../time/clock';
import type { Voice } from './host';

/** A voice that nobody hears. It still ends when it should, as the clock runs. */
export class SilentVoice implements Voice {
  onEnd: (() => void) | null = null;
  private left: number;

  constructor(duration: number, loop: boolean) {
    this.left = loop ? Number.POSITIVE_INFINITY : duration;
    clock.on('motion', this.go, this);
  }

  stop(): void {
    clock.off('motion', this.go, this);
    this.onEnd = null;
  }

  private go(delta: number): void {
    this.left -= delta;
    if (this.left > 0) return;
    const ended = this.onEnd;
    this.stop();
    if (ended) guarded('end of a sound', ended);
  }
}
