import { setTimeout as sleep } from 'node:timers/promises';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { AssetBundleInfoChecker } from '../../core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../../core/assets/assets-manager';
import { AudioManager } from '../../core/audio-manager';
import { Logger } from '../../core/logger';
import { stage } from '../../engine';
import { playerFeature } from '../../player/feature';
import { mainScreenFeature } from '../main-screen-feature';
import { ViewHarness } from '../view-harness';
import { addEntrance, removeEntrance } from './entrances';
import { MainViewController } from './main-view-controller';

let bench: ViewHarness;
let main: MainViewController;

beforeAll(async () => {
  Logger.divert(() => {});
  bench = await ViewHarness.open((path) => AssetsManager.instance.loadAssetAsync(path, 'prefab'));
  await AssetBundleInfoChecker.start();
  await bench.start(playerFeature, mainScreenFeature);
  main = bench.entry.create(MainViewController);
  main.showView(undefined);
  for (let tries = 0; tries < 500 && !main.view?.isValid(); tries++) await sleep(2);
  bench.screen.wait(0.5);
});
beforeEach(() => bench.screen.wait(0.5));
afterAll(() => bench.close());

const find = (name: string) => {
  for (const node of stage.root.walk()) if (node.name === name) return node;
  throw new Error(`There is no "${name}".`);
};
const outside = { x: 10, y: 500 };

it('lets the drawer be turned back at any moment, and each caller hear that it is gone', () => {
  const heard: string[] = [];
  bench.finger.tap('drawer_btn');
  bench.screen.wait(0.1);
  main.view?.drawer.hideView(() => heard.push('half open'));
  bench.screen.wait(0.1);
  main.openDrawer();
  bench.screen.wait(0.5);
  expect([find('drawer').active, heard]).toEqual([true, []]);

  bench.finger.tap('sound');
  expect(AudioManager.instance.isAudioOn).toBe(false);
  bench.finger.tap(outside);
  bench.screen.wait(0.5);
  main.view?.drawer.hideView(() => heard.push('closed'));
  expect([find('drawer').active, heard]).toEqual([false, ['half open', 'closed']]);
});

it('shows three entrances a side at most, and the rest in the drawer', () => {
  const opened: string[] = [];
  const ids = ['a', 'b', 'c', 'd', 'closed'];
  for (const [order, id] of ids.entries()) {
    addEntrance({
      id,
      order,
      side: 'left',
      role: 'rose',
      icon: 'icon/balloon',
      name: id,
      isOpen: () => id !== 'closed',
      open: () => opened.push(id),
    });
  }
  main.view?.refresh();
  bench.screen.wait(0.1);
  const lists = [find('left_btn_list'), find('right_btn_list'), main.view?.drawer.grid];
  const shown = lists.map(
    (list) =>
      list?.children.filter(({ name, active }) => name === 'entrance_button' && active).length,
  );
  expect(shown).toEqual([3, 0, 1]);
  bench.finger.tap('left_btn_list/entrance_button');
  expect(opened).toEqual(['a']);
  for (const id of ids) removeEntrance(id);
});

it('clears the room for a show, and brings all buttons back whenever it is asked', () => {
  const { x: home } = find('right_btn_list');
  main.hideUI(true);
  bench.screen.wait(0.1);
  main.showUI(true);
  main.hideUI(true);
  bench.screen.wait(0.5);
  expect(find('right_btn_list').x).toBeGreaterThan(stage.size.width / 2);
  main.showUI(true);
  bench.screen.wait(0.5);
  expect(find('right_btn_list').x).toBeCloseTo(home);
});
