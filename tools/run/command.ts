import { spawn } from 'node:child_process';
import { availableParallelism } from 'node:os';
import { projectFolder } from '../content/paths';

/** No command of the project takes near as long: one that does hangs, and must not hold up the rest. */
const TIMEOUT_MINUTES = 30;

export interface CommandResult {
  ok: boolean;
  /** All that the command printed, errors included, in the order it came. */
  output: string;
}

/**
 * Runs a command in the project's folder and collects what it prints, unless that is to be seen at once. It always
 * settles, never rejects.
 */
export function run(
  command: string,
  args: readonly string[],
  env: NodeJS.ProcessEnv = {},
  stdio: 'pipe' | 'inherit' = 'pipe',
): Promise<CommandResult> {
  return new Promise((settle) => {
    const child = spawn(command, args, {
      cwd: projectFolder,
      env: { ...process.env, ...env },
      stdio: ['ignore', stdio, stdio],
    });
    const chunks: Buffer[] = [];
    const streams = [child.stdout, child.stderr].filter((stream) => stream !== null);
    for (const stream of streams) stream.on('data', (chunk: Buffer) => chunks.push(chunk));

    const end = (ok: boolean, reason = '') => {
      clearTimeout(limit);
      settle({ ok, output: Buffer.concat(chunks).toString() + reason });
    };
    const limit = setTimeout(() => {
      child.kill('SIGKILL');
      // Programs that it started may live on and hold these open.
      for (const stream of streams) stream.destroy();
      end(
        false,
        `\n${[command, ...args].join(' ')} did not end within ${TIMEOUT_MINUTES} minutes.`,
      );
    }, TIMEOUT_MINUTES * 60_000);
    child.once('error', (error) => end(false, `${command} could not be started: ${error.message}`));
    child.once('close', (code, signal) =>
      end(code === 0, signal ? `\n${command} was ended by ${signal}.` : ''),
    );
  });
}

/** Runs one of the project's own TypeScript programs. */
export function runScript(path: string, stdio?: 'pipe' | 'inherit'): Promise<CommandResult> {
  // Node encodes four pictures at once, however many cores there are.
  const env = { UV_THREADPOOL_SIZE: String(Math.max(4, availableParallelism())) };
  return run(process.execPath, ['--import', 'tsx', path], env, stdio);
}

/** Runs a program of an installed package, as `typescript/bin/tsc`. */
export function runPackage(
  program: string,
  args: readonly string[],
  env?: NodeJS.ProcessEnv,
): Promise<CommandResult> {
  return run(process.execPath, [`node_modules/${program}`, ...args], env);
}
