/*
 * Opens the board, sets off the swarm and times frames while catches are emitted at a steady pace
 * between the first and the last free item. The run is closed before the figure is exported.
 */
import '../../src/engine/host/node/environment';
import { GameBoardView } from '../../src/board/view/game-board-view';
import { FireflyController } from '../../src/events/firefly/firefly-controller';
import { fireflyHooks } from '../../src/events/firefly/ports';
import { quietPlayer } from '../../tests/support/quiet-player';
import { mainBoard } from '../bot/board-snapshot';
import { timeOfFrame } from './game-figures';
import { type Measurements, ms } from './measure';

const FRAMES = 2 * 60;
/** Between two fireflies: faster than any finger. */
const GAP = 6;

const run = await quietPlayer('firefly', 16);
run.finger.tap('items/board');
await run.until(() => GameBoardView.getCurBoard()?.isActive());
const grids = mainBoard().gameBoard.boardGrids.filter(({ freeItem }) => freeItem);
const [from, bottle] = [grids.at(0), grids.at(-1)];
if (!from || !bottle) throw new Error('The board has no free items.');
await run.until(() => fireflyHooks.caught.all.length > 0);
FireflyController.instance.swarm.triggerEvent();

/**
 * The frame number restarts with each run. As 120 is a multiple of 6, the pace holds across runs:
 * the last catch comes in frame 114, and the next one six frames later.
 */
const flying = await timeOfFrame(FRAMES, 12, (frame) => {
  if (frame % GAP === 0) fireflyHooks.caught.emit({ from, bottle, hasFilled: false });
});
await run.close();

export const measurements: Measurements = {
  'a frame of the board, with seven fireflies in the air and a swarm': () => ms(flying, 0.5),
};
