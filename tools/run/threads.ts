import { availableParallelism } from 'node:os';
import { parentPort, Worker } from 'node:worker_threads';

interface Task {
  readonly job: unknown;
  readonly resolve: (result: never) => void;
  readonly reject: (error: Error) => void;
}

type Reply = { readonly result: unknown } | { readonly failure: string };

const starter = new URL('./thread.mjs', import.meta.url);

/**
 * Runs the function that a module hands to `serve` on as many threads as there are cores. Threads
 * start with the first jobs, and don't keep the process alive when they have nothing to do.
 */
export class Threads<Job, Result> {
  private readonly waiting: Task[] = [];
  private readonly idle: Worker[] = [];
  private readonly busy = new Map<Worker, Task>();

  constructor(private readonly module: URL) {}

  run(job: Job): Promise<Result> {
    return new Promise((resolve, reject) => {
      this.waiting.push({ job, resolve, reject });
      this.handOut();
    });
  }

  private handOut(): void {
    while (this.waiting.length > 0) {
      const worker = this.idle.pop() ?? this.start();
      if (!worker) return;
      const task = this.waiting.shift()!;
      this.busy.set(worker, task);
      worker.ref();
      worker.postMessage(task.job);
    }
  }

  private start(): Worker | null {
    if (this.busy.size >= availableParallelism()) return null;
    const worker = new Worker(starter, { workerData: this.module.href });
    worker.on('message', (reply: Reply) => {
      const task = this.finish(worker);
      worker.unref();
      this.idle.push(worker);
      if ('failure' in reply) task?.reject(new Error(reply.failure));
      else task?.resolve(reply.result as never);
      this.handOut();
    });
    worker.on('error', (error: Error) => {
      const idle = this.idle.indexOf(worker);
      if (idle >= 0) this.idle.splice(idle, 1);
      this.finish(worker)?.reject(error);
      this.handOut();
    });
    return worker;
  }

  private finish(worker: Worker): Task | undefined {
    const task = this.busy.get(worker);
    this.busy.delete(worker);
    return task;
  }
}

/** The other side: replies to each job of a thread with what `work` returns. */
export function serve<Job, Result>(work: (job: Job) => Result | Promise<Result>): void {
  parentPort?.on('message', async (job: Job) => {
    try {
      parentPort?.postMessage({ result: await work(job) } satisfies Reply);
    } catch (error) {
      parentPort?.postMessage({ failure: String(error) } satisfies Reply);
    }
  });
}
