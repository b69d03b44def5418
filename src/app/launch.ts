import { Entry } from '../core/entry';
import { startUp } from '../core/start-up';
import { type Host, stage, startEngine } from '../engine';
import { MainUI } from '../ui';
import { Game } from './game';
import { MainScene } from './loading/main-scene';
import './classes';

/** Starts the game on a host; settles when the player sees it instead of the loading screen. */
export async function launch(host: Host): Promise<Game> {
  await startEngine(host);
  MainScene.reset();
  stage.root.addComponent(MainUI);
  const starting = startUp(stage.root);
  const game = Entry.instance?.game;
  if (!(game instanceof Game)) throw new Error('The game has no main class.');
  const entered = new Promise<void>((resolve) => {
    game.onEntered = resolve;
  });
  await starting;
  await entered;
  return game;
}
