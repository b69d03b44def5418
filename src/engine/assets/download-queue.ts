import { clock } from '../time/clock';
import { lifetime } from '../time/lifetime';

/**
 * Limits how many downloads run at the same time and how many begin in one frame. Otherwise the
 * frame would take too long when a whole folder of assets is requested at once.
 */
export class DownloadQueue {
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
      this.startNextLoads();
    });
  }

  async run<T>(work: () => Promise<T>): Promise<T> {
    await new Promise<void>((resolve) => {
      this.waiting.push(resolve);
      this.startNextLoads();
    });
    const release = lifetime.bind<void>(() => {
      this.running--;
      this.startNextLoads();
    });
    try {
      return await work();
    } finally {
      release();
    }
  }

  /** Called when the game has ended: forgets all downloads, waiting or running. */
  reset(): void {
    this.waiting.length = 0;
    this.running = 0;
  }

  private startNextLoads(): void {
    while (this.running < this.maxConcurrent && this.begun < this.maxPerFrame) {
      const next = this.waiting.shift();
      if (!next) return;
      this.running++;
      this.begun++;
      next();
    }
  }
}
