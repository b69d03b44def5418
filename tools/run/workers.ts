import { type ChildProcess, fork } from 'node:child_process';
import { once } from 'node:events';
import { availableParallelism } from 'node:os';
import { fileURLToPath } from 'node:url';

/** What a worker process receives. */
export interface WorkerJob {
  readonly module: string;
  /** Name of the function that `module` exports. */
  readonly name: string;
  readonly input: unknown;
}

export type WorkerReply = { readonly result: unknown } | { readonly failure: string };

/** A worker process ended in the middle of a job, for example because native code aborted. */
export class WorkerEnded extends Error {}

const idle: ChildProcess[] = [];
const waiting: (() => void)[] = [];
let busy = 0;

/**
 * Returns a function that runs the exported function `name` of `module` in a worker process. All
 * callers share one pool, with a process for each core. They are processes because native code that
 * aborts in a thread would end the whole program.
 */
export function inWorker<Work extends (input: never) => unknown>(module: URL, name: string) {
  return async (input: Parameters<Work>[0]): Promise<Awaited<ReturnType<Work>>> => {
    if (busy < availableParallelism()) busy++;
    else await new Promise<void>((resolve) => waiting.push(resolve));
    try {
      const reply = await runJob(idle.pop() ?? startWorker(), { module: module.href, name, input });
      if ('failure' in reply) throw new Error(reply.failure);
      return reply.result as Awaited<ReturnType<Work>>;
    } finally {
      // The next job takes over this one's place, so `busy` stays the same.
      const next = waiting.shift();
      if (next) next();
      else busy--;
    }
  };
}

const startWorker = (): ChildProcess =>
  fork(new URL('./worker-process.ts', import.meta.url), {
    cwd: fileURLToPath(new URL('../..', import.meta.url)),
    execArgv: ['--import', 'tsx'],
    serialization: 'advanced',
    // Errors come back as replies. The error output is ignored, because it only contains what
    // native code prints when it aborts, and that doesn't name the job.
    stdio: ['ignore', 'inherit', 'ignore', 'ipc'],
  });

async function runJob(worker: ChildProcess, job: WorkerJob): Promise<WorkerReply> {
  const done = new AbortController();
  const { signal } = done;
  worker.ref();
  worker.channel?.ref();
  worker.send(job);
  try {
    const ended = once(worker, 'exit', { signal }).then(([code, killedBy]) => {
      throw new WorkerEnded(`its process ended with ${killedBy ?? code}`);
    });
    const [reply] = await Promise.race([once(worker, 'message', { signal }), ended]);
    idle.push(worker);
    return reply;
  } finally {
    done.abort();
    // Lets this program end while the worker is idle. The worker then ends, too.
    worker.unref();
    worker.channel?.unref();
  }
}
