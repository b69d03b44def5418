import { queryObjects } from 'node:v8';
import { TextureSource } from 'pixi.js';
import { expect, it, onTestFinished } from 'vitest';
import { actCount } from '../../src/core/acts';
import { Entry } from '../../src/core/entry';
import { Component, clock, Node } from '../../src/engine';
import { Asset } from '../../src/engine/assets/asset';
import { CupController } from '../../src/events/cup/cup-controller';
import { MainBPController } from '../../src/passcard/task-pass/main-bp-controller';
import { controllersByWindow } from '../support/all-windows';
import { startWithEvent } from '../support/quiet-player';
import { isReachedByTouch, needsRealObject, sampleFor } from '../support/window-samples';
import type { GameRun } from './start-game';

/** Level 20, with every event running: all that there is to see. */
async function startAmongEvents(): Promise<GameRun> {
  const run = await startWithEvent('all', 20);
  onTestFinished(() => run.close());
  return run;
}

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
  const run = await startAmongEvents();
  // Their passes come with the player's first step there.
  const cups = CupController.instance;
  cups.enterCup(cups.getFristCupData()?.cupId ?? '');
  Entry.require(MainBPController).beginFirstRun();

  const unopened = new Set<string>();
  const takenForPlay = new Set<string>();
  const openAll = async (): Promise<void> => {
    for (const [name, window] of controllersByWindow()) {
      if (isReachedByTouch(name) || needsRealObject(name)) continue;
      const before = actCount();
      let isOpen: boolean | undefined;
      window.showView(sampleFor(name) as never, (_, ok) => {
        isOpen = ok;
      });
      await run.runUntil(() => isOpen !== undefined);
      if (!isOpen) unopened.add(name);
      pass(0.2);
      window.hideView();
      pass(0.4);
      if (actCount() > before) takenForPlay.add(name);
    }
    pass(LAST_TO_GO);
  };
  // Some have more to show the second time.
  await openAll();
  await openAll();
  expect([...unopened]).toEqual([]);
  expect([...takenForPlay]).toEqual([]);
  const before = held();
  await openAll();
  expect(held()).toEqual(before);
});

it('takes a look at all pages for no play', async () => {
  const run = await startAmongEvents();
  const before = actCount();
  const album = ['items/card', 'main_select', 'match_select'];
  const rankings = ['items/rank', 'tab_peak', 'tab_region', 'tab_week'];
  const board = ['items/board', 'ware_house_entry'];
  for (const path of [...album, ...rankings, 'items/cup', ...board]) {
    await run.runUntil(() => {
      const window = run.find('close_btn');
      if (window) run.finger.tap(window);
      return !window && run.find(path);
    });
    run.finger.tap(path);
    run.screen.wait(3);
    expect([path, actCount()]).toEqual([path, before]);
  }
});
