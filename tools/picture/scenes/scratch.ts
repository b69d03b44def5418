/*
 * Puts the scratch event into one of the states that a picture can show. `scratching`, `prize`,
 * `scratchAllOffer` and `record` start from `openCard`, which leaves a partly scratched card in an
 * open window. What is found under a cell is steered through the shared `random` object, whose
 * function is swapped just while a scratch runs. The remaining states show one window, or leave
 * the board as it is.
 */
import { Entry } from '../../../src/core/entry';
import { random, timers } from '../../../src/engine';
import { PackTrigger } from '../../../src/events/common/event-pack-view-controller';
import { ScratchController } from '../../../src/events/scratch/scratch-controller';
import { ScratchViewOpenType } from '../../../src/events/scratch/scratch-define';
import {
  ActivityGiftpackViewController,
  ScratchGetRewardInfoViewController,
  ScratchRuleViewController,
  ScratchStartViewController,
  ScratchViewController,
} from '../../../src/events/scratch/scratch-windows';
import { pbMsg } from '../../../src/protocol/messages';
import { eventScene } from '../event-pictures';
import { openWindow, playSeconds } from '../open-game';
import type { SceneContext } from '../scene';

/**
 * Calls `scratch` with fixed luck. With 0, the player finds the big prize, and with values near 1
 * only small ones.
 */
function scratchAt(luck: number, scratch: () => unknown): void {
  const { next } = random;
  random.next = () => luck;
  scratch();
  // The normal function returns as soon as `scratch` does, so the fixed luck covers just the draws
  // made during that call.
  random.next = next;
}

async function openCard(context: SceneContext): Promise<void> {
  const event = ScratchController.instance;
  event.addCoin(18);
  for (const [index, luck] of [0.3, 0.7, 0.1, 0.95, 0.4].entries()) {
    // Indexes 0 to 3 give (0, 0) to (3, 0), and index 4 gives (0, 1). The cells are taken before
    // the window opens.
    scratchAt(luck, () => event.takeGridReward(index % 4, index >> 2));
  }
  await openWindow(context, Entry.require(ScratchViewController), ScratchViewOpenType.BOARD);
  await playSeconds(context, 0.5);
}

/**
 * The scratch event. `--state`: scratching, prize, scratchAllOffer, record, start,
 * rule, pack, board.
 */
export const scene = eventScene(pbMsg.EnActivityType.ACTIVITY_TYPE_SCRATCH, {
  async scratching(context) {
    const { screen } = context;
    await openCard(context);
    scratchAt(0.6, () => screen.finger.press('grid_10'));
    // The finger is pressed but not lifted, so the scratch is still under way when the scene ends.
    for (const [x, y] of [
      [-40, 20],
      [20, -50],
      [50, 20],
    ] as const) {
      screen.finger.moveBy(x, y);
      await playSeconds(context, 0.05);
    }
  },
  async prize(context) {
    await openCard(context);
    scratchAt(0, () => context.screen.finger.tap('grid_10'));
    await context.screen.runUntilSettled(timers.sleep(0.3));
  },
  async scratchAllOffer(context) {
    await openCard(context);
    context.screen.finger.tap('all_reward');
  },
  async record(context) {
    await openCard(context);
    await openWindow(context, Entry.require(ScratchGetRewardInfoViewController));
  },
  start: () => Entry.require(ScratchStartViewController).showView(undefined),
  rule: () => Entry.require(ScratchRuleViewController).showView(undefined),
  pack: () =>
    Entry.require(ActivityGiftpackViewController).showView({ triggerType: PackTrigger.Button }),
  board: () => {},
});
