/*
 * Prepares the pet event for a picture, either on the board with snacks or in one of its windows.
 * `eventScene` receives the activity type and a function for each state. The functions for the
 * board and the pass change the player's data first and announce or show it afterwards.
 */
import { announceChangeAndDiscoveries } from '../../../src/board/model/board-change';
import { BoardType } from '../../../src/board/model/game-board-define';
import { ItemFactory } from '../../../src/board/model/item-factory';
import { putItemInBoard } from '../../../src/board/model/move-items';
import { Entry } from '../../../src/core/entry';
import { timers } from '../../../src/engine';
import { FIRST_SNACK } from '../../../src/events/pet/pet-define';
import { PetPassCardController } from '../../../src/events/pet/pet-pass-card-controller';
import {
  PetRuleViewController,
  PetUsePromptViewController,
} from '../../../src/events/pet/pet-windows';
import { passOf } from '../../../src/passcard/model/pass-card-controller';
import { passWindowOf } from '../../../src/passcard/window/pass-card-view-controller';
import { pbMsg } from '../../../src/protocol/messages';
import { TaskManager } from '../../../src/tasks/task-manager';
import { mainBoard } from '../../bot/board-snapshot';
import { eventScene } from '../event-pictures';

/** The pet event. `--state`: board, rule, prompt, pass. */
export const scene = eventScene(pbMsg.EnActivityType.ACTIVITY_TYPE_PET, {
  async board({ screen }) {
    const board = mainBoard();
    const cells = board.gameBoard.boardGrids.filter(({ freeItem }) => freeItem);
    // Makes room on the board for the snacks below.
    for (const cell of cells) cell.item = null;
    for (let level = 0; level < 5; level++) {
      // Ids are strings, so the sum is made with numbers. FIRST_SNACK plus 0 to 4 gives five
      // consecutive ids, and an id that yields no item is skipped.
      const snack = ItemFactory.createItem(String(Number(FIRST_SNACK) + level));
      if (snack) putItemInBoard(board, snack, { x: 0, y: 0 });
    }
    PetPassCardController.instance.data.hadGift = true;
    TaskManager.instance.autoOpenTasks(BoardType.MAIN);
    // Comes after the changes to the board, so that one announcement covers all snacks.
    announceChangeAndDiscoveries(board);
    await screen.runUntilSettled(timers.sleep(1));
    // The points are added once the new board has had a second, and they get a second of their
    // own.
    passOf('pet').addExpAndUplevel(5, { isNotShowAnimation: true });
    await screen.runUntilSettled(timers.sleep(1));
  },
  rule: () => Entry.require(PetRuleViewController).showView(undefined),
  pass() {
    const pass = passOf('pet');
    // Without pass data the flags go to an object that is thrown away, so nothing is marked as
    // paid.
    Object.assign(pass.passCardData ?? {}, { middlePaied: true, heightPaied: true });
    pass.firstOpen = false;
    passWindowOf('pet').showView();
  },
  prompt: () => void Entry.require(PetUsePromptViewController).ask(),
});
