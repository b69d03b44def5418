/*
 * Times the switch between the main board and the cup board by stepping the game clock by hand,
 * and then the script that the cup board adds to a frame after it has been left. The steps depend
 * on their order: one visit to the cup and back comes before the timed turns, and frames are timed
 * with the view before it is destroyed.
 */
import '../../src/engine/host/node/environment';
import { BoardController } from '../../src/board/model/board-controller';
import { BoardType } from '../../src/board/model/game-board-define';
import { Entry } from '../../src/core/entry';
import { GameModule } from '../../src/core/game-enum';
import { clock } from '../../src/engine';
import { CupController } from '../../src/events/cup/cup-controller';
import { CupId } from '../../src/events/cup/cup-define';
import { goToCup } from '../../src/events/cup/cup-entrances';
import { CupBoardViewController } from '../../src/events/cup/cup-pages';
import { TabBarManager } from '../../src/ui/tabs/tab-bar-manager';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { quietPlayer } from '../../tests/support/quiet-player';
import { CURTAIN, timeOfFrame } from './game-figures';
import { type Measurements, ms } from './measure';

/** Long enough for every countdown and hint to have its turn. */
const FRAMES = 12 * 60;

/**
 * Gives waiting promise callbacks a chance to run. Without it, isThere could not change while the
 * loop steps the clock.
 */
const breathe = () => new Promise((resolve) => setImmediate(resolve));

const run = await quietPlayer('cup', 12);
CupController.instance.startCupActivity(CupId.SUMMER);
for (const cup of CupController.instance.userCupData.cups) cup.hadShowRule = true;

/** Milliseconds until the other board takes touches: a frame lasts as its script, or a 60th second. */
async function switchTo(board: BoardType): Promise<number> {
  const { Main, Cup } = GameModule;
  const [from, to] = board === BoardType.CUP ? [Main, Cup] : [Cup, Main];
  let isThere = false;
  let time = 0;
  void Entry.require(TabBarManager)
    .switchBetween(from, to, CupId.SUMMER, TabStage.Board)
    .then(() => (isThere = true));
  await breathe();
  while (!isThere) {
    const start = performance.now();
    clock.step(1 / 60);
    await breathe();
    // A step that takes 5 ms counts as 16.7 ms and one that takes 30 ms counts as 30, so quick
    // script can't make the switch shorter than its frames.
    time += Math.max(performance.now() - start, 1000 / 60);
  }
  if (BoardController.curBoardType !== board) throw new Error('The board was not switched.');
  // Two more seconds of game time pass before the next switch, and they aren't counted.
  const end = clock.time + 2;
  await run.until(() => clock.time > end);
  return time;
}

const frameTime = (): Promise<number> => timeOfFrame(FRAMES, 12);

// The first visit waits for files.
let hasArrived = false;
void goToCup(CupId.SUMMER, TabStage.Board).then(() => (hasArrived = true));
await run.until(() => hasArrived);
await switchTo(BoardType.MAIN);

const ways: number[] = [];
for (let turn = 0; turn < 5; turn++) {
  ways.push(Math.max(await switchTo(BoardType.CUP), await switchTo(BoardType.MAIN)));
}
const beside = await frameTime();
Entry.require(CupBoardViewController).destroyView();
const alone = await frameTime();
await run.close();

/**
 * The middle one of the five sorted turns counts, so two slow turns don't spoil the result: 190,
 * 195, 200, 260 and 400 give 200.
 */
export const measurements: Measurements = {
  'from board to board with the curtain, once both have been seen': () =>
    ms(ways.sort((a, b) => a - b)[2] ?? 0, 200, CURTAIN),
  'the cup board that was left, script of a frame': () => ms(Math.max(beside - alone, 0), 0.01),
};
