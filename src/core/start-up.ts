import { faults, host, type Node, stage } from '../engine';
import { AssetBundleInfoChecker } from './assets/asset-bundle-info-checker';
import { AssetsManager } from './assets/assets-manager';
import { AudioManager } from './audio-manager';
import { featuresThenScreens } from './define-feature';
import { Entry } from './entry';
import { GameUtils } from './game-utils';
import { Logger, LoggerLevel } from './logger';
import type { IGame } from './main-game';
import { viewFramework } from './ports';
import { TimeRecorder } from './time-recorder';

export interface StartSettings {
  /**
   * Number of asset bundles that may load at the same time. `maxAssetBundleLoadCountConfig` can
   * contain another number for each system, by its name in `host().device.system`.
   */
  readonly maxAssetBundleLoadCount?: number;
  readonly maxAssetBundleLoadCountConfig?: Readonly<Record<string, number>>;
}

/**
 * Takes the player from an empty screen to the running game. If a step fails, for example without a
 * network, the player can retry it instead of being stuck at a frozen screen.
 */
export async function startUp(
  root: Node,
  game: IGame,
  settings: StartSettings = {},
): Promise<void> {
  faults.report = (error, place) => Logger.error(`${place}:`, error);
  fitScreen();
  const entry = root.addComponent(Entry);
  entry.game = game;
  stage.on('resize', fitScreen);
  entry.scope.defer(() => stage.off('resize', fitScreen));

  const parts = featuresThenScreens(game.features);
  entry.installAndCreateFramework(parts);
  AssetsManager.instance.startReleaseLoop();
  AssetsManager.instance.setMaxBundleLoadCount(bundleLoadCount(settings));
  AudioManager.instance.setupAudioSource();
  await retryUntilDone(game, () => AssetBundleInfoChecker.start());
  Logger.setLogLevel(GameUtils.isTest() ? LoggerLevel.TEST : LoggerLevel.ONLINE);

  await retryUntilDone(game, async () => {
    entry.createServicesForLogin(parts);
    await game.prepare();
  });
  await retryUntilDone(game, async () => {
    entry.createServices(parts);
    game.onLoadRootViewStart();
  });
  const showRootView = () => viewFramework.showRootView(game.rootViewController());
  await retryUntilDone(game, () => TimeRecorder.promiseTaken(showRootView, 'Load root view'));
  entry.startServices();
  game.startGameLogic();
}

/**
 * Scales the design so that all of it is visible. On phones, which are taller than the design, it
 * fills the screen's width. On tablets and in wide windows, it fills the height.
 */
export function fitScreen(): void {
  const { design } = stage;
  const { width, height } = host().surface;
  stage.fit = width * design.height > design.width * height ? 'height' : 'width';
}

function bundleLoadCount(settings: StartSettings): number {
  const own = settings.maxAssetBundleLoadCountConfig?.[host().device.system];
  return own ?? settings.maxAssetBundleLoadCount ?? 5;
}

/**
 * Runs a step of the start, and repeats it until it succeeds or the player gives up. If the game
 * has ended meanwhile, the promise stays pending, so that no further step follows.
 */
export async function retryUntilDone(game: IGame, step: () => Promise<void>): Promise<void> {
  for (let isDone = false; !isDone; ) {
    try {
      await step();
      isDone = true;
    } catch (error) {
      await game.waitForRetryOrRestart(error);
    }
  }
  if (Entry.instance?.game !== game) await new Promise(() => {});
}
