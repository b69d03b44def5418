import { Entry } from '../core/entry';
import { uiSound } from '../engine';
import { ViewManager } from './view-manager';
import type { ViewPart } from './view-part';

/** The sound of what happens by itself on a page. Under a window, or once the page is left, it isn't heard. */
export function playPageSound(page: ViewPart, path: string): void {
  if (page.isActive() && Entry.require(ViewManager).showingMaskCount === 0) uiSound.play(path);
}

/** The same for a window: rivals in a race move on behind another one. */
export function playWindowSound(path: string): void {
  if (Entry.require(ViewManager).showingMaskCount <= 1) uiSound.play(path);
}
