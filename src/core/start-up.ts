import { classNamed, createNamed, faults, host, type Node, stage } from '../engine';
import { AssetBundleInfoChecker } from './assets/asset-bundle-info-checker';
import { AssetsManager } from './assets/assets-manager';
import { AudioManager } from './audio-manager';
import { Entry } from './entry';
import { GameUtils } from './game-utils';
import { Logger, LoggerLevel } from './logger';
import { type IGame, implementIGame, MainDecorator } from './main-game';
import { ControllerNames, ManagerNames, ViewControllerNames } from './names';
import { uiRoot } from './ports';
import { PromiseError } from './promise-error';
import { RunLoop } from './run-loop';
import { TimeRecorder } from './time-recorder';
import './event-manager';
import './recycle-pool-manager';
import './timer-manager';
import './variant-manager';

export interface StartSettings {
  /** Asset bundles that load at the same time; a system's own number by the host's name for it. */
  readonly maxAssetBundleLoadCount?: number;
  readonly maxAssetBundleLoadCountConfig?: Readonly<Record<string, number>>;
}

/** Created before everything else, in this order; those of views come from their own floor. */
const FRAMEWORK_MANAGERS = [
  'AssetsManager',
  'TimerManager',
  'EventManager',
  'ViewManager',
  'AudioManager',
  'RecyclePoolManager',
  'MaskManager',
  'VariantManager',
];

/**
 * From an empty screen to a running game. A step that fails for a while, as without a network,
 * waits for the player's word and runs again: nobody is left before a frozen screen.
 */
export async function startUp(root: Node, settings: StartSettings = {}): Promise<void> {
  faults.report = (error, place) => Logger.error(`${place}:`, error);
  fitScreen();
  stage.on('resize', fitScreen);
  const entry = root.addComponent(Entry);
  root.addComponent(RunLoop);
  const game = createGame();
  if (!game) {
    Logger.error('Create game instance failed.');
    return;
  }
  entry.game = game;
  for (const name of FRAMEWORK_MANAGERS) createManager(entry, name);
  entry.getManager(AssetsManager)?.startReleaseLoop();
  entry.getManager(AssetsManager)?.setMaxBundleLoadCount(bundleLoadCount(settings));
  entry.getManager(AudioManager)?.setupAudioSource();
  await untilDone(game, () => AssetBundleInfoChecker.start());
  Logger.setLogLevel(GameUtils.isTest() ? LoggerLevel.TEST : LoggerLevel.ONLINE);

  for (const name of game.frontControllerNames()) createController(entry, name);
  await untilDone(game, () => game.prepare());

  for (const name of [...game.customManagerNames(), ...ManagerNames]) createManager(entry, name);
  for (const name of [...game.controllerNames(), ...ControllerNames]) {
    createController(entry, name, 'Controller');
  }
  for (const name of [...game.viewControllerNames(), ...ViewControllerNames]) {
    createController(entry, name, 'ViewController');
  }

  game.onLoadRootViewStart();
  await untilDone(game, () =>
    TimeRecorder.promiseTaken(() => loadRootView(entry, game), 'Load root view'),
  );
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

function createGame(): IGame | null {
  const name = MainDecorator.MainGameEntryClassName;
  if (!name) {
    Logger.error('Must has a class Mark as @main.');
    return null;
  }
  const game = createNamed(name);
  if (!game) {
    Logger.error(`The class ${name} Mark as @main must be a registered class.`);
    return null;
  }
  if (!implementIGame(game)) {
    Logger.error(`The class ${name} Mark as @main must implement IGame interface.`);
    return null;
  }
  return game;
}

function createManager(entry: Entry, name: string): void {
  if (!entry.createManager(name)) Logger.warn(`Manager ${name} not found.`);
}

/** `kind` names what is missing in the log; the first controllers may be missing without a word. */
function createController(entry: Entry, name: string, kind?: string): void {
  const controller = entry.createController(name);
  if (controller) uiRoot.adoptController(controller);
  else if (kind && !classNamed(name)) Logger.warn(`${kind} ${name} not found.`);
}

function bundleLoadCount(settings: StartSettings): number {
  const own = settings.maxAssetBundleLoadCountConfig?.[host().device.system];
  return own ?? settings.maxAssetBundleLoadCount ?? 5;
}

/** Takes a step of the start, again and again until it succeeds or the player gives up. */
export async function untilDone(game: IGame, step: () => Promise<void>): Promise<void> {
  for (;;) {
    try {
      return await step();
    } catch (error) {
      await game.waitForRetry(error);
    }
  }
}

async function loadRootView(entry: Entry, game: IGame): Promise<void> {
  const name = game.rootViewController();
  const controller = entry.getControllerByName(name);
  if (!controller) throw PromiseError.from(`RootViewController ${name} not found.`);
  await uiRoot.showRootView(controller);
}
