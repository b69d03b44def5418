import { Entry } from '../../../core/entry';
import { uiSound } from '../../../engine';
import { ViewManager } from '../../../ui';

/** The sound of what happens on a race's screen. Rivals move on behind other windows, but aren't heard there. */
export function playRaceSound(path: string): void {
  if (Entry.require(ViewManager).showingMaskCount <= 1) uiSound.play(path);
}
