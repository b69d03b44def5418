import { spawn } from 'node:child_process';
import { availableParallelism } from 'node:os';
import { projectFolder } from '../content/paths';

/**
 * Much longer than any command of the project takes. A command that runs longer hangs, and is ended
 * so that it doesn't hold up the rest.
 */
const TIMEOUT_MINUTES = 30;

export interface CommandResult {
  ok: boolean;
  /** Everything that the command printed, including errors, in the original order. */
  output: string;
}

/**
 * Runs a command in the project's folder and returns what it prints. With "inherit", the output
 * goes straight to the terminal instead. The promise never rejects.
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
      // Programs that the command has started may still be running and keep these streams open.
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
  // By default, Node.js encodes only four pictures at once, however many cores there are.
  const env = { UV_THREADPOOL_SIZE: String(Math.max(4, availableParallelism())) };
  return run(process.execPath, ['--import', 'tsx', path], env, stdio);
}

/** Runs a program of an installed package, such as `typescript/bin/tsc`. */
export function runPackage(
  program: string,
  args: readonly string[],
  env?: NodeJS.ProcessEnv,
): Promise<CommandResult> {
  return run(process.execPath, [`node_modules/${program}`, ...args], env);
}
