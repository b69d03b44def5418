import { queryObjects } from 'node:v8';
import { TextureSource } from 'pixi.js';
import { expect, it, onTestFinished } from 'vitest';
import { type ScheduleName, schedules } from '../../content/calendar';
import { Entry } from '../../src/core/entry';
import { Component, clock, Node, registeredName } from '../../src/engine';
import { Asset } from '../../src/engine/assets/asset';
import { findPlay } from '../../src/player/played-changes';
import { PlayerManager } from '../../src/player/player-manager';
import { BaseViewController } from '../../src/ui/base-view-controller';
import { withoutPopups } from '../support/quiet-player';
import { isReachedByTouch, opensBare, sampleFor } from '../support/window-samples';
import { GameRun } from './start-game';

/** Seconds, for windows that stay for a while after they are closed. */
const LAST_TO_GO = 60;

/** In long frames: there is much to open. */
function pass(seconds: number): void {
  for (let time = 0; time < seconds; time += 0.1) clock.step(0.1);
}

/** All that are reachable, whoever holds them. */
const held = () => ({
  nodes: queryObjects(Node),
  components: queryObjects(Component),
  assets: queryObjects(Asset),
  textures: queryObjects(TextureSource),
});

it('keeps nothing of a window that was opened before, and takes no look at one for play', async () => {
  const run = await GameRun.start(withoutPopups());
  onTestFinished(() => run.close());
  PlayerManager.instance.userData.playerData.level = 20;
  PlayerManager.forceSync();
  await run.runEvents(...(Object.keys(schedules) as ScheduleName[]));
  await run.untilShown('tab_bar');

  const windows = Entry.instance?.controllersOf(BaseViewController) ?? [];
  const { userData } = PlayerManager.instance;
  /** With the field that has changed. It may have to be marked `unplayed` in its .proto file. */
  const takenForPlay = new Map<string, string>();
  const openAll = async (): Promise<void> => {
    for (const window of windows) {
      const name = (registeredName(window) ?? '').replace('Controller', '');
      if (isReachedByTouch(name) || opensBare(name)) continue;
      const before = userData.encode();
      let isSettled = false;
      window.showView(sampleFor(name) as never, () => {
        isSettled = true;
      });
      await run.until(() => isSettled);
      pass(0.2);
      window.hideView();
      pass(0.4);
      const play = findPlay(before, userData.encode());
      if (play) takenForPlay.set(name, play);
    }
    pass(LAST_TO_GO);
  };
  // Some have more to show the second time.
  await openAll();
  await openAll();
  expect(Object.fromEntries(takenForPlay)).toEqual({});
  const before = held();
  await openAll();
  expect(held()).toEqual(before);
});
