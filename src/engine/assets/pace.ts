import { clock } from '../time/clock';
import { lifetime } from '../time/lifetime';

/**
 * Lets only so many downloads run at once, and only so many begin in one frame, so that a whole
 * folder of assets asked for together doesn't make the frame late.
 */
export class Pace {
  private readonly waiting: (() => void)[] = [];
  private running = 0;
  private begun = 0;

  constructor(
    private readonly maxConcurrent: number,
    private readonly maxPerFrame: number,
  ) {
    clock.on('motion', () => {
      if (this.begun === 0) return;
      this.begun = 0;
      this.startWaiting();
    });
  }

  async run<T>(work: () => Promise<T>): Promise<T> {
    await new Promise<void>((resolve) => {
      this.waiting.push(resolve);
      this.startWaiting();
    });
    const release = lifetime.bind<void>(() => {
      this.running--;
      this.startWaiting();
    });
    try {
      return await work();
    } finally {
      release();
    }
  }

  /** Frees the places of a game that has ended. */
  reset(): void {
    this.waiting.length = 0;
    this.running = 0;
  }

  private startWaiting(): void {
    while (this.running < this.maxConcurrent && this.begun < this.maxPerFrame) {
      const next = this.waiting.shift();
      if (!next) return;
      this.running++;
      this.begun++;
      next();
    }
  }
}
