import type { Node } from '../engine';
import type { BaseController } from './base-controller';
import type { ViewLayer } from './framework-enum';
import { hook, slot } from './port';

/** What this layer needs from the view framework. */
export const viewFramework = slot('viewFramework', {
  /** Returns the container for a layer of views, or null if there is no screen. */
  containerForLayer: (_layer: ViewLayer): Node | null => null,
  /** Loads and shows the view that is behind all others. Rejects if it can't be loaded. */
  showRootView: async (_controller: BaseController): Promise<void> => {},
});

/** Moments on the way to the main screen at which features can take part, in this order. */
export const startHooks = {
  /**
   * Begins the rookie guide if the player needs it. Returns whether it begins. If so, the start's
   * pop-ups don't open.
   */
  beginRookieGuide: hook<() => boolean>('start.beginRookieGuide'),
  /** Folders of bundles that the player will probably need soon. */
  preloadBundles: hook<() => readonly string[]>('start.preloadBundles'),
  /**
   * Called when the player can use the main screen. Features start their timers, routes and
   * preloading here.
   */
  warmUp: hook('start.warmUp'),
  /**
   * Called when the rookie guide has ended. If the player didn't need the guide, this is called
   * during the start.
   */
  afterRookieGuideEnd: hook('start.afterRookieGuideEnd'),
  /**
   * Called when nothing else needs the player's attention, so that the start's pop-ups may open.
   */
  gameStartProcess: hook('start.gameStartProcess'),
};

/**
 * Returns the path of music that replaces the usual track, such as the music of the cup that the
 * player is in.
 */
export const musicOverride = hook<() => string | null>('musicOverride');

/** Live events that change the look and music of the whole game while they are open. */
export const festivals = slot('festivals', { isHalloween: (): boolean => false });
