import { Entry } from '../core/entry';
import { tip } from '../core/tips-manager';
import { MainViewController } from '../ui/main/main-view-controller';

/** Stars come from the npcs on the board: who lacks them learns where to go. */
export function pointToBoard(): void {
  tip('room_no_stars');
  Entry.require(MainViewController).playBoardEntryHeartbeatAnimation();
}
