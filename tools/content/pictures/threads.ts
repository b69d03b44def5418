import { availableParallelism } from 'node:os';
import { parentPort, Worker } from 'node:worker_threads';

interface Waiting {
  readonly job: unknown;
  readonly resolve: (result: never) => void;
  readonly reject: (error: Error) => void;
}

const starter = new URL('./thread.mjs', import.meta.url);

type Reply = { readonly result: unknown } | { readonly failure: string };

/**
 * Runs the function that a module hands to `serve` on as many threads as there are cores. Threads
 * start with the first jobs, and don't keep the process alive when they have nothing to do.
 */
export class Threads<Job, Result> {
  private readonly idle: Worker[] = [];
  private readonly waiting: Waiting[] = [];
  private started = 0;

  constructor(private readonly module: URL) {}

  run(job: Job): Promise<Result> {
    return new Promise((resolve, reject) => {
      this.waiting.push({ job, resolve, reject });
      const worker = this.idle.pop() ?? this.start();
      if (worker) this.next(worker);
    });
  }

  private start(): Worker | null {
    if (this.started >= availableParallelism()) return null;
    this.started++;
    return new Worker(starter, { workerData: this.module.href });
  }

  private next(worker: Worker): void {
    const work = this.waiting.shift();
    if (!work) {
      worker.unref();
      this.idle.push(worker);
      return;
    }
    const finish = (settle: () => void) => {
      worker.removeAllListeners();
      settle();
    };
    worker.ref();
    worker.once('message', (reply: Reply) => {
      finish(() => {
        if ('failure' in reply) work.reject(new Error(reply.failure));
        else work.resolve(reply.result as never);
      });
      this.next(worker);
    });
    worker.once('error', (error: Error) => {
      this.started--;
      finish(() => work.reject(error));
      // Its jobs must not wait for a thread that is gone.
      const successor = this.waiting.length > 0 ? this.start() : null;
      if (successor) this.next(successor);
    });
    worker.postMessage(work.job);
  }
}

/** The other side: answers each job of a thread with what `work` returns. */
export function serve<Job, Result>(work: (job: Job) => Result | Promise<Result>): void {
  parentPort?.on('message', async (job: Job) => {
    try {
      parentPort?.postMessage({ result: await work(job) } satisfies Reply);
    } catch (error) {
      parentPort?.postMessage({ failure: String(error) } satisfies Reply);
    }
  });
}
