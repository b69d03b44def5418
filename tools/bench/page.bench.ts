import { setTimeout as sleep } from 'node:timers/promises';
import { buildPageAndServer } from '../../tests/browser/build-page';
import { GamePage } from '../../tests/browser/game-page';
import { GameServer } from '../../tests/browser/game-server';
import { type Measured, type Measurements, ms } from './measure';

interface Start {
  milliseconds: number;
  /**
   * Milliseconds for which the page's own thread worked. A busy machine doesn't change them much.
   */
  worked: number;
}

/**
 * `cold` is a player's first visit, which shows the story. `cached` is a later one, which shows the
 * main screen.
 */
interface Starts {
  cold: Start;
  cached: Start;
}

interface Device {
  /** How many times slower the device is than this machine. */
  slower: number;
  /** Bytes per second, and milliseconds until a reply begins. */
  network: { downloadThroughput: number; uploadThroughput: number; latency: number };
}

const thisMachine: Device = {
  slower: 1,
  network: { downloadThroughput: -1, uploadThroughput: -1, latency: 0 },
};
const weakPhone: Device = {
  slower: 4,
  network: { downloadThroughput: 10e6 / 8, uploadThroughput: 5e6 / 8, latency: 60 },
};

/**
 * Milliseconds between two checks whether the page is ready. Each check slows down a weak phone, so
 * they are rare, and the page itself records when it was ready.
 */
const POLL_INTERVAL = 300;
/**
 * Milliseconds until the browser has removed the previous page. This work would otherwise slow down
 * the page that is measured next.
 */
const CLEANUP_WAIT = 1000;

/**
 * Number of first visits, of which the fastest counts. Other work on the machine only makes them
 * slower.
 */
const ROUNDS = 3;
/** Number of later visits after each first one. */
const RETURNS = 3;

const taken = new Map<Device, Promise<Starts>>();

function startsOn(device: Device): Promise<Starts> {
  const starts = taken.get(device) ?? measureStarts(device);
  taken.set(device, starts);
  return starts;
}

async function measureStarts({ slower, network }: Device): Promise<Starts> {
  await buildPageAndServer();
  const server = await GameServer.start();
  const game = await GamePage.launch({ isRookie: true, hasGraphicsCard: true });
  try {
    const devtools = await game.page.context().newCDPSession(game.page);
    await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
    const work = async (): Promise<number> => {
      const { metrics } = await devtools.send('Performance.getMetrics');
      return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1000;
    };
    const readyAt = () =>
      game.evaluate(() => performance.getEntriesByName('ready')[0]?.startTime ?? 0);
    const open = async (): Promise<Start> => {
      // Another page gets another process, whose work is counted from 0.
      await game.page.goto('about:blank');
      await sleep(CLEANUP_WAIT);
      const before = await work();
      await game.page.goto(server.address);
      let milliseconds = 0;
      while (!milliseconds) {
        await sleep(POLL_INTERVAL);
        milliseconds = await readyAt();
      }
      return { milliseconds, worked: (await work()) - before };
    };
    // The first visit isn't measured, because the server and the browser still make preparations
    // that later visits don't need.
    await open();
    await devtools.send('Network.enable');
    await devtools.send('Network.emulateNetworkConditions', { offline: false, ...network });
    await devtools.send('Emulation.setCPUThrottlingRate', { rate: slower });
    const all: Record<keyof Starts, Start[]> = { cold: [], cached: [] };
    for (let round = 0; round < ROUNDS; round++) {
      await game.clearBrowserData();
      all.cold.push(await open());
      await game.tapOn('skip_btn');
      await game.waitFor('room_view');
      for (let visit = 0; visit < RETURNS; visit++) {
        // During this pause, the page also loads the files that it needs later, so that they are in
        // the cache at the next visit.
        await game.page.waitForTimeout(3000);
        all.cached.push(await open());
      }
    }
    const fastest = (which: keyof Starts): Start =>
      all[which].reduce((a, b) => (b.milliseconds < a.milliseconds ? b : a));
    return { cold: fastest('cold'), cached: fastest('cached') };
  } finally {
    await game.close();
    await server.stop();
  }
}

const worked = (which: keyof Starts) => async (): Promise<Measured> =>
  ms((await startsOn(thisMachine))[which].worked);

const time =
  (device: Device, which: keyof Starts, goal?: number) => async (): Promise<Measured> => ({
    value: (await startsOn(device))[which].milliseconds,
    unit: 'ms',
    goal,
  });

export const measurements: Measurements = {
  'from opening the page to the first screen': time(thisMachine, 'cold', 2500),
  'of these, work of the page itself': worked('cold'),
  'the same from cache': time(thisMachine, 'cached', 1500),
  'of these, work of the page itself, from cache': worked('cached'),
  'on a weak phone, 10 Mbit/s': time(weakPhone, 'cold'),
  'on a weak phone, from cache': time(weakPhone, 'cached'),
};
