import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { LevelModel, MergeItemModel } from '../../config/models';
import { AssetBundleInfoChecker } from '../../core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../../core/assets/assets-manager';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { Logger } from '../../core/logger';
import { stubSlot } from '../../core/stub-port';
import { TickManager } from '../../core/tick-manager';
import { TipsManager } from '../../core/tips-manager';
import { distance, Label, type Node, stage, uiSound } from '../../engine';
import { runUntil } from '../../engine/host/node/until';
import { playerFeature } from '../../player/feature';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { GetType, ResourceType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { mainScreenFeature } from '../main-screen-feature';
import { RewardViewController } from '../reward/reward-view-controller';
import { Winnings } from '../reward/winnings';
import { ViewHarness } from '../view-harness';
import { statusPorts } from './ports';
import { StatusBarViewController } from './status-bar-view-controller';

const { Star, Diamond, Power, Exp } = ResourceType;
const { REWARD_TYPE_DIAMOND } = pbMsg.EnRewardType;

let harness: ViewHarness;
let bar: StatusBarViewController;
let broken = '';

const resources = () => PlayerManager.instance.userResData;
const find = (name: string) => {
  for (const node of stage.root.walk()) if (node.name === name) return node;
  return null;
};
const shown = (name: string) => Number(find(`${name}_label`)?.getComponent(Label)?.string);
const pass = async (seconds: number) => {
  for (let time = 0; time < seconds; time += 0.1) await harness.settle(0.1);
};

beforeAll(async () => {
  Logger.divert(() => {});
  harness = await ViewHarness.create(async (path) => {
    if (path.endsWith(`/${broken}`)) throw new Error('gone');
    return AssetsManager.instance.loadAssetAsync(path, 'prefab');
  });
  await AssetBundleInfoChecker.start();
  await harness.start(playerFeature, mainScreenFeature);
  MergeItemModel.replaceModels([{ id: 'plant', name: 'plant' }]);
  LevelModel.replaceModels([
    { id: '1', needxp: 10, reward: ['plant'] },
    { id: '2', needxp: 20, reward: ['plant', 'plant'] },
    { id: '3', needxp: 30, reward: [] },
    { id: '4', needxp: 0, reward: [] },
  ]);
  bar = Entry.require(StatusBarViewController);
  bar.showView();
  await runUntil(() => bar.isShowed);
});
beforeEach(async () => {
  broken = '';
  resources().setResourceByType(Star, 100);
  resources().setResourceByType(Diamond, 100);
  await pass(1.5);
});
afterAll(() => harness.destroy());

describe('a counter in the status bar', () => {
  it('grows as stars land, and is correct as soon as none are flying', async () => {
    resources().addResource(Star, 20);
    resources().minusResource(Star, 5);
    await pass(0.4);
    expect(shown('star')).toBe(95);
    await pass(0.6);
    expect(shown('star')).toBeGreaterThan(95);
    await pass(0.8);
    expect(shown('star')).toBe(115);
  });

  it('is correct at once if a flight is interrupted, which still makes its callbacks', async () => {
    const heard: string[] = [];
    resources().addResource(Star, 20, { isNotShowAnimation: true });
    const change = { resourceType: Star, addValue: 20 };
    bar.showResAnimation(change, () => heard.push('gained'));
    bar.showUseResAnimation({ upResModel: change, call: () => heard.push('used') });
    await pass(0.2);
    find('animation_layer')?.destroyAllChildren();
    await pass(0.5);
    expect([shown('star'), heard.sort()]).toEqual([120, ['gained', 'used']]);
  });

  it('also shows gains without a flight, and ignores flights that bring nothing', async () => {
    resources().setResourceByType(Power, 40);
    await pass(1.5);
    resources().addResource(Power, 30, { isNotShowAnimation: true });
    bar.showResAnimation({ resourceType: Diamond, addValue: 10 });
    await pass(0.5);
    expect([shown('power'), shown('diamond')]).toEqual([70, 100]);
  });
});

it('leaving a page silently removes the icons that fly to it, while those for the counters still arrive', async () => {
  const heard: string[] = [];
  const sound = vi.spyOn(uiSound, 'play');
  const change = { resourceType: Diamond, addValue: 1, isRealNumber: true };
  bar.showResAnimation({ ...change, targetWorldPoint: stage.middle }, () => heard.push('page'));
  bar.showResAnimation(change, () => heard.push('counter'));
  await pass(0.2);
  bar.removePageFlights();
  await pass(0.2);
  expect(heard).toEqual(['page']);
  await pass(1);
  const landings = sound.mock.calls.filter(([name]) => name === AudioPath.COLLECT_COIN);
  expect([heard, landings.length, bar.isFlying]).toEqual([['page', 'counter'], 1, false]);
});

it("many icons that land together aren't too loud, and the next ones start at full volume again", async () => {
  const sound = vi.spyOn(uiSound, 'play');
  for (const _ of ['one shower', 'another']) {
    sound.mockClear();
    for (const resourceType of [Star, Diamond])
      bar.showResAnimation({ resourceType, addValue: 50 });
    await pass(2);
    const landings = sound.mock.calls.filter(([name]) => name === AudioPath.COLLECT_COIN);
    const volumes = landings.map(([, volume = 1]) => volume);
    const power = volumes.reduce((sum, volume) => sum + volume ** 2, 0);
    expect([volumes.length, volumes[0], power < 4]).toEqual([20, 1, true]);
  }
});

it("icons still reach their counter if the screen's size changes during the flight", async () => {
  bar.showResAnimation({ resourceType: Diamond, addValue: 1 });
  await harness.screen.runUntil(() => find('flyer')?.active);
  harness.screen.host.resize(750, 1331);
  const icon = find('flyer') as Node;
  let last = icon.worldPosition;
  while (icon.isValid) {
    last = icon.worldPosition;
    harness.screen.wait(1 / 60);
  }
  const target = bar.getTargetWorldPointByResType(Diamond);
  harness.screen.host.resize(750, 1624);
  expect(distance(last, target)).toBeLessThan(10);
});

it('icons that fly along the edge stay on the screen', () => {
  const animationPoint = { x: 100, y: 200 };
  const targetWorldPoint = { x: 60, y: 1050 };
  bar.showResAnimation({ resourceType: Diamond, addValue: 10, animationPoint, targetWorldPoint });
  const places: number[] = [];
  for (let frame = 0; frame < 90; frame++) {
    harness.screen.wait(1 / 60);
    for (const { name, worldPosition } of stage.root.walk()) {
      if (name === 'flyer') places.push(worldPosition.x);
    }
  }
  expect(places.length).toBeGreaterThan(100);
  expect(Math.min(...places)).toBeGreaterThan(30);
});

it('a tap on the stars explains what they are for, or says that everything is built', () => {
  const told = vi.spyOn(TipsManager.prototype, 'show');
  harness.finger.tap('star_layer');
  expect(told).toHaveBeenCalledWith('star_help');
  stubSlot(statusPorts, { isAllBuilt: () => true });
  harness.screen.wait(0.5);
  harness.finger.tap('star_layer');
  expect(told).toHaveBeenLastCalledWith('star_all_built');
});

it('the bar leaves the screen, except while gains fly to it, and returns without swinging far below its place', () => {
  const row = find('top_layout') as Node;
  const home = row.worldPosition.y;
  bar.hideStateUI(true);
  for (const isGaining of [false, true, false]) {
    const gain = { resourceType: Diamond, addValue: 1, animationPoint: stage.middle };
    if (isGaining) bar.flyGainToCounter(gain);
    harness.screen.wait(isGaining ? 0.5 : 2);
    expect(row.worldBounds.y < stage.size.height).toBe(isGaining);
  }
  bar.showStateUI(true);
  let lowest = home;
  for (let frame = 0; frame < 30; frame++) {
    harness.screen.wait(1 / 60);
    lowest = Math.min(lowest, row.worldPosition.y);
  }
  expect(home - lowest).toBeLessThan(row.height / 4);
  expect(row.worldPosition.y).toBeCloseTo(home);
});

it('a mark shows that the weekly pass speeds up energy, and an arrow appears only when energy recovers', async () => {
  const isShown = () => ['week_up', 'week_arrow'].map((name) => find(name)?.active);
  resources().setResourceByType(Power, 40);
  await pass(1.1);
  expect(isShown()).toEqual([false, false]);
  vi.spyOn(playerPorts, 'isWeeklyPassValid').mockReturnValue(true);
  await pass(1.1);
  resources().addResource(Power, 5, { isNotShowAnimation: true });
  await pass(0.1);
  expect(isShown()).toEqual([true, false]);
  PlayerManager.instance.onGameStart();
  TickManager.syncTimestamp(TickManager.timestamp + 130);
  // The arrow is only visible for a part of a second, so the test looks for it in every frame.
  await harness.screen.runUntil(() => find('week_arrow')?.active);
  vi.restoreAllMocks();
});

describe('a chest', () => {
  const gems = (amount: number) => [pbMsg.RewardItem.create({ type: REWARD_TYPE_DIAMOND, amount })];

  it('shows one reward after the other, and the bar counts each when it is taken', async () => {
    const closed: string[] = [];
    const give = (name: string, amount: number) =>
      FunctionsUtils.takeAndShowReward(gems(amount), GetType.Task, () => closed.push(name));
    give('first', 20);
    give('second', 5);
    FunctionsUtils.showFullScreenRewardViewWithPbData([], () => closed.push('empty'));
    await runUntil(() => find('reward_view')?.activeInHierarchy);
    await pass(0.3);
    expect([shown('diamond'), closed]).toEqual([100, ['empty']]);
    // The first tap only skips the chest's animation.
    harness.finger.tap('reward_view').tap('click_btn');
    await runUntil(() => closed.includes('first'));
    await pass(1.5);
    expect([shown('diamond'), find('reward_view')?.activeInHierarchy]).toEqual([120, true]);
    harness.finger.tap('reward_view').tap('reward_view');
    await pass(2);
    expect([shown('diamond'), closed]).toEqual([125, ['empty', 'first', 'second']]);
  });

  async function countedWhenTaken(won: Winnings, amount: number): Promise<void> {
    expect(shown('diamond')).toBe(100);
    void won.show();
    await runUntil(() => find('reward_view')?.activeInHierarchy);
    await pass(0.5);
    expect(shown('diamond')).toBe(100);
    harness.finger.tap('reward_view').tap('reward_view');
    await pass(2);
    expect(shown('diamond')).toBe(amount);
  }

  it('that opens later contains everything won until then, and the bar counts none of it before', async () => {
    const won = new Winnings();
    for (const amount of [20, 5]) {
      FunctionsUtils.takePbRewards(gems(amount), GetType.Task);
      won.hideUntilShown(gems(amount));
      await pass(0.5);
    }
    await countedWhenTaken(won, 125);
  });

  it('also holds back its rewards from the bar if they were won before the bar existed', async () => {
    harness.views.destroyView(bar);
    FunctionsUtils.takePbRewards(gems(20), GetType.Task);
    const won = new Winnings();
    won.hideUntilShown(gems(20));
    bar.showView();
    await runUntil(() => find('diamond_label'));
    await pass(1.5);
    await countedWhenTaken(won, 120);
  });

  it("that can't open keeps nothing back from the bar", async () => {
    broken = 'reward_view';
    harness.views.destroyView(Entry.require(RewardViewController));
    let closed = 0;
    FunctionsUtils.takeAndShowReward(gems(20), GetType.Task, () => closed++);
    await pass(1);
    expect([shown('diamond'), closed]).toEqual([120, 1]);
  });
});

it('every new level gives its rewards and shows its window, up to the last level', async () => {
  const { userData } = PlayerManager.instance;
  const heard: boolean[] = [];
  resources().addResource(Exp, 65, { isNotShowAnimation: true });
  bar.checkUpLevel((hasRisen) => heard.push(hasRisen));
  await pass(2);
  expect([userData.level, resources().getResourceByType(Exp)]).toEqual([4, 5]);
  expect(userData.unclaimedData.unclaimedItemData.countOf('plant')).toBe(3);
  for (const level of [2, 3, 4]) {
    await runUntil(() => find('up_level_view')?.activeInHierarchy);
    await pass(0.8);
    const badge = find('up_level_view')?.find('badge/level_label');
    expect(badge?.getComponent(Label)?.string).toBe(String(level));
    harness.finger.tap('take_btn');
    await pass(0.5);
  }
  bar.checkUpLevel((hasRisen) => heard.push(hasRisen));
  expect([heard, find('up_level_view')]).toEqual([[true, false], null]);
});

it('the experience bar is filled before the next level begins', async () => {
  const text = (path: string) => find('level_layer')?.find(path)?.getComponentInChildren(Label);
  PlayerManager.instance.userData.playerData.level = 1;
  resources().setResourceByType(Exp, 5);
  await pass(1);
  const seen: string[] = [];
  resources().addResource(Exp, 10);
  for (let time = 0; time < 3; time += 1 / 60) {
    await harness.settle(1 / 60);
    seen.push(`${text('lv_box/level_label')?.string} ${text('expBar')?.string}`);
  }
  const last = seen.findLast((one) => one.startsWith('1 '));
  expect([Number.parseInt(last?.slice(2) ?? '', 10) > 85, seen.at(-1)]).toEqual([true, '2 25%']);
});
