import { callSafely } from '../base/errors';
import { clock } from '../time/clock';
import type { Voice } from './host';

/** A sound that nobody hears. It still ends at the right time, by the frame clock. */
export class SilentVoice implements Voice {
  onEnd: (() => void) | null = null;
  private position = 0;

  constructor(
    private readonly duration: number,
    private readonly loop: boolean,
    public volume: number,
  ) {
    clock.on('motion', this.advance, this);
  }

  stop(): void {
    clock.off('motion', this.advance, this);
    this.onEnd = null;
  }

  private advance(delta: number): void {
    this.position += delta;
    if (this.position < this.duration) return;
    if (this.loop && this.duration > 0) {
      this.position %= this.duration;
      return;
    }
    const ended = this.onEnd;
    this.stop();
    if (ended) callSafely('end of a sound', ended);
  }
}
