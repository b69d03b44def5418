import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { projectFolder } from '../../tools/content/paths';
import { builtServerFile } from '../../tools/run/release';

/**
 * Runs in the server's process before the server starts. Sets its clock, and reports how much CPU
 * time and memory it uses.
 */
const control = `
  const { now } = Date;
  let ahead = Number(process.env.CLOCK_AHEAD ?? 0);
  Date.now = () => now() + ahead;
  const usage = () => ({ ...process.cpuUsage(), memory: process.memoryUsage.rss() });
  process.on('message', (message) => {
    ahead = message.ahead ?? ahead;
    process.send(usage());
  });
  process.channel.unref();`;
const controlModule = `data:text/javascript,${encodeURIComponent(control)}`;

/**
 * Returns by how many milliseconds the clock of this process is ahead of the machine's clock. The
 * two differ because tests set their own time.
 */
export const testClockOffset = (): number =>
  Math.round(Date.now() - performance.timeOrigin - performance.now());

/**
 * Runs the game's server in a process of its own, on a free port and without players. Only the live
 * events that `EVENTS` names run, so that the game doesn't depend on the calendar.
 */
export class GameServer {
  private constructor(
    readonly address: string,
    private readonly child: ChildProcess,
    private readonly dataFolder: string,
  ) {}

  /** `program` contains the arguments with which Node.js starts the server. */
  static async start(
    settings: Readonly<Record<string, string>> = {},
    program: readonly string[] = [builtServerFile],
  ): Promise<GameServer> {
    const dataFolder = await mkdtemp(join(tmpdir(), 'game-data-'));
    const child = spawn(process.execPath, ['--import', controlModule, ...program], {
      cwd: projectFolder,
      env: {
        ...process.env,
        PORT: '0',
        EVENTS: 'none',
        DATA_DIR: dataFolder,
        CLOCK_AHEAD: String(testClockOffset()),
        ...settings,
      },
      stdio: ['ignore', 'pipe', 'pipe', 'ipc'],
    });
    return new GameServer(await waitForAddress(child), child, dataFolder);
  }

  /**
   * Returns the CPU time in milliseconds that all threads of the server have used since its start.
   * Tests measure this and not the duration, because CPU time depends less on other work on the
   * machine.
   */
  async cpuTime(): Promise<number> {
    const { user, system } = await this.sendAndGetUsage();
    return (user + system) / 1000;
  }

  /** Returns the memory that the server uses, in MB. */
  async memory(): Promise<number> {
    return (await this.sendAndGetUsage()).memory / 1e6;
  }

  /**
   * Sets how far the server's clock is ahead of the real time. `CLOCK_AHEAD` does the same from the
   * start.
   */
  async setClockOffset(milliseconds: number): Promise<void> {
    await this.sendAndGetUsage({ ahead: milliseconds });
  }

  private async sendAndGetUsage(
    message = {},
  ): Promise<Record<'user' | 'system' | 'memory', number>> {
    this.child.send(message);
    const [usage] = await once(this.child, 'message');
    return usage;
  }

  async stop(): Promise<void> {
    if (this.child.exitCode === null && this.child.signalCode === null) {
      const ended = once(this.child, 'exit');
      this.child.kill();
      await ended;
    }
    await rm(this.dataFolder, { recursive: true, force: true });
  }
}

/**
 * Resolves with the address that the server prints at its start. If the server ends instead,
 * rejects with its output.
 */
export function waitForAddress(child: ChildProcess): Promise<string> {
  return new Promise((resolve, reject) => {
    let output = '';
    const read = (chunk: Buffer) => {
      output += chunk;
      const address = /https?:\/\/localhost:\d+/.exec(output)?.[0];
      if (address) resolve(address);
    };
    child.stdout?.on('data', read);
    child.stderr?.on('data', read);
    child.once('exit', () =>
      reject(new Error(`The server ended before it was reachable. Its output:\n${output}`)),
    );
  });
}
