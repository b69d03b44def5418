import { lifetime } from '../time/lifetime';
import { timers } from '../time/timers';
import type { AssetsBundle } from './assets-bundle';

type Load = () => Promise<AssetsBundle>;

/** Seconds after which an unfinished load no longer keeps others waiting. */
const TURN = 10;

/**
 * Loads bundles in the order of the requests, at most `maxConcurrent` at a time. Callers that
 * request the same bundle share one load. A bundle that another bundle needs skips the queue.
 */
export class BundleLoads {
  private readonly results = new Map<string, Promise<AssetsBundle>>();
  private readonly waiting = new Map<string, (inTurn: boolean) => void>();
  private running = 0;
  private most = 5;

  set maxConcurrent(count: number) {
    this.most = Math.max(1, count);
    this.startNextLoads();
  }

  getOrLoad(name: string, load: Load, skipsQueue: boolean): Promise<AssetsBundle> {
    let result = this.results.get(name);
    if (!result) {
      const turn = new Promise<boolean>((resolve) => this.waiting.set(name, resolve));
      result = turn.then((inTurn) => (inTurn ? this.loadThenStartNext(load) : load()));
      this.results.set(name, result);
      const forget = lifetime.bind<unknown>(() => this.results.delete(name));
      result.then(forget, forget);
    }
    if (skipsQueue) {
      this.waiting.get(name)?.(false);
      this.waiting.delete(name);
    }
    this.startNextLoads();
    return result;
  }

  /**
   * Forgets the loads of a game that has ended. They never finish, so the next game must request
   * them again.
   */
  forgetAll(): void {
    this.results.clear();
    this.waiting.clear();
    this.running = 0;
  }

  private startNextLoads(): void {
    for (const [name, begin] of this.waiting) {
      if (this.running >= this.most) return;
      this.waiting.delete(name);
      this.running++;
      begin(true);
    }
  }

  private async loadThenStartNext(load: Load): Promise<AssetsBundle> {
    let isOver = false;
    const end = lifetime.bind<void>(() => {
      if (isOver) return;
      isOver = true;
      this.running--;
      this.startNextLoads();
    });
    const limit = timers.delay(TURN, end);
    try {
      return await load();
    } finally {
      timers.cancel(limit);
      end();
    }
  }
}
