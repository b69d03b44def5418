import { type ChildProcess, fork } from 'node:child_process';
import { availableParallelism } from 'node:os';
import type { DrawJob, Drawn, DrawReply } from './draw-process';

/**
 * Vector art is drawn in processes of their own, one a core. The renderer aborts on some drawings,
 * which in a thread would end the whole build without a word of which it was.
 */
const idle: ChildProcess[] = [];
const waiting: (() => void)[] = [];
let busy = 0;

const ABORTED =
  'the renderer aborts on it. Look for a shape with a filter, clip, mask or opacity that is empty or lies outside the picture';

export async function drawApart(job: DrawJob): Promise<Drawn> {
  if (busy < availableParallelism()) busy++;
  else await new Promise<void>((resolve) => waiting.push(resolve));
  try {
    return await drawIn(idle.pop() ?? start(), job);
  } finally {
    // The place goes straight to the next in line.
    const next = waiting.shift();
    if (next) next();
    else busy--;
  }
}

const start = (): ChildProcess =>
  fork(new URL('./draw-process.ts', import.meta.url), {
    execArgv: ['--import', 'tsx'],
    serialization: 'advanced',
    stdio: ['ignore', 'ignore', 'ignore', 'ipc'],
  });

function drawIn(child: ChildProcess, job: DrawJob): Promise<Drawn> {
  return new Promise((resolve, reject) => {
    const onExit = (code: number | null): void =>
      reject(new Error(code === 1 ? 'draw-process.ts does not start' : ABORTED));
    child.once('exit', onExit).once('message', (reply: DrawReply) => {
      // An idle one keeps nobody alive, and ends with its parent.
      child.off('exit', onExit).unref();
      child.channel?.unref();
      idle.push(child);
      if ('failure' in reply) reject(new Error(reply.failure));
      else resolve(reply);
    });
    child.ref();
    child.channel?.ref();
    child.send(job);
  });
}
