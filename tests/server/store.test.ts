import { type ChildProcess, spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, readdirSync } from 'node:fs';
import { chown, mkdir, mkdtemp, readdir, rm, stat } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { text } from 'node:stream/consumers';
import { setTimeout } from 'node:timers/promises';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { backUpPlayers } from '../../server/backup';
import { projectFolder } from '../../server/settings';
import { Documents } from '../../server/store/documents';
import { Store } from '../../server/store/store';

let dataDir: string;
let saver: Saver;

/** A process that saves to a store without a pause. */
class Saver {
  /** The numbers of all saves that the store has confirmed. */
  readonly confirmed: string[] = [];
  refused = 0;
  private readonly child: ChildProcess;

  /** `user` is the id of the user who runs the process, if not the current one. */
  constructor(folder: string, user?: number) {
    const args = [process.execPath, '--import', 'tsx', `${import.meta.dirname}/saver.ts`, folder];
    // Without `trap`, the process would end when it writes beyond the size limit. With it, only
    // that write fails, as on a full disk.
    const script = `trap '' XFSZ; exec "$@"`;
    this.child = spawn('sh', ['-c', script, 'sh', ...args], {
      stdio: ['ignore', 'pipe', 'ignore'],
      uid: user,
      gid: user,
    });
    createInterface(this.child.stdout!).on('line', (line) => {
      if (line === 'refused') this.refused++;
      else if (/^\d+$/.test(line)) this.confirmed.push(line);
    });
  }

  async waitForSaves(count: number): Promise<void> {
    const wanted = this.confirmed.length + count;
    await vi.waitUntil(() => this.confirmed.length >= wanted, { timeout: 30_000 });
  }

  /** Sets the size in bytes beyond which no file of the process may grow. */
  limitFiles(bytes: number | 'unlimited'): void {
    const { status } = spawnSync('prlimit', [`--pid=${this.child.pid}`, `--fsize=${bytes}:`]);
    expect(status).toBe(0);
  }

  /** Pauses the process. A backup has to wait meanwhile, because this process makes the copy. */
  pause(): void {
    this.child.kill('SIGSTOP');
  }
  resume(): void {
    this.child.kill('SIGCONT');
  }

  async kill(): Promise<void> {
    if (this.child.signalCode) return;
    this.child.kill('SIGKILL');
    await once(this.child, 'exit');
  }
}

beforeEach(async () => {
  dataDir = await mkdtemp(join(tmpdir(), 'store-'));
  saver = new Saver(dataDir);
  await saver.waitForSaves(100);
});
afterEach(async () => {
  await saver.kill();
  await rm(dataDir, { recursive: true, force: true });
});

/** Returns those of the confirmed saves that are missing when the folder's store is opened. */
async function findLostSaves(folder: string, confirmed: readonly string[]): Promise<string[]> {
  const store = await Store.open(folder);
  const saves = new Documents<string>('save');
  const lost: string[] = [];
  for (const number of confirmed) {
    if (!(await store.transact((transaction) => saves.get(transaction, number)))) lost.push(number);
  }
  await store.close();
  return lost;
}

const hasPrlimit = spawnSync('prlimit', ['--version']).status === 0;

test('no confirmed save is lost when the disk was full for a while', async ({ skip }) => {
  skip(!hasPrlimit, 'Only Linux lets one process change what another may write.');
  const { size } = await stat(join(dataDir, 'players/data.mdb'));
  saver.limitFiles(size);
  await vi.waitUntil(() => saver.refused > 100, { timeout: 30_000 });
  saver.limitFiles('unlimited');
  await saver.waitForSaves(200);
  await saver.kill();
  expect(await findLostSaves(dataDir, saver.confirmed)).toEqual([]);
});

test('a killed server has stored all confirmed saves, and no other server can use its folder while it runs', async () => {
  await expect(Store.open(dataDir)).rejects.toThrow('Another server is using');
  const next = Store.open(dataDir);
  await saver.waitForSaves(100);
  await saver.kill();
  await (await next).close();
  expect(await findLostSaves(dataDir, saver.confirmed)).toEqual([]);
});

test('a backup that is made under load is complete, and no save is lost meanwhile', async () => {
  const earlier = [...saver.confirmed];
  const backup = join(dataDir, 'backup');
  await backUpPlayers({ dataDir, port: 0 }, backup);
  await saver.kill();
  expect(await findLostSaves(backup, earlier)).toEqual([]);
  expect(await findLostSaves(dataDir, saver.confirmed)).toEqual([]);
});

/**
 * Starts the program behind `npm run backup`, as the user with the id `user` or, if omitted, as the
 * current user.
 */
function startBackup(folder: string, user?: number): ChildProcess {
  const args = ['--import', 'tsx', `${projectFolder}/server/main.ts`, 'backup', folder];
  const env = { ...process.env, DATA_DIR: dataDir };
  const stdio = ['ignore', 'ignore', 'pipe'] as const;
  return spawn(process.execPath, args, {
    cwd: projectFolder,
    env,
    stdio: [...stdio],
    uid: user,
    gid: user,
  });
}

const backupAttemptsIn = (folder: string): string[] =>
  existsSync(folder) ? readdirSync(folder).filter((name) => name.includes('unfinished')) : [];

/** Waits until this many backups have requested a copy from the server, which is paused. */
const waitUntilOrdered = (folder: string, count: number): Promise<unknown> =>
  vi.waitUntil(
    () => {
      const attempts = backupAttemptsIn(folder);
      return attempts.filter((name) => existsSync(join(folder, name, 'players'))).length === count;
    },
    { timeout: 30_000 },
  );

test('a backup leaves nothing behind when the disk becomes full', async ({ skip }) => {
  skip(!hasPrlimit, 'Only Linux lets one process change what another may write.');
  await mkdir(join(dataDir, 'disk'));
  saver.limitFiles(16_384);
  const to = join(dataDir, 'disk/backups/today');
  await expect(backUpPlayers({ dataDir, port: 0 }, to)).rejects.toThrow("can't be backed up");
  expect(await readdir(join(dataDir, 'disk'))).toEqual([]);
});

test('a cancelled backup leaves nothing behind, and the next backup removes the files of a killed one', async () => {
  const to = join(dataDir, 'backup');
  saver.pause();
  const cancelled = startBackup(to);
  await waitUntilOrdered(to, 1);
  cancelled.kill('SIGTERM');
  await once(cancelled, 'exit');
  expect(existsSync(to)).toBe(false);

  const killed = startBackup(to);
  await waitUntilOrdered(to, 1);
  const [remains = ''] = backupAttemptsIn(to);
  const running = startBackup(to);
  await waitUntilOrdered(to, 2);
  killed.kill('SIGKILL');
  await once(killed, 'exit');
  const last = startBackup(to);
  // The last backup removes the files of the killed backup, but not those of the backup that is
  // still running.
  await vi.waitUntil(() => !backupAttemptsIn(to).includes(remains), { timeout: 30_000 });
  await waitUntilOrdered(to, 2);
  const ends = [running, last].map((backup) => once(backup, 'exit'));
  saver.resume();
  expect((await Promise.all(ends)).map(([code]) => code).sort()).toEqual([0, 1]);
  expect((await readdir(to)).sort()).toEqual(['players', 'secret']);
  expect(await findLostSaves(to, saver.confirmed.slice(0, 100))).toEqual([]);
});

test('the server makes no copy for a backup that was killed, and refuses to start from its remains', async () => {
  const to = join(dataDir, 'backup');
  saver.pause();
  const killed = startBackup(to);
  await waitUntilOrdered(to, 1);
  // Gives the backup time to request the copy before it is killed.
  await setTimeout(500);
  killed.kill('SIGKILL');
  await once(killed, 'exit');
  saver.resume();
  await saver.waitForSaves(200);
  const [remains = ''] = backupAttemptsIn(to);
  expect(await readdir(join(to, remains, 'players'))).toEqual([]);
  await expect(Store.open(to)).rejects.toThrow('a backup that was killed');
});

test("only the system user who owns the players' data can back it up, and other users are told which command to use", async ({
  skip,
}) => {
  skip(process.getuid?.() !== 0, 'Only root can run processes as other users.');
  const user = 12_345;
  await saver.kill();
  await rm(dataDir, { recursive: true });
  await mkdir(dataDir);
  await chown(dataDir, user, user);
  saver = new Saver(dataDir, user);
  await saver.waitForSaves(100);
  const to = join(dataDir, 'backup');

  for (const other of [0, 54_321]) {
    const refused = startBackup(to, other);
    const message = text(refused.stderr!);
    expect(await once(refused, 'exit')).toEqual([1, null]);
    expect(await message).toContain(
      `sudo --preserve-env=DATA_DIR,STORE_SECRET -u '#${user}' npm run backup -- ${to}`,
    );
    expect(existsSync(to)).toBe(false);
  }
  expect(await once(startBackup(to, user), 'exit')).toEqual([0, null]);
});
