import { Entry } from '../../core/entry';
import { Logger } from '../../core/logger';
import { registered } from '../../engine';
import { BaseViewController } from '../../ui';
import { StatusBarViewController } from '../../ui/status/status-bar-view-controller';
import type { RoomEditor } from '../editor/room-editor';
import { RoomInfoProvider } from '../model/room-info-provider';
import { PassRoomViewController } from '../pass/pass-room-view-controller';
import { RoomViewController } from '../room-view-controller';
import { playAll } from './play-choice-animation';
import { puzzlePorts } from './ports';
import type { RoomPuzzle } from './puzzle-data';
import type { PuzzleOptions, RoomPuzzleView } from './room-puzzle-view';
import { reportPuzzle, roomPuzzles } from './room-puzzles';

/** Leads through the puzzles of a room before anything is built there. */
@registered('RoomPuzzleViewController')
export class RoomPuzzleViewController extends BaseViewController<RoomPuzzleView> {
  /** One puzzle after the other. Whatever goes wrong, the game goes on afterwards. */
  async startPuzzleTour(): Promise<void> {
    const popup = Entry.require(PassRoomViewController);
    const { editor } = this;
    const { roomId } = RoomInfoProvider.mainRoom;
    try {
      roomPuzzles.topUpStars();
      await this.showStars();
      this.room?.view?.hideAllShortcutButtons();
      void playAll(editor?.initPuzzleAnimations, roomId);
      await popup?.playBrushAnimation('puzzle_warm_up');
      let solved = 0;
      while (roomPuzzles.isUnfinished && (await this.startRoomPuzzleGuideTour(solved + 1))) {
        solved++;
      }
      this.hideView();
      if (solved > 0) await popup?.playWellDoneAnimation();
      await playAll(editor?.successPuzzleAnimations, roomId);
      void popup?.playBrushAnimation('puzzle_renovate_room');
    } catch (error) {
      Logger.error('The puzzles of the room were cut short:', error);
      this.hideView();
    }
    this.room?.view?.showAllShortcutButtons();
  }

  /** Settles when the player has solved the next one; false when the room has none to show. */
  async startRoomPuzzleGuideTour(turn: number): Promise<boolean> {
    const { sceneData } = RoomInfoProvider;
    const puzzle = this.editor?.findNextPuzzleChoice(
      sceneData.puzzleId,
      sceneData.puzzleStep as PuzzleOptions['puzzle']['step'],
      (id) => sceneData.hasObjectBuilt(id),
    );
    if (!puzzle) return false;
    reportPuzzle(0);
    let onSolved = (): void => {};
    const solved = new Promise<void>((resolve) => {
      onSolved = resolve;
    });
    const options = { roomId: sceneData.currentRoomId, puzzle, force: true, onSolved };
    const isThere = await new Promise<boolean>((resolve) =>
      this.showView(options, (_, ok) => resolve(ok)),
    );
    if (!isThere || !this.view) return false;
    await this.view.initPuzzle();
    await this.view.startRoomPuzzle();
    puzzlePorts.checkRoomPuzzleGuide(turn);
    await solved;
    return true;
  }

  // ---- the room behind ----

  async focus({ focusAnimation }: RoomPuzzle): Promise<void> {
    if (!focusAnimation) return;
    const { focusNode, focusScale, duration } = focusAnimation;
    await this.room?.view?.focusNode(focusNode, focusScale, duration);
  }

  async defocus({ focusAnimation }: RoomPuzzle): Promise<void> {
    if (focusAnimation) await this.room?.view?.defocus(focusAnimation.duration);
  }

  private get room(): RoomViewController | null {
    return Entry.require(RoomViewController);
  }

  private get editor(): RoomEditor | null {
    return this.room?.view?.getRoom()?.roomEditor ?? null;
  }

  /** What a choice costs is paid from there. */
  private async showStars(): Promise<void> {
    const status = Entry.require(StatusBarViewController);
    if (!status) return;
    await new Promise<void>((resolve) => status.showView(undefined, () => resolve()));
    status.showStateUI(true);
  }
}
