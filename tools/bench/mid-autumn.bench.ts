import '../../src/engine/host/node/environment';
import { clock } from '../../src/engine';
import { MidAutumnActivityViewController } from '../../src/events/mid-autumn/mid-autumn-windows';
import { quietPlayer } from '../../tests/support/quiet-player';
import { type Measurements, timeOf } from './measure';

const FRAMES = 5 * 60;

const run = await quietPlayer('midAutumn', 16);
const window = run.controller(MidAutumnActivityViewController);
run.finger.tap('items/board');
await run.untilShown('mid_atum_entrance');

/** Milliseconds until the window is open: each frame lasts as its script, or as long as the clock says. */
async function open(): Promise<number> {
  let time = 0;
  let last = performance.now();
  let gameTime = clock.time;
  let isThere = false;
  window.showView(undefined, () => (isThere = true));
  await run.until(() => {
    const now = performance.now();
    time += Math.max(now - last, (clock.time - gameTime) * 1000);
    [last, gameTime] = [now, clock.time];
    return isThere;
  });
  return time;
}

async function frameTime(): Promise<number> {
  run.screen.wait(2);
  const rest = () => {
    for (let frame = 0; frame < FRAMES; frame++) clock.step(1 / 60);
  };
  return (await timeOf(rest, 12)) / FRAMES;
}

const before = await frameTime();
const ways: number[] = [];
let inside = 0;
for (let turn = 0; turn < 3; turn++) {
  ways.push(await open());
  inside = await frameTime();
  window.hideView();
  await run.until(() => !run.find('mid_autumn_activity_view'));
}
const after = await frameTime();
await run.close();

export const measurements: Measurements = {
  'to the mini board, with its motion': () => ({
    value: ways.sort((a, b) => a - b)[1] ?? 0,
    unit: 'ms',
    goal: 300,
  }),
  'the mini board at rest, script of a frame': () => ({ value: inside, unit: 'ms', goal: 0.5 }),
  'the mini board that was left, script of a frame': () => ({
    value: Math.max(after - before, 0),
    unit: 'ms',
    goal: 0.01,
  }),
};
