/** Runs the jobs of each key one after the other, and those of different keys at the same time. */
export class Queues {
  private readonly queues = new Map<string, { last: Promise<unknown>; length: number }>();

  countUnfinishedJobs(key: string): number {
    return this.queues.get(key)?.length ?? 0;
  }

  run<T>(key: string, job: () => Promise<T>): Promise<T> {
    const queue = this.queues.get(key) ?? { last: Promise.resolve(), length: 0 };
    this.queues.set(key, queue);
    queue.length++;
    const result = queue.last.then(job).finally(() => {
      if (--queue.length === 0) this.queues.delete(key);
    });
    queue.last = result.catch(() => {});
    return result;
  }
}
