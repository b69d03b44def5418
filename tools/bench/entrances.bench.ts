/*
 * Times frames of the main view twice in one run of the game, first with all entrances shown and
 * then after one of them is revealed. Both timings finish while the module loads, so the exported
 * measurements only hand out stored numbers.
 */
import '../../src/engine/host/node/environment';
import { ClientButtonType } from '../../src/core/button-types';
import { MainViewController } from '../../src/ui/main/main-view-controller';
import { GameRun } from '../../tests/game/start-game';
import { showAllEntrances } from '../picture/scenes/entrances';
import { timeOfFrame } from './game-figures';
import { type Measurements, ms } from './measure';

/** Long enough for every countdown, beat and red dot to have its turn. */
const FRAMES = 12 * 60;

async function frameTimes(): Promise<{ folded: number; unfolded: number }> {
  const run = await GameRun.start();
  const main = run.controller(MainViewController);
  await run.until(() => main.view?.giftPackLayer);
  await showAllEntrances(run);
  const folded = await timeOfFrame(FRAMES, 10);
  main.revealEntrance(ClientButtonType.SUBSCRIBE);
  const unfolded = await timeOfFrame(FRAMES, 10);
  // Checked before the run closes: without this button the second figure would describe a column
  // that never unfolded.
  if (!run.find(`entrance_${ClientButtonType.SUBSCRIBE}`)) throw new Error('No buttons are shown.');
  await run.close();
  return { folded, unfolded };
}

const { folded, unfolded } = await frameTimes();

export const measurements: Measurements = {
  'the room with all entrances, a frame without drawing': () => ms(folded, 0.4),
  'the same with the longest column unfolded': () => ms(unfolded, 0.4),
};
