import { AssetBundleInfoChecker } from '../core/assets/asset-bundle-info-checker';
import type { Feature } from '../core/define-feature';
import { startUp } from '../core/start-up';
import { type Host, setHost, stage, startEngine, startFiles, timers } from '../engine';
import { MainUI } from '../ui';
import { Game } from './game';
import { MainScene } from './loading/main-scene';

/**
 * Starts the game on a host. Resolves when the player sees the game instead of the loading screen.
 */
export async function launch(host: Host, features: readonly Feature[]): Promise<Game> {
  // Chooses the version of the content while the engine starts. If this fails, `startUp` tries it
  // again.
  setHost(host);
  startFiles.readSavedAndRecord();
  AssetBundleInfoChecker.forgetPreviousStart();
  AssetBundleInfoChecker.start().catch(() => {});
  await startEngine(host);
  MainScene.forgetPreviousStart();
  stage.root.addComponent(MainUI);
  const game = new Game(features);
  const entered = new Promise<void>((resolve) => {
    game.onEntered = resolve;
  });
  await startUp(stage.root, game);
  await entered;
  // By the next frame, the game has been drawn.
  await timers.sleep(0);
  return game;
}
