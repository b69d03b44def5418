import { features } from '../../src/app/features';
import { ClientConfigManager } from '../../src/config/client-config-manager';
import { AssetBundleInfoChecker } from '../../src/core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../../src/core/assets/assets-manager';
import { i18nManager, Language } from '../../src/core/i18n-manager';
import { Logger } from '../../src/core/logger';
import { stage } from '../../src/engine';
import { ViewHarness } from '../../src/ui/view-harness';
import { contentServer } from './content-server';
import { markGuidesSeen } from './guided-player';

const assets = () => AssetsManager.instance;

/**
 * Starts all features with the game's real content and tables, for a new player who has seen all
 * guides. Nobody logs in, and no view opens.
 */
export async function startAllFeatures(): Promise<ViewHarness> {
  Logger.divert(() => {});
  const harness = await ViewHarness.create((path) => assets().loadAssetAsync(path, 'prefab'));
  Object.assign(harness.screen.host, { network: contentServer });
  // Turns off drawing, because these tests don't look at pictures.
  stage.destroyRenderer();
  await AssetBundleInfoChecker.start();
  await i18nManager.setupLanguage(Language.zh, (path) => assets().loadAssetAsync(path, 'json'));
  ClientConfigManager.loadBytes(await assets().loadBytesAsync('gameassets/config/game_config'));
  await harness.start(...features);
  markGuidesSeen();
  return harness;
}

/** Whether a node with this name is visible. */
export function isOnScreen(name: string): boolean {
  for (const node of stage.root.walk()) {
    if (node.name === name && node.activeInHierarchy) return true;
  }
  return false;
}

/**
 * Runs the game until the view is open, and then for long enough that the player can have seen it,
 * because buttons ignore earlier taps.
 */
export async function waitUntilSeen(harness: ViewHarness, name: string): Promise<void> {
  await harness.screen.runUntil(() => isOnScreen(name));
  harness.screen.wait(0.8);
}
