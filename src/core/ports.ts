import type { Node } from '../engine';
import type { BaseController } from './base-controller';
import type { ViewLayer } from './framework-enum';
import { hook, slot } from './port';

/** What start-up asks of the view framework. */
export const uiRoot = slot('uiRoot', {
  /** The container of a layer, or nothing while there is no screen for views. */
  containerForLayer: (_layer: ViewLayer): Node | null => null,
  /** Loads and shows the view that lies under all others; fails when it can't be loaded. */
  showRootView: async (_controller: BaseController): Promise<void> => {},
});

/** Where features take part in the way to the main screen, in the order of these steps. */
export const startHooks = {
  /** Returns whether the rookie guide begins. Then the pop-ups of the start stay away. */
  beginRookieGuide: hook<() => boolean>('start.beginRookieGuide'),
  /** Folders of bundles that the player will probably need soon. */
  preloadBundles: hook<() => readonly string[]>('start.preloadBundles'),
  /** The main screen is the player's: loops and routes may begin. */
  warmUp: hook('start.warmUp'),
  /** The rookie guide has ended, or there was none to run. */
  afterRookieGuideEnd: hook('start.afterRookieGuideEnd'),
  /** Nothing else wants the player's attention: the pop-ups of the start may open. */
  gameStartProcess: hook('start.gameStartProcess'),
};

/** Music in place of the usual, such as that of the cup that is being played. */
export const placeMusic = hook<() => string | null>('placeMusic');

/** Events that colour the whole game while they last. */
export const festivals = slot('festivals', { isHalloween: (): boolean => false });
