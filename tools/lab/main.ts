// npm run lab: opens the built game in Chromium, and runs the scripts that are sent to it. They can
// also turn the game's clock.
import { mkdirSync, rmSync } from 'node:fs';
import { createServer } from 'node:http';
import { join, resolve } from 'node:path';
import { text } from 'node:stream/consumers';
import { inspect, parseArgs } from 'node:util';
import { Lab } from './lab';
import { loadPlayedWorld } from './played-world';

const { values: options } = parseArgs({
  options: {
    /** Days that the bot plays first. Without this option, the player is new. */
    days: { type: 'string' },
    seed: { type: 'string', default: '1' },
    temperament: { type: 'string', default: 'frugal' },
    /**
     * Lessons that the player hasn't had yet, by their checkers in `guides.ts`. Only with `days`.
     */
    untaught: { type: 'string' },
    /** Live events, as in the server's setting `EVENTS`. */
    events: { type: 'string' },
    /** Versions that an app store reviews, as in the server's setting `IN_REVIEW`: "ios:2.2.1". */
    review: { type: 'string' },
    platform: { type: 'string' },
    channel: { type: 'string' },
    size: { type: 'string', default: '390x844' },
    /**
     * Pixels of a picture for each point of the screen. With 2, pictures are as sharp as on a
     * phone.
     */
    density: { type: 'string', default: '1' },
    /** Folder for the lab's socket and pictures. */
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

/**
 * Settles when the latest script has ended. Scripts run one after the other, because they all use
 * the same simulated finger.
 */
let previousScript: Promise<unknown> = Promise.resolve();

function run(script: string): Promise<unknown> {
  const work = async () => {
    await lab.resumeTime();
    const tools = lab.scriptTools();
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

// A script runs with all rights of this user. So only this user may write to the socket, and web
// pages can't.
const server = createServer(async (request, response) => {
  const answer = await run(await text(request)).catch((error) => error);
  const errors = lab.takeErrors().map((error) => `The page reports: ${error}`);
  response.end(`${[print(answer), ...errors].join('\n')}\n`);
});
const umask = process.umask(0o177);
server.listen(socket, () => {
  process.umask(umask);
  console.log(
    `The lab is open. Send it scripts: curl --unix-socket ${socket} lab -d 'return controls()'`,
  );
});

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => void lab.close().finally(() => process.exit()));
}
