/**
 * One load a bundle for all who want it. Only so many run at once, in the order in which they were
 * asked for; a bundle that others need to go on doesn't wait for its turn.
 */
export class BundleLoads<T> {
  private readonly results = new Map<string, Promise<T>>();
  private readonly waiting = new Map<string, (counted: boolean) => void>();
  private running = 0;
  private most = 5;

  constructor(private readonly load: (name: string) => Promise<T>) {}

  get atOnce(): number {
    return this.most;
  }
  set atOnce(count: number) {
    this.most = Math.max(1, count);
    this.letIn();
  }

  get(name: string, needed = false): Promise<T> {
    let result = this.results.get(name);
    if (!result) {
      const turn = new Promise<boolean>((resolve) => this.waiting.set(name, resolve));
      result = turn.then((counted) => this.run(name, counted));
      this.results.set(name, result);
    }
    if (needed) {
      this.waiting.get(name)?.(false);
      this.waiting.delete(name);
    }
    this.letIn();
    return result;
  }

  private letIn(): void {
    for (const [name, begin] of this.waiting) {
      if (this.running >= this.most) return;
      this.waiting.delete(name);
      this.running++;
      begin(true);
    }
  }

  private async run(name: string, counted: boolean): Promise<T> {
    try {
      return await this.load(name);
    } finally {
      this.results.delete(name);
      if (counted) this.running--;
      this.letIn();
    }
  }
}
