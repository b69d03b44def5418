/*
 * Starts the game on a stand with a prepared player, then opens views and moves the screen's time
 * forward. `openGame` has to run first, because it creates the managers and controllers that views
 * rely on, and routes the game's asset requests to the stand's `load`. After that, `opened` shows
 * one controller's view, and `settle` or `play` lets time pass.
 */
import { gameConfig } from '../../content/tables/game-config';
import { connectPlayer } from '../../src/board/model/connect-player';
import { ClientConfigManager, gameConfigAsset } from '../../src/config/client-config-manager';
import { AssetsManager } from '../../src/core/assets/assets-manager';
import '../../src/core/audio-manager';
import { Entry } from '../../src/core/entry';
import '../../src/core/event-manager';
import { uiRoot } from '../../src/core/ports';
import '../../src/core/recycle-pool-manager';
import { fitScreen } from '../../src/core/start-up';
import '../../src/core/tick-manager';
import '../../src/core/timer-manager';
import '../../src/core/tips-manager';
import { stage } from '../../src/engine/index';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { type AnyViewController, MainUI } from '../../src/ui/index';
import '../../src/ui/curtain/animation-view-controller';
import '../../src/ui/status/status-bar-view-controller';
import type { Stand } from './scene';

const managers = [
  ...['AssetsManager', 'TimerManager', 'EventManager', 'TickManager', 'RecyclePoolManager'],
  ...['ViewManager', 'MaskManager', 'TipsManager', 'AudioManager', 'PlayerManager'],
];

/** The screen of a player in the middle of the game, and these controllers by their short names. */
export async function openGame(stand: Stand, ...names: readonly string[]): Promise<void> {
  const { load, root } = stand;
  root.destroy();
  fitScreen();
  stage.root.addComponent(MainUI);
  const entry = stage.root.addComponent(Entry);
  // Must be replaced before `loadBytes`, which then gets the table encoded from the content
  // sources.
  gameConfigAsset.read = async () => pbMsg.ClientConfig.encode(gameConfig);
  await ClientConfigManager.loadBytes();
  connectPlayer();
  for (const name of managers) entry.createManager(name);
  // The game passes the path first, but `load` expects the type first. Releasing does nothing, so
  // a loaded asset stays usable for later views.
  Object.assign(AssetsManager.instance, {
    loadAssetAsync: (path: string, type: 'prefab') => load(type, path),
    loadAtlasAsync: (path: string) => load('atlas', path),
    loadSpineAsync: (path: string) => load('skeleton', path),
    loadPrefabAsync: (path: string) => load('prefab', path),
    releaseAsset: () => {},
  });
  // `StatusBar` becomes `StatusBarViewController`, for example. A name that yields no controller
  // is skipped without an error.
  for (const name of ['StatusBar', 'Animation', ...names]) {
    const controller = entry.createController(`${name}ViewController`);
    if (controller) uiRoot.adoptController(controller);
  }
  // Set before the status bar opens, so that it can show these amounts from the start.
  const { playerData, resData } = PlayerManager.instance.userData;
  playerData.level = 12;
  resData.setResourceByType(ResourceType.Star, 248);
  resData.setResourceByType(ResourceType.Diamond, 1280);
  const bar = entry.getControllerByName<AnyViewController>('StatusBarViewController');
  if (bar) await opened(stand, bar, undefined);
}

export async function opened<C extends AnyViewController>(
  { screen }: Pick<Stand, 'screen'>,
  controller: C,
  param: unknown,
): Promise<C> {
  await screen.until(
    new Promise<void>((resolve) => controller.showView(param as never, () => resolve())),
  );
  return controller;
}

/** Lets pictures arrive. */
export async function settle({ screen }: Pick<Stand, 'screen'>): Promise<void> {
  // Ten rounds give 0.6 seconds of screen time. The real pause in each round lets pending loads
  // finish before the screen advances.
  for (let time = 0; time < 10; time++) {
    await new Promise((resolve) => setTimeout(resolve, 10));
    screen.wait(0.06);
  }
}

/** Frame by frame, so that what waits for the end of a motion goes on. */
export async function play({ screen }: Pick<Stand, 'screen'>, seconds: number): Promise<void> {
  // A fraction of a frame counts as a whole one: 0.11 seconds are 6.6 frames, so 7 are played.
  for (let frame = 0; frame < seconds * 60; frame++) {
    screen.wait(1 / 60);
    await new Promise((resolve) => setImmediate(resolve));
  }
}
