import { Entry } from '../../core/entry';
import { Logger } from '../../core/logger';
import { type Rect, registered } from '../../engine';
import { BaseViewController } from '../../ui';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';
import type { BaseRoomView } from '../base-room-view';
import { PassRoomViewController } from '../finished/pass-room-view-controller';
import { RoomInfoProvider } from '../model/room-info-provider';
import { roomPuzzles } from '../model/room-puzzles';
import type { RoomPuzzleStep } from '../model/user-scene-data-model';
import { roomPorts } from '../ports';
import { untilInterruptingWindowsClose } from '../screen-space';
import { playAnimationsTogether } from './play-choice-animation';
import { trackPuzzleProgress } from './report-puzzle';
import type { RoomPuzzleView } from './room-puzzle-view';

/** Shows the puzzles of a room, one after the other, before anything is built there. */
@registered('RoomPuzzleViewController')
export class RoomPuzzleViewController extends BaseViewController<RoomPuzzleView> {
  /**
   * Plays all puzzles of the room. If something fails, they end, and the player can use the room as
   * usual.
   */
  async giveStarsAndPlay(page: BaseRoomView): Promise<void> {
    const popup = Entry.require(PassRoomViewController);
    const status = Entry.require(StatusBarViewController);
    const editor = page.getRoom()?.roomEditor;
    const { roomId } = RoomInfoProvider.mainRoom;
    try {
      await untilInterruptingWindowsClose();
      roomPuzzles.giveStarsForChoices();
      await showStarCounter(status);
      page.hideAllShortcutButtons();
      void playAnimationsTogether(editor?.initPuzzleAnimations, roomId);
      await popup.showMessage('puzzle_warm_up');
      let solved = 0;
      while (await this.playNextPuzzle(page, solved + 1)) solved++;
      if (!page.isValid()) return;
      this.hideView();
      if (solved > 0) await popup.playWellDoneAnimation();
      await playAnimationsTogether(editor?.successPuzzleAnimations, roomId);
      if (page.isValid()) void popup.showMessage('puzzle_renovate_room');
    } catch (error) {
      Logger.error('The puzzles of a room failed; the player continues without them:', error);
    } finally {
      status.hideMask();
    }
    if (!page.isValid()) return;
    this.destroyView();
    page.showAllShortcutButtons();
  }

  // ---- for guides: `choiceNumber` is 1 for the first choice on the screen, 2 for the second ----

  get rightChoiceNumber(): 1 | 2 {
    return this.view?.param.puzzle.failForward ? 2 : 1;
  }

  /** Returns the place of a choice on the screen, or null while there are no choices. */
  guideEntryRect(choiceNumber: number): Rect | null {
    return this.view?.isValid() ? this.view.guideEntryRect(choiceNumber) : null;
  }

  /**
   * Makes a choice in the puzzle on behalf of the guide. Resolves after the choice's animation,
   * with whether the choice was accepted.
   */
  async makeGuidedChoice(choiceNumber: number): Promise<boolean> {
    return this.view?.isValid() ? this.view.execute(choiceNumber) : false;
  }

  /**
   * Shows the next puzzle and resolves with true when it is solved. Resolves with false if there is
   * none to show.
   */
  private async playNextPuzzle(page: BaseRoomView, turn: number): Promise<boolean> {
    await untilInterruptingWindowsClose();
    if (!page.isValid() || roomPuzzles.nextPuzzleId === null) return false;
    const { sceneData } = RoomInfoProvider;
    const puzzle = page
      .getRoom()
      ?.roomEditor?.findNextPuzzleChoice(
        sceneData.puzzleId,
        sceneData.puzzleStep as RoomPuzzleStep,
        (id) => sceneData.hasObjectBuilt(id),
      );
    if (puzzle?.id !== roomPuzzles.nextPuzzleId) return false;
    trackPuzzleProgress(0);
    let onSolved = (): void => {};
    const solved = new Promise<void>((resolve) => {
      onSolved = resolve;
    });
    const options = { page, roomId: sceneData.currentRoomId, puzzle, force: true, onSolved };
    const isOpen = await new Promise<boolean>((resolve) =>
      this.showView(options, (_, ok) => resolve(ok)),
    );
    const { view } = this;
    if (!isOpen || !view) return false;
    await view.initPuzzle();
    await view.startRoomPuzzle();
    roomPorts.checkRoomPuzzleGuide(turn);
    await solved;
    return true;
  }
}

/**
 * Shows the stars in the status bar, because the choices cost stars. The bar's buttons are blocked,
 * so that they can't lead the player away from the puzzles.
 */
async function showStarCounter(status: StatusBarViewController): Promise<void> {
  await new Promise<void>((resolve) => status.showView(undefined, () => resolve()));
  status.showMask();
  status.showStateUI(true);
}
