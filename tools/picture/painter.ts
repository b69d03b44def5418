import { type ChildProcess, fork } from 'node:child_process';
import type { Catalog, Inspection, ShotJob } from './shot';

export interface Request {
  /** Code of the game. Only the first request to a process contains it. */
  readonly bundle?: string;
  /**
   * The shot to draw. If it is missing, the request is for the catalog, which lists everything that
   * can be drawn.
   */
  readonly job?: ShotJob;
}

export type Reply = { readonly result: unknown } | { readonly error: string };

/** Milliseconds after which a scene counts as stuck. */
const REPLY_TIMEOUT = 60_000;
/**
 * Number of shots after which a process is replaced. Canvases hold memory that the garbage
 * collector doesn't see.
 */
const SHOTS_PER_PROCESS = 30;

/**
 * Draws shots one after the other in a separate process, so that the game's code is compiled only
 * once.
 */
export class Painter {
  private child: ChildProcess | null = null;
  private requests = 0;

  /** `log` says whether to print the output of the game. */
  constructor(
    private readonly bundle: string,
    private readonly log: 'inherit' | 'ignore',
  ) {}

  static readCatalog(bundle: string): Promise<Catalog> {
    const painter = new Painter(bundle, 'inherit');
    return painter.request<Catalog>().finally(() => painter.close());
  }

  async draw(job: ShotJob): Promise<Inspection> {
    const { width, height, turnedFrom } = job;
    if (!turnedFrom) return this.request(job);
    const { places } = await this.request<Inspection>({ ...job, turnedFrom: { width, height } });
    return this.request({ ...job, usual: places });
  }

  close(): void {
    this.child?.kill('SIGKILL');
    this.child = null;
    this.requests = 0;
  }

  private async request<T>(job?: ShotJob): Promise<T> {
    const { log } = this;
    const request: Request = this.child ? { job } : { job, bundle: this.bundle };
    this.child ??= fork(`${import.meta.dirname}/painter-process.ts`, {
      // A game that starts creates many objects that are needed only for a moment. With more space
      // for them, less time goes into garbage collection.
      execArgv: ['--import', 'tsx', '--max-semi-space-size=64'],
      stdio: ['ignore', log, log, 'ipc'],
      serialization: 'advanced',
    });
    const reply = await ask(this.child, request);
    if ('error' in reply || ++this.requests === SHOTS_PER_PROCESS) this.close();
    if ('error' in reply) throw new Error(reply.error);
    return reply.result as T;
  }
}

function ask(child: ChildProcess, request: Request): Promise<Reply> {
  return new Promise((resolve) => {
    const end = (reply: Reply) => {
      clearTimeout(timer);
      child.off('message', end).off('exit', onExit);
      resolve(reply);
    };
    const onExit = () => end({ error: 'The process that drew the scene ended unexpectedly.' });
    const timer = setTimeout(end, REPLY_TIMEOUT, {
      error: `The scene took longer than ${REPLY_TIMEOUT / 1000} seconds.`,
    });
    child.on('message', end).on('exit', onExit).send(request);
  });
}
