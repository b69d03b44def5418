import { fork } from 'node:child_process';
import { EventEmitter, once } from 'node:events';
import { statSync, watch } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';

/** Milliseconds after which whoever writes several files has written all. */
const SETTLED = 100;
const starter = join(import.meta.dirname, 'followed.mjs');

interface Options {
  /** What it depends on besides the files that it imports. */
  readonly files?: readonly string[];
  /** Runs before each start. */
  readonly prepare?: () => Promise<unknown>;
}

const dateOf = (file: string): number => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? -1;

/** Runs a program, and again whenever something has changed that it is made from. */
export class Follower extends EventEmitter<{ change: [] }> {
  /** With the date that each had when it was read. */
  private readonly files = new Map<string, number>();
  private readonly folders = new Set<string>();
  private wait: NodeJS.Timeout | undefined;
  private isStopped = false;

  constructor(
    private readonly program: string,
    private readonly options: Options = {},
  ) {
    super();
  }

  /** Returns its exit status once it was stopped, or has failed at its first start. */
  async run(): Promise<number> {
    for (let starts = 1; ; starts++) {
      let isOutdated = false;
      const change = once(this, 'change').then(() => {
        isOutdated = true;
      });
      this.files.clear();
      for (const file of this.options.files ?? []) this.add(file);
      await this.options.prepare?.().catch(console.error);
      const child = fork(starter, [pathToFileURL(this.program).href]);
      child.on('message', (url: string) => {
        if (url.startsWith('file:')) this.add(fileURLToPath(url));
      });
      void change.then(() => child.kill());
      const [status] = await once(child, 'exit');
      if (!isOutdated) {
        if (starts === 1) return status ?? 1;
        console.error('It starts again with the next change.');
        // Whatever that is: it may be a file that was missing.
        this.files.set(this.program, 0);
      }
      await change;
      if (this.isStopped) return status ?? 0;
    }
  }

  stop(): void {
    this.isStopped = true;
    this.emit('change');
  }

  /** Watches its folder: an editor may put a new file in the place of the old one. */
  private add(file: string): void {
    if (file.includes('node_modules')) return;
    this.files.set(file, dateOf(file));
    const folder = dirname(file);
    if (!this.folders.has(folder)) watch(folder, () => this.look());
    this.folders.add(folder);
  }

  private look(): void {
    clearTimeout(this.wait);
    this.wait = setTimeout(() => {
      if ([...this.files].some(([file, date]) => dateOf(file) !== date)) this.emit('change');
    }, SETTLED);
  }
}
