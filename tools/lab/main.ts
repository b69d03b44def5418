// Opens the built game in Chromium, on a clock that can be turned, and runs the scripts that are sent to it.
import { mkdirSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import { join, resolve } from 'node:path';
import { text } from 'node:stream/consumers';
import { inspect, parseArgs } from 'node:util';
import { Lab } from './lab';
import { loadPlayedWorld } from './played-world';

const { values: options } = parseArgs({
  options: {
    /** For how many days the bot has played before; a new player without. */
    days: { type: 'string' },
    seed: { type: 'string', default: '1' },
    temperament: { type: 'string', default: 'frugal' },
    /** With `days`: lessons that are still to come, by their checkers in `guides.ts`. */
    untaught: { type: 'string' },
    /** As the server's setting `EVENTS`. */
    events: { type: 'string' },
    /** As the server's setting `IN_REVIEW`: "ios:2.2.1". */
    review: { type: 'string' },
    platform: { type: 'string' },
    channel: { type: 'string' },
    size: { type: 'string', default: '390x844' },
    /** 2 for pictures as sharp as a phone's. */
    density: { type: 'string', default: '1' },
    /** For the socket and the pictures. */
    folder: { type: 'string', default: 'build/lab' },
  },
});

const folder = resolve(options.folder);
const socket = join(folder, 'socket');
mkdirSync(folder, { recursive: true });
rmSync(socket, { force: true });
const [width = 0, height = 0] = options.size.split('x').map(Number);
const lab = await Lab.open({
  ...options,
  folder,
  screen: { width, height },
  density: Number(options.density),
  world: options.days ? await loadPlayedWorld({ ...options, days: options.days }) : undefined,
});

const AsyncFunction = (async () => {}).constructor as new (
  ...names: string[]
) => (...values: unknown[]) => Promise<unknown>;

/** Scripts come one after the other: there is one thumb. */
let previousScript: Promise<unknown> = Promise.resolve();

function run(script: string): Promise<unknown> {
  const work = async () => {
    await lab.resumeTime();
    const tools = lab.tools();
    try {
      return await new AsyncFunction(...Object.keys(tools), script)(...Object.values(tools));
    } finally {
      await lab.stopTime();
    }
  };
  previousScript = previousScript.then(work, work);
  return previousScript;
}

const print = (value: unknown): string =>
  typeof value === 'string'
    ? value
    : inspect(value, { depth: 6, breakLength: 120, maxArrayLength: 400, maxStringLength: 4000 });

// What it is sent runs with all the rights of this user, who alone may use it; web pages can't.
const server = createServer(async (request, response) => {
  const answer = await run(await text(request)).catch((error) => error);
  const errors = lab.takeErrors().map((error) => `The page reports: ${error}`);
  response.end(`${[print(answer), ...errors].join('\n')}\n`);
});
const umask = process.umask(0o177);
server.listen(socket, () => {
  process.umask(umask);
  console.log(`Open. curl --unix-socket ${socket} lab -d 'await ready(); return controls()'`);
});

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => void lab.close().finally(() => process.exit()));
}
