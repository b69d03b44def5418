import { type ChildProcess, spawn, spawnSync } from 'node:child_process';
import { once } from 'node:events';
import { existsSync } from 'node:fs';
import { chown, mkdir, mkdtemp, readdir, rm, stat, symlink } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { backUp } from '../../server/backup';
import { projectFolder } from '../../server/settings';
import { Documents } from '../../server/store/documents';
import { Store } from '../../server/store/store';

let dataDir: string;
let saver: Saver;

/** A store under load, in a process of its own. */
class Saver {
  /** The numbers of the saves that the store has confirmed. */
  readonly confirmed: string[] = [];
  refused = 0;
  private readonly child: ChildProcess;

  /** `user` is the number of one, if not this. */
  constructor(folder: string, user?: number) {
    const args = [process.execPath, '--import', 'tsx', `${import.meta.dirname}/saver.ts`, folder];
    // Where a file may not grow, the write is to fail and the process to live on, as on a full disk.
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

  async saves(count: number): Promise<void> {
    const wanted = this.confirmed.length + count;
    await vi.waitUntil(() => this.confirmed.length >= wanted, { timeout: 30_000 });
  }

  /** No file of the process may grow beyond so many bytes. */
  limitFiles(bytes: number | 'unlimited'): void {
    const { status } = spawnSync('prlimit', [`--pid=${this.child.pid}`, `--fsize=${bytes}:`]);
    expect(status).toBe(0);
  }

  /** A backup waits meanwhile. */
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
  await saver.saves(100);
});
afterEach(async () => {
  await saver.kill();
  await rm(dataDir, { recursive: true, force: true });
});

/** Of these saves, those that a server doesn't find when it starts in the folder. */
async function lostIn(folder: string, confirmed: readonly string[]): Promise<string[]> {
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

test('a disk that was full costs no save that was confirmed', async ({ skip }) => {
  skip(!hasPrlimit, 'Only Linux lets one process change what another may write.');
  const { size } = await stat(join(dataDir, 'players/data.mdb'));
  saver.limitFiles(size);
  await vi.waitUntil(() => saver.refused > 100, { timeout: 30_000 });
  saver.limitFiles('unlimited');
  await saver.saves(200);
  await saver.kill();
  expect(await lostIn(dataDir, saver.confirmed)).toEqual([]);
});

test('a killed server has kept its word, and its folder to itself until then', async () => {
  await expect(Store.open(dataDir)).rejects.toThrow('Another server is using');
  const next = Store.open(dataDir);
  await saver.saves(100);
  await saver.kill();
  await (await next).close();
  expect(await lostIn(dataDir, saver.confirmed)).toEqual([]);
});

test('a backup that is made under load is whole, and costs no save', async () => {
  const earlier = [...saver.confirmed];
  const backup = join(dataDir, 'backup');
  await backUp({ dataDir, port: 0 }, backup);
  await saver.kill();
  expect(await lostIn(backup, earlier)).toEqual([]);
  expect(await lostIn(dataDir, saver.confirmed)).toEqual([]);
});

/** `npm run backup`, without npm. */
function startBackup(folder: string): ChildProcess {
  const args = ['--import', 'tsx', `${projectFolder}/server/main.ts`, 'backup', folder];
  const env = { ...process.env, DATA_DIR: dataDir };
  return spawn(process.execPath, args, { cwd: projectFolder, env, stdio: 'ignore' });
}

const has = (path: string): boolean => existsSync(join(dataDir, path));

test('a backup that runs out of room leaves nothing behind', async ({ skip }) => {
  skip(!hasPrlimit, 'Only Linux lets one process change what another may write.');
  await mkdir(join(dataDir, 'disk'));
  saver.limitFiles(16_384);
  const to = join(dataDir, 'disk/backup');
  await expect(backUp({ dataDir, port: 0 }, to)).rejects.toThrow("can't be copied");
  expect(await readdir(join(dataDir, 'disk'))).toEqual([]);
});

test.each([
  ['SIGTERM', false],
  ['SIGKILL', true],
] as const)('a backup that is ended by %s can be tried again', async (signal, staysBehind) => {
  const to = join(dataDir, 'backup');
  saver.pause();
  const backup = startBackup(to);
  await vi.waitUntil(() => has('backup/players.unfinished/players'), { timeout: 30_000 });
  backup.kill(signal);
  await once(backup, 'exit');
  expect(has('backup')).toBe(staysBehind);
  saver.resume();
  await backUp({ dataDir, port: 0 }, to);
  expect((await readdir(to)).sort()).toEqual(['players', 'secret']);
  expect(await lostIn(to, saver.confirmed.slice(0, 100))).toEqual([]);
});

test('of two backups into the same folder, one is made', async () => {
  const to = join(dataDir, 'backup');
  const ends = [startBackup(to), startBackup(to)].map((backup) => once(backup, 'exit'));
  expect((await Promise.all(ends)).map(([code]) => code).sort()).toEqual([0, 1]);
  expect(await lostIn(to, saver.confirmed.slice(0, 100))).toEqual([]);
});

test("root backs up another user's players into a folder that only root may open", async ({
  skip,
}) => {
  skip(process.getuid?.() !== 0, 'This needs root.');
  const user = 12_345;
  await saver.kill();
  await rm(dataDir, { recursive: true });
  await mkdir(dataDir);
  await chown(dataDir, user, user);
  saver = new Saver(dataDir, user);
  await saver.saves(100);
  const guarded = await mkdtemp(join(tmpdir(), 'guarded-'));
  onTestFinished(() => rm(guarded, { recursive: true }));
  const [code] = await once(startBackup(join(guarded, 'backup')), 'exit');
  expect(code).toBe(0);
  expect((await stat(join(guarded, 'backup/players/data.mdb'))).uid).toBe(user);
  expect(await lostIn(join(guarded, 'backup'), saver.confirmed.slice(0, 100))).toEqual([]);

  // Where that user may write, a link leads nobody else astray.
  const own = join(dataDir, 'backup');
  await mkdir(own);
  await chown(own, user, user);
  await symlink(join(guarded, 'backup'), join(own, 'players.unfinished'));
  expect((await once(startBackup(own), 'exit'))[0]).toBe(1);
  expect((await readdir(join(guarded, 'backup'))).sort()).toEqual(['players', 'secret']);
});
