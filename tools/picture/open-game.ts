import { features as browserFeatures } from '../../src/app/features';
import { ClientConfigManager } from '../../src/config/client-config-manager';
import { AssetsManager } from '../../src/core/assets/assets-manager';
import { featuresThenScreens, loadViewModules } from '../../src/core/define-feature';
import { Entry } from '../../src/core/entry';
import { fitScreen } from '../../src/core/start-up';
import { TickManager } from '../../src/core/tick-manager';
import type { AssetType } from '../../src/engine';
import { stage, timers } from '../../src/engine/index';
import { SDKManager } from '../../src/platform/sdk-manager';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { type AnyViewController, MainUI } from '../../src/ui/index';
import { MainViewController } from '../../src/ui/main/main-view-controller';
import { StatusBarViewController } from '../../src/ui/status/status-bar-view-controller';
import { TabBarManager } from '../../src/ui/tabs/tab-bar-manager';
import { markGuidesSeen } from '../../tests/support/guided-player';
import type { SceneContext } from './scene';

/** The time in all pictures: a Friday afternoon. */
const NOW = 1_800_000_000;

/**
 * Starts all features without a login, and opens no view. The player is new, but has seen the
 * guides, unless `isRookie` is set.
 */
export async function startGame(
  { load }: Pick<SceneContext, 'load'>,
  { isRookie = false, features = browserFeatures } = {},
): Promise<void> {
  stage.root.addComponent(MainUI);
  const entry = stage.root.addComponent(Entry);
  ClientConfigManager.loadBytes(await load('bytes', 'game_config'));
  await loadViewModules(features);
  entry.installAndCreateFramework(featuresThenScreens(features));
  TickManager.syncTimestamp(NOW);
  Object.assign(AssetsManager.instance, {
    loadAssetAsync: (path: string, type: AssetType) => load(type, path),
    loadAtlasAsync: (path: string) => load('atlas', path),
    loadSpineAsync: (path: string) => load('skeleton', path),
    loadPrefabAsync: (path: string) => load('prefab', path),
    releaseAsset: () => {},
  });
  entry.createServices(featuresThenScreens(features));
  if (!isRookie) markGuidesSeen();
  entry.startServices();
}

/**
 * Starts the game for a player at level 12, and opens the status bar. Removes `root`, because the
 * game brings its own screens.
 */
export async function openGameWithStatusBar(
  context: SceneContext,
  features = browserFeatures,
): Promise<void> {
  context.root.destroy();
  fitScreen();
  await startGame(context, { features });
  const { playerData, resData } = PlayerManager.instance.userData;
  playerData.level = 12;
  resData.setResourceByType(ResourceType.Star, 248);
  resData.setResourceByType(ResourceType.Diamond, 1280);
  await openWindow(context, Entry.require(StatusBarViewController));
}

/** Makes it possible to buy what costs money, as in the builds with a shop. */
export function allowPurchases(): void {
  Object.defineProperty(SDKManager.Pay, 'hasPay', { value: true });
}

/** Opens the main screen with its entrances, but without the room behind them. */
export async function openMainScreen(context: Pick<SceneContext, 'screen'>): Promise<void> {
  Entry.require(TabBarManager).chooseModule();
  await openWindow(context, Entry.require(MainViewController));
}

/** Opens the main screen, the room behind it, and the tabs. */
export async function openMainScreenWithRoom(context: Pick<SceneContext, 'screen'>): Promise<void> {
  await openMainScreen(context);
  const tabs = Entry.require(TabBarManager).currentTabViewController;
  if (tabs) await openWindow(context, tabs);
}

/** Goes from the room to the main board. */
export async function goToBoard({ screen }: Pick<SceneContext, 'screen'>): Promise<void> {
  Entry.require(TabBarManager).jumpToMainBoard();
  await screen.runUntilSettled(timers.sleep(3));
}

export async function openWindow<C extends AnyViewController>(
  { screen }: Pick<SceneContext, 'screen'>,
  controller: C,
  param?: unknown,
): Promise<C> {
  await screen.runUntilSettled(
    new Promise<void>((resolve) => controller.showView(param as never, () => resolve())),
  );
  return controller;
}

/** Waits until pictures are loaded, and a new window has finished its opening animation. */
export const waitForWindow = ({ screen }: Pick<SceneContext, 'screen'>): Promise<void> =>
  screen.play(2 / 3);

export const playSeconds = (
  { screen }: Pick<SceneContext, 'screen'>,
  seconds: number,
): Promise<void> => screen.play(seconds);
