import { readFile } from 'node:fs/promises';
import { ClientConfigManager, gameConfigAsset } from '../../config/client-config-manager';
import { AssetBundleInfoChecker } from '../../core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../../core/assets/assets-manager';
import '../../core/i18n-label';
import { i18nManager, Language } from '../../core/i18n-manager';
import { Logger } from '../../core/logger';
import { uiRoot } from '../../core/ports';
import '../../core/recycle-pool-manager';
import '../../core/tick-manager';
import { NetworkError, stage } from '../../engine';
import type { HttpRequest } from '../../engine/host/host';
import '../../player/player-manager';
import { ViewBench } from '../../ui/view-bench';

const assets = () => AssetsManager.instance;

/** Bundles of the content server whose downloads fail, by a part of their names. */
export const lostBundles = new Set<string>();

/** Answers as the content server does, from the last build. */
const content = {
  async request({ url }: HttpRequest) {
    if ([...lostBundles].some((name) => url.includes(name))) throw new NetworkError('offline', url);
    const path = new URL(url, 'http://content').pathname;
    return { status: 200, bytes: new Uint8Array(await readFile(`build${path}`)) };
  },
};

/** For tests: a screen with all the game's content and tables, and a new player. */
export async function openContent(...managers: readonly string[]): Promise<ViewBench> {
  Logger.divert(() => {});
  const bench = await ViewBench.open((path) => assets().loadAssetAsync(path, 'prefab'));
  Object.assign(bench.screen.host, { network: content });
  // Nobody looks.
  stage.close();
  await AssetBundleInfoChecker.start();
  await i18nManager.setupLanguage(Language.zh, (path) => assets().loadAssetAsync(path, 'json'));
  gameConfigAsset.read = () => assets().loadAssetAsync('gameassets/config/game_config', 'bytes');
  await ClientConfigManager.loadBytes();
  for (const name of ['TickManager', 'RecyclePoolManager', 'PlayerManager', ...managers]) {
    bench.entry.createManager(name);
  }
  return bench;
}

/** As start-up does. */
export function controllerNamed<T>(bench: ViewBench, name: string): T {
  const controller = bench.entry.createController(name);
  if (!controller) throw new Error(`There is no ${name}.`);
  uiRoot.adoptController(controller);
  return controller as T;
}

/** Whether a node of that name is on the screen. */
export function isSeen(name: string): boolean {
  for (const node of stage.root.walk()) {
    if (node.name === name && node.activeInHierarchy) return true;
  }
  return false;
}

/** Waits until a view is open. */
export async function appears(bench: ViewBench, name: string): Promise<void> {
  await bench.screen.untilSo(() => isSeen(name));
  bench.screen.wait(0.5);
}
