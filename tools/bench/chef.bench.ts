/*
 * Plays the game in Node and times the way between the main board and the kitchen, then the script
 * of a frame in three states: with the kitchen left, with its view destroyed, and inside the
 * kitchen. The steps run in order while the module loads, and the measurements only hand out the
 * finished figures.
 */
import '../../src/engine/host/node/environment';
import { BoardController } from '../../src/board/model/board-controller';
import { BoardType } from '../../src/board/model/game-board-define';
import { ChefController } from '../../src/events/chef/chef-controller';
import { ChefBoardViewController } from '../../src/events/chef/chef-windows';
import { quietPlayer } from '../../tests/support/quiet-player';
import { CURTAIN, timeOfFrame, timeToArrive } from './game-figures';
import { type Measurements, ms } from './measure';

const FRAMES = 5 * 60;

const run = await quietPlayer('chef', 16);
ChefController.instance.tryParticipateIn();
const kitchen = run.controller(ChefBoardViewController);
run.finger.tap('items/board');
await run.untilShown('change/chef');

/** Milliseconds until the other board takes touches. */
async function switchTo(board: BoardType): Promise<number> {
  const time = await timeToArrive(run, (arrive) => {
    if (board === BoardType.CHEF) kitchen.showView(undefined, arrive);
    else kitchen.hideView(arrive);
  });
  if (BoardController.curBoardType !== board) throw new Error('The board was not switched.');
  run.screen.wait(2);
  return time;
}

const frameTime = (): Promise<number> => timeOfFrame(FRAMES, 12);

const ways: number[] = [];
for (let turn = 0; turn < 5; turn++) {
  // The arguments are awaited from left to right, so each turn goes to the kitchen first and ends
  // on the main board.
  ways.push(Math.max(await switchTo(BoardType.CHEF), await switchTo(BoardType.MAIN)));
}
const beside = await frameTime();
// Frames without the view are the base that is subtracted from beside, and the switch after them
// has to build the view anew.
kitchen.destroyView();
const alone = await frameTime();
const anew = await switchTo(BoardType.CHEF);
const inside = await frameTime();
await run.close();

/**
 * The first of the five turns is dropped, and the second fastest of the other four counts: 210,
 * 190, 250 and 200 give 200.
 */
export const measurements: Measurements = {
  'to the kitchen or back, with the curtain': () =>
    ms(ways.slice(1).sort((a, b) => a - b)[1] ?? 0, 200, CURTAIN),
  'the same when its view is built anew': () => ms(anew, 300, CURTAIN),
  'the kitchen at rest, script of a frame': () => ms(inside, 0.5),
  'the kitchen that was left, script of a frame': () => ms(Math.max(beside - alone, 0), 0.01),
};
