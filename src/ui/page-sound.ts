import { AudioManager } from '../core/audio-manager';
import { Entry } from '../core/entry';
import { uiSound } from '../engine';
import { AnimationViewController } from './curtain/animation-view-controller';
import { ViewManager } from './view-manager';
import type { ViewPart } from './view-part';

/** For a part of a page that is heard later on: the first time, too, its sounds come at their moment. */
export function preloadSounds(...paths: readonly string[]): void {
  void Entry.getManager(AudioManager)?.preloadSounds(paths);
}

/**
 * The sound of what happens by itself on a page. Under a window, behind the curtain, or once the page is left,
 * it isn't heard.
 */
export function playPageSound(page: ViewPart, path: string): void {
  const isCovered =
    Entry.require(ViewManager).showingMaskCount > 0 ||
    Entry.getController(AnimationViewController)?.curtainAnimating();
  if (page.isActive() && !isCovered) uiSound.play(path);
}

/** The same for a window: rivals in a race move on behind another one, and while it leaves. */
export function playWindowSound(path: string, volume = 1): void {
  if (Entry.require(ViewManager).showingMaskCount === 1) uiSound.play(path, volume);
}
