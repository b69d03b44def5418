import { AssetBundleInfoChecker } from '../core/assets/asset-bundle-info-checker';
import type { Feature } from '../core/define-feature';
import { startUp } from '../core/start-up';
import { type Host, setHost, stage, startEngine, startFiles, timers } from '../engine';
import { MainUI } from '../ui';
import { Game } from './game';
import { MainScene } from './loading/main-scene';

/** Starts the game on a host; settles when the player sees it instead of the loading screen. */
export async function launch(host: Host, features: readonly Feature[]): Promise<Game> {
  // The content is chosen while the screen opens. What fails here is tried again by start-up.
  setHost(host);
  startFiles.beginStart();
  AssetBundleInfoChecker.reset();
  AssetBundleInfoChecker.start().catch(() => {});
  await startEngine(host);
  MainScene.reset();
  stage.root.addComponent(MainUI);
  const game = new Game(features);
  const entered = new Promise<void>((resolve) => {
    game.onEntered = resolve;
  });
  await startUp(stage.root, game);
  await entered;
  // By the next frame it has been drawn.
  await timers.sleep(0);
  return game;
}
