import { AudioManager } from '../core/audio-manager';
import { Entry } from '../core/entry';
import { uiSound } from '../engine';
import { AnimationViewController } from './curtain/animation-view-controller';
import { ViewManager } from './view-manager';
import type { ViewPart } from './view-part';

/** Loads sounds before a page needs them. Otherwise they would play too late the first time. */
export function preloadSounds(...paths: readonly string[]): void {
  void Entry.getManager(AudioManager)?.preloadSounds(paths);
}

/**
 * Plays the sound of something that happens on a page without a tap. It stays silent if a window or
 * the curtain covers the page, or if the player has left the page.
 */
export function playSoundIfPageUncovered(page: ViewPart, path: string): void {
  const isCovered =
    Entry.require(ViewManager).showingMaskCount > 0 ||
    Entry.getController(AnimationViewController)?.curtainAnimating();
  if (page.isActive() && !isCovered) uiSound.play(path);
}

/**
 * Plays the sound of something that happens in a window without a tap, such as a rival's move in a
 * race. It stays silent behind another window, and while the window closes.
 */
export function playSoundIfOnlyWindow(path: string, volume = 1): void {
  if (Entry.require(ViewManager).showingMaskCount === 1) uiSound.play(path, volume);
}
