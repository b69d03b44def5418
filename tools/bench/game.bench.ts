/*
 * Times repeated calls of `open` on a single prepared run, leaving its start and its closing out
 * of the figure.
 */
import '../../src/engine/host/node/environment';
import { GameRun } from '../../tests/game/start-game';
import { type Measurements, ms, timeOf } from './measure';

export const measurements: Measurements = {
  'a start of the whole game, without a browser': async () => {
    const run = await GameRun.start();
    const value = await timeOf(() => run.open(), 5);
    await run.close();
    return ms(value, 1000);
  },
};
