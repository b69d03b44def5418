/*
 * Measures the way to the mini board, a frame while it is open, and what a frame still costs after
 * it was left. The last figure needs the same reading before the first visit and after the third,
 * so the order of the steps matters.
 */
import '../../src/engine/host/node/environment';
import { MidAutumnActivityViewController } from '../../src/events/mid-autumn/mid-autumn-windows';
import { quietPlayer } from '../../tests/support/quiet-player';
import { timeOfFrame, timeToArrive } from './game-figures';
import { type Measurements, ms } from './measure';

const FRAMES = 5 * 60;

const run = await quietPlayer('midAutumn', 16);
const window = run.controller(MidAutumnActivityViewController);
run.finger.tap('items/board');
await run.untilShown('mid_atum_entrance');

async function frameTime(): Promise<number> {
  run.screen.wait(2);
  return timeOfFrame(FRAMES, 12);
}

const before = await frameTime();
const ways: number[] = [];
let inside = 0;
// `inside` keeps only the last turn's figure, while all three ways are kept. Of 320, 250 and 270
// ms, the sorted middle one, 270, is reported.
for (let turn = 0; turn < 3; turn++) {
  ways.push(await timeToArrive(run, (arrive) => window.showView(undefined, arrive)));
  inside = await frameTime();
  window.hideView();
  await run.until(() => !run.find('mid_autumn_activity_view'));
}
/**
 * Only the surplus over `before` is reported: 0.305 after 0.300 gives 0.005 ms. A negative
 * difference is noise and becomes 0.
 */
const after = await frameTime();
await run.close();

export const measurements: Measurements = {
  'to the mini board, with its motion': () => ms(ways.sort((a, b) => a - b)[1] ?? 0, 300),
  'the mini board at rest, script of a frame': () => ms(inside, 0.5),
  'the mini board that was left, script of a frame': () => ms(Math.max(after - before, 0), 0.01),
};
