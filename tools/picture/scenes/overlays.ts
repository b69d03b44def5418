/*
 * Shows a message, a tip, the loading sign or the curtain over the main screen for a picture. The
 * scene opens the game, the main screen and the screen-touch window in this order, then starts the
 * chosen state and gives it one second to appear.
 */
import { Entry } from '../../../src/core/entry';
import { i18nManager } from '../../../src/core/i18n-manager';
import { TipsManager } from '../../../src/core/tips-manager';
import { CommonViewController } from '../../../src/ui/common/common-view-controller';
import { AnimationViewController } from '../../../src/ui/curtain/animation-view-controller';
import { LoadingManager } from '../../../src/ui/loading-manager';
import { ScreenTouchViewController } from '../../../src/ui/main/screen-touch-view-controller';
import { openGameWithStatusBar, openMainScreen, openWindow, playSeconds } from '../open-game';
import type { Scene } from '../scene';

const states: Readonly<Record<string, () => unknown>> = {
  message: () =>
    Entry.require(CommonViewController).showTip(i18nManager.getLabel('UI_internet_error')),
  tip: () => TipsManager.instance.show('map_watch_failed'),
  waiting: () => LoadingManager.instance.showLoading(),
  // The callback is empty, so nothing follows here once the curtain has closed.
  curtain: () => Entry.require(AnimationViewController).playCloseCurtainAnimation(() => {}),
};

/**
 * Messages and other things that any feature may show over the screen. `--state` is a key of
 * `states`.
 */
export const scene: Scene = async (context) => {
  await openGameWithStatusBar(context);
  await openMainScreen(context);
  await openWindow(context, Entry.require(ScreenTouchViewController));
  // No result is awaited. The second below is all the time that the state gets.
  states[context.state || 'message']?.();
  await playSeconds(context, 1);
};

scene.shots = Object.keys(states);
