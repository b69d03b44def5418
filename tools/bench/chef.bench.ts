import '../../src/engine/host/node/environment';
import { BoardController } from '../../src/board/model/board-controller';
import { BoardType } from '../../src/board/model/game-board-define';
import { clock } from '../../src/engine';
import { ChefController } from '../../src/events/chef/chef-controller';
import { ChefBoardViewController } from '../../src/events/chef/chef-windows';
import { quietPlayer } from '../../tests/support/quiet-player';
import { type Measurements, timeOf } from './measure';

const FRAMES = 5 * 60;

const run = await quietPlayer('chef', 16);
ChefController.instance.tryParticipateIn();
const kitchen = run.controller(ChefBoardViewController);
run.finger.tap('items/board');
await run.untilShown('change/chef');

/** Milliseconds until the other board takes touches: each frame lasts as its script, or as long as the clock says. */
async function switchTo(board: BoardType): Promise<number> {
  let time = 0;
  let last = performance.now();
  let gameTime = clock.time;
  let isThere = false;
  const arrive = () => (isThere = true);
  if (board === BoardType.CHEF) kitchen.showView(undefined, arrive);
  else kitchen.hideView(arrive);
  await run.until(() => {
    const now = performance.now();
    time += Math.max(now - last, (clock.time - gameTime) * 1000);
    [last, gameTime] = [now, clock.time];
    return isThere;
  });
  if (BoardController.curBoardType !== board) throw new Error('The board was not switched.');
  run.screen.wait(2);
  return time;
}

async function frameTime(): Promise<number> {
  const rest = () => {
    for (let frame = 0; frame < FRAMES; frame++) clock.step(1 / 60);
  };
  return (await timeOf(rest, 12)) / FRAMES;
}

const ways: number[] = [];
for (let turn = 0; turn < 5; turn++) {
  ways.push(Math.max(await switchTo(BoardType.CHEF), await switchTo(BoardType.MAIN)));
}
const beside = await frameTime();
kitchen.destroyView();
const alone = await frameTime();
const anew = await switchTo(BoardType.CHEF);
const inside = await frameTime();
await run.close();

export const measurements: Measurements = {
  'to the kitchen or back, with the curtain': () => ({
    value: ways.slice(1).sort((a, b) => a - b)[1] ?? 0,
    unit: 'ms',
    goal: 300,
  }),
  'the same when its view is built anew': () => ({ value: anew, unit: 'ms', goal: 300 }),
  'the kitchen at rest, script of a frame': () => ({ value: inside, unit: 'ms', goal: 0.5 }),
  'the kitchen that was left, script of a frame': () => ({
    value: Math.max(beside - alone, 0),
    unit: 'ms',
    goal: 0.01,
  }),
};
