import { faults, host, type Node, stage } from '../engine';
import { AssetBundleInfoChecker } from './assets/asset-bundle-info-checker';
import { AssetsManager } from './assets/assets-manager';
import { AudioManager } from './audio-manager';
import { partsInStartOrder } from './define-feature';
import { Entry } from './entry';
import { GameUtils } from './game-utils';
import { Logger, LoggerLevel } from './logger';
import type { IGame } from './main-game';
import { uiRoot } from './ports';
import { TimeRecorder } from './time-recorder';

export interface StartSettings {
  /** Asset bundles that load at the same time; a system's own number by the host's name for it. */
  readonly maxAssetBundleLoadCount?: number;
  readonly maxAssetBundleLoadCountConfig?: Readonly<Record<string, number>>;
}

/**
 * From an empty screen to a running game. A step that fails for a while, as without a network,
 * waits for the player's word and runs again: nobody is left before a frozen screen.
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

  const parts = partsInStartOrder(game.features);
  entry.install(parts);
  AssetsManager.instance.startReleaseLoop();
  AssetsManager.instance.setMaxBundleLoadCount(bundleLoadCount(settings));
  AudioManager.instance.setupAudioSource();
  await retryUntilDone(game, () => AssetBundleInfoChecker.start());
  Logger.setLogLevel(GameUtils.isTest() ? LoggerLevel.TEST : LoggerLevel.ONLINE);

  await retryUntilDone(game, async () => {
    entry.createFrontServices(parts);
    await game.prepare();
  });
  await retryUntilDone(game, async () => {
    entry.createServices(parts);
    game.onLoadRootViewStart();
  });
  const showRootView = () => uiRoot.showRootView(game.rootViewController());
  await retryUntilDone(game, () => TimeRecorder.promiseTaken(showRootView, 'Load root view'));
  entry.startAll();
  game.startGameLogic();
}

/**
 * The whole design can always be seen. Phones are higher and are filled by their width; tablets and
 * windows are wider and are filled by their height.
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
 * Takes a step of the start, again and again until it succeeds or the player gives up. None follows once
 * the game has ended.
 */
export async function retryUntilDone(game: IGame, step: () => Promise<void>): Promise<void> {
  for (let isDone = false; !isDone; ) {
    try {
      await step();
      isDone = true;
    } catch (error) {
      await game.waitForRetry(error);
    }
  }
  if (Entry.instance?.game !== game) await new Promise(() => {});
}
