import { lifetime } from '../../src/engine';

/** What a game waits for: files, code or the server. */
export class WorkInProgress {
  private count = 0;

  get isAny(): boolean {
    return this.count > 0;
  }

  /** A game that ends meanwhile never hears of the result. */
  add<T>(work: Promise<T>): Promise<T> {
    this.count++;
    return new Promise((resolve, reject) => {
      work.finally(() => this.count--).then(lifetime.bind(resolve), lifetime.bind(reject));
    });
  }
}
