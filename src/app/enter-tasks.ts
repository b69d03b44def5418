import { MainboardModel } from '../config/models';
import { AssetBundleInfoChecker } from '../core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../core/assets/assets-manager';
import { Entry } from '../core/entry';
import { classNamed, registered } from '../engine';
import { PlayerManager } from '../player/player-manager';
import { type AnyViewController, ViewManager } from '../ui';
import { TabBarViewController } from '../ui/tabs/tab-bar-view-controller';
import { MainScene } from './loading/main-scene';
import { features } from './ports';
import { AsyncTask } from './prepare-tasks';

/** What makes up the main screen, in the module of the rooms and in that of the cup. */
const screens = {
  main: { tabs: 'Tab', room: 'Room', board: 'Board' },
  cup: { tabs: 'CupTab', room: 'CupRoom', board: 'CupBoard' },
} as const;

const present = () => screens[features.isInMainModule() ? 'main' : 'cup'];

/** Those that are built, by their names without "ViewController". */
function controllers(...names: readonly string[]): AnyViewController[] {
  return names
    .map((name) => `${name}ViewController`)
    .filter((name) => classNamed(name))
    .map((name) => Entry.instance?.getControllerByName<AnyViewController>(name))
    .filter((controller) => controller != null);
}

const views = (): ViewManager => Entry.getManager(ViewManager) as ViewManager;

/** Gives players of an earlier kind of rooms the stars for what they had built, once. */
@registered('MigrateRoomTask')
export class MigrateRoomTask extends AsyncTask {
  constructor(private readonly isNew = false) {
    super('MigrateRoomTask');
  }

  protected async work(): Promise<void> {
    const { roomData } = PlayerManager.instance.userData;
    if (roomData.migrated) return;
    if (!this.isNew && features.calculateCostBuildCoins() > 0) {
      MainScene.stopProgress();
      await features.migrateRooms();
      MainScene.resumeProgress();
    }
    roomData.migrated = true;
    PlayerManager.sync();
  }
}

/** Loads all that the main screen is made of. What has been loaded is not loaded again. */
@registered('LoadViewTask')
export class LoadViewTask extends AsyncTask {
  constructor(private readonly isNew = false) {
    super('LoadViewTask');
  }

  protected async work(): Promise<void> {
    const { board, room } = present();
    const guide = this.isNew ? ['Tutorial'] : [];
    const names = ['Tab', 'CupTab', 'Animation', 'Main', 'StatusBar', 'UnclaimedItemList'];
    const loads: Promise<unknown>[] = controllers(
      ...[...names, 'ScreenTouch', ...guide, board],
    ).map((controller) => views().preloadViewController(controller));
    for (const controller of controllers(room)) {
      // After the story it isn't there yet.
      if (!controller.view?.isValid()) loads.push(views().preloadViewController(controller));
      else if (controller instanceof TabBarViewController) {
        loads.push(Promise.resolve(controller.loadAllRoomResources?.()));
      }
    }
    await Promise.all(loads);
  }
}

/** Has the items' pictures ready before the board is opened. */
@registered('LoadMergeAtlasTask')
export class LoadMergeAtlasTask extends AsyncTask {
  constructor() {
    super('LoadMergeAtlasTask');
  }

  protected work(): Promise<void> {
    return features.loadItemSprite(String(MainboardModel.modelsArray[0]?.item ?? ''));
  }
}

/** Shows the main screen; the board stands ready and hidden. */
@registered('ShowViewTask')
export class ShowViewTask extends AsyncTask {
  constructor(private readonly visible = true) {
    super('ShowViewTask');
  }

  protected async work(): Promise<void> {
    const { tabs, board, room } = present();
    for (const controller of controllers(room)) {
      if (!controller.view?.isValid()) await views().placeView(controller);
      if (controller instanceof TabBarViewController) await controller.loadAllRoomResources?.();
    }
    const main = controllers('StatusBar', 'Main', 'Animation', 'ScreenTouch', tabs);
    await Promise.all([
      ...main.map((controller) => views().placeView(controller, this.visible)),
      ...controllers(board).map((controller) => views().placeView(controller, false)),
    ]);
  }
}

const soonNeeded = [
  'remote/-cup/cuplist',
  'remote/-views/giftpack',
  'remote/-views/power',
  'remote/-views/store',
  'remote/reward',
  'remote/-views/roomroadmap',
  'remote/-card/singlecard',
  'remote/-views/doublebet',
];

/** Brings to the device what the player will probably open next. */
@registered('PreloadRemoteTask')
export class PreloadRemoteTask extends AsyncTask {
  constructor() {
    super('PreloadRemoteTask');
  }

  protected async work(): Promise<void> {
    const assets = AssetsManager.instance;
    const there = [...soonNeeded, ...features.eventBundles()].filter((folder) =>
      AssetBundleInfoChecker.assetBundleInfoForName(assets.bundleNameFromDirectory(folder)),
    );
    await Promise.all(there.map((folder) => assets.preloadAssetBundle(folder)));
  }
}
