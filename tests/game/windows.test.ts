import { queryObjects } from 'node:v8';
import { TextureSource } from 'pixi.js';
import { expect, it, onTestFinished } from 'vitest';
import { actsSinceAppStart } from '../../src/core/acts';
import { Entry } from '../../src/core/entry';
import { Component, clock, Node } from '../../src/engine';
import { Asset } from '../../src/engine/assets/asset';
import { CupController } from '../../src/events/cup/cup-controller';
import { MainBPController } from '../../src/passcard/task-pass/main-bp-controller';
import { controllersByWindow } from '../support/controllers-by-window';
import { startWithEvent } from '../support/quiet-player';
import {
  isOnlyReachedByPlay,
  needsRealObject,
  sampleParameterFor,
} from '../support/window-samples';
import type { GameRun } from './start-game';

/** Starts the game at level 20 with every event running, so that all windows are available. */
async function startAmongEvents(): Promise<GameRun> {
  const run = await startWithEvent('all', 20);
  onTestFinished(() => run.close());
  return run;
}

/** Seconds after which every closed window is destroyed. Some are kept for a while. */
const LONGEST_KEPT = 60;

/** Lets time pass in long frames, because the test opens many windows. */
function pass(seconds: number): void {
  for (let time = 0; time < seconds; time += 0.1) clock.runFrame(0.1);
}

/** Counts all objects of these classes that are still in memory. */
const objectsInMemory = () => ({
  nodes: queryObjects(Node),
  components: queryObjects(Component),
  assets: queryObjects(Asset),
  textures: queryObjects(TextureSource),
});

it("releases everything of a closed window, and doesn't count looking at a window as something that the player did", async () => {
  const run = await startAmongEvents();
  // The passes of these events appear only after the player's first step in them.
  const cups = CupController.instance;
  cups.switchCupAndSettle(cups.getFristCupData()?.cupId ?? '');
  Entry.require(MainBPController).beginFirstRun();

  const unopened = new Set<string>();
  const takenForPlay = new Set<string>();
  const openAll = async (): Promise<void> => {
    for (const [name, window] of controllersByWindow()) {
      if (isOnlyReachedByPlay(name) || needsRealObject(name)) continue;
      const before = actsSinceAppStart();
      let isOpen: boolean | undefined;
      window.showView(sampleParameterFor(name) as never, (_, ok) => {
        isOpen = ok;
      });
      await run.runUntil(() => isOpen !== undefined);
      if (!isOpen) unopened.add(name);
      pass(0.2);
      window.hideView();
      pass(0.4);
      if (actsSinceAppStart() > before) takenForPlay.add(name);
    }
    pass(LONGEST_KEPT);
  };
  // Opens all windows twice before counting the objects in memory, because some windows show more
  // the second time.
  await openAll();
  await openAll();
  expect([...unopened]).toEqual([]);
  expect([...takenForPlay]).toEqual([]);
  const before = objectsInMemory();
  await openAll();
  expect(objectsInMemory()).toEqual(before);
});

it("doesn't count looking at a page as something that the player did", async () => {
  const run = await startAmongEvents();
  const before = actsSinceAppStart();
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
    expect([path, actsSinceAppStart()]).toEqual([path, before]);
  }
});
