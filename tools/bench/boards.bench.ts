import '../../src/engine/host/node/environment';
import { BoardController } from '../../src/board/model/board-controller';
import { BoardType } from '../../src/board/model/game-board-define';
import { Entry } from '../../src/core/entry';
import { GameModule } from '../../src/core/game-enum';
import { clock } from '../../src/engine';
import { ChefController } from '../../src/events/chef/chef-controller';
import { ChefBoardViewController } from '../../src/events/chef/chef-windows';
import { CupController } from '../../src/events/cup/cup-controller';
import { CupId } from '../../src/events/cup/cup-define';
import { startOrResumeCup } from '../../src/events/cup/cup-entrances';
import { CupBoardViewController } from '../../src/events/cup/cup-pages';
import type { AnyViewController } from '../../src/ui';
import { TabBarManager } from '../../src/ui/tabs/tab-bar-manager';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { startWithEvent } from '../../tests/support/quiet-player';
import { type Measured, type Measurements, ms } from './measure';
import { timeOfFrame } from './time-of-frame';

/** Milliseconds that the curtain needs to fall and rise between two boards. */
const CURTAIN = 183;
/** Number of frames in which every countdown and every hint runs at least once. */
const FRAMES = 12 * 60;

const run = await startWithEvent('all', 16);

/**
 * Returns the milliseconds until the other board accepts touches. Each frame counts as long as its
 * script takes, but at least a sixtieth of a second.
 */
async function timeToSwitch(board: BoardType, go: (arrive: () => void) => void): Promise<number> {
  let time = 0;
  let lastFrame = performance.now();
  let gameTime = clock.time;
  let hasArrived = false;
  go(() => {
    hasArrived = true;
  });
  await run.runUntil(() => {
    const now = performance.now();
    time += Math.max(now - lastFrame, (clock.time - gameTime) * 1000);
    [lastFrame, gameTime] = [now, clock.time];
    return hasArrived;
  });
  if (BoardController.curBoardType !== board)
    throw new Error('The game did not switch to the other board.');
  run.screen.wait(2);
  return time;
}

interface SecondBoard {
  readonly type: BoardType;
  readonly window: AnyViewController;
  readonly enter: (arrive: () => void) => void;
  readonly leave: (arrive: () => void) => void;
}

/**
 * Returns two times in milliseconds. `change` is the time to switch to the board or back, whichever
 * takes longer. `left` is the time that the board adds to each frame after the player has left it.
 * A busy machine only makes switches slower, so the second fastest one counts.
 */
async function measure({ type, window, enter, leave }: SecondBoard) {
  const times: number[] = [];
  for (let turn = 0; turn < 6; turn++) {
    const there = await timeToSwitch(type, enter);
    const back = await timeToSwitch(BoardType.MAIN, leave);
    // The first visit doesn't count, because it waits for files.
    if (turn > 0) times.push(Math.max(there, back));
  }
  const beside = await timeOfFrame(FRAMES, 12);
  window.destroyView();
  const alone = await timeOfFrame(FRAMES, 12);
  return { change: times.sort((a, b) => a - b)[1] ?? 0, left: Math.max(beside - alone, 0) };
}

CupController.instance.startCupActivity(CupId.SUMMER);
for (const cup of CupController.instance.userCupData.cups) cup.hadShowRule = true;
ChefController.instance.tryParticipateIn();
run.finger.tap('items/board');
await run.runUntilShown('ware_house_entry');

const kitchenWindow = run.controller(ChefBoardViewController);
const kitchen = await measure({
  type: BoardType.CHEF,
  window: kitchenWindow,
  enter: (arrive) => kitchenWindow.showView(undefined, arrive),
  leave: (arrive) => kitchenWindow.hideView(arrive),
});

const { Main, Cup } = GameModule;
const switchBetween = (from: GameModule, to: GameModule) => (arrive: () => void) =>
  void Entry.require(TabBarManager)
    .switchBetween(from, to, CupId.SUMMER, TabStage.Board)
    .then(arrive);
await timeToSwitch(
  BoardType.CUP,
  (arrive) => void startOrResumeCup(CupId.SUMMER, TabStage.Board).then(arrive),
);
await timeToSwitch(BoardType.MAIN, switchBetween(Cup, Main));
const cup = await measure({
  type: BoardType.CUP,
  window: run.controller(CupBoardViewController),
  enter: switchBetween(Main, Cup),
  leave: switchBetween(Cup, Main),
});
await run.close();

const change = (value: number) => (): Measured => ms(value, 250, CURTAIN);
const left = (value: number) => (): Measured => ms(value, 0.03);

export const measurements: Measurements = {
  'change to the kitchen or back, with the curtain': change(kitchen.change),
  'script per frame for the kitchen after leaving it': left(kitchen.left),
  'change to the cup or back, with the curtain': change(cup.change),
  'script per frame for the cup after leaving it': left(cup.left),
};
