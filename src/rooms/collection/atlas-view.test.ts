/*
 * Checks the collection against the started game: items are recorded as found through the player's
 * statistic data, and the tests then look at the claimed diamonds, the red dots, the chain window
 * and the saved state. `beforeEach` starts the features anew, so finds and claims of one test
 * don't count in the next. The window tests find items before they open a view and then tap
 * through the harness, while the last one drives a `Collection` directly, without a window.
 */
import { afterEach, beforeEach, expect, it } from 'vitest';
import {
  isOnScreen,
  startAllFeatures,
  waitUntilSeen,
} from '../../../tests/support/content-harness';
import { MergeLineViewController } from '../../board/view/screens/chain/merge-line-view-controller';
import { Entry } from '../../core/entry';
import { i18nLabel } from '../../core/i18n-label';
import { stage } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { UserDataModel } from '../../player/user-data-model';
import type { ViewHarness } from '../../ui/view-harness';
import { AtlasState, AtlasType } from './atlas-define';
import { AtlasViewController } from './atlas-view-controller';
import { Collection, type ItemAtlasAreaData } from './collection';

let harness: ViewHarness;
let controller: AtlasViewController;

beforeEach(async () => {
  harness = await startAllFeatures();
  controller = Entry.require(AtlasViewController);
});
afterEach(() => harness.destroy());

const diamonds = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Diamond);
const find = (itemId: string) =>
  PlayerManager.instance.userData.statisticData.addNewMergeItemId(itemId);

/** Returns a chain far down in the collection, so that the page has to scroll to it. */
function lateChain(type: AtlasType): ItemAtlasAreaData {
  // Index 7 is the eighth chain, so a collection with seven chains or fewer throws here.
  const chain = controller.collections.get(type)?.chains[7];
  if (!chain) throw new Error('The collection is too short.');
  return chain;
}

it('pays a diamond once for each newly found item, and scrolls to the first unclaimed one', async () => {
  expect(controller.hasReward()).toBe(false);
  const chain = lateChain(AtlasType.ITEM);
  const [first = '', second = ''] = chain.allItemIds.slice(-2);
  find(first);
  find(second);
  // Read after the finds and before any claim, so that the difference below counts only what the
  // taps pay.
  const before = diamonds();
  controller.showView(undefined);
  await waitUntilSeen(harness, 'atlas_view');
  const gems = [...stage.root.walk()].filter(
    ({ name, activeInHierarchy }) => name === 'gem' && activeInHierarchy,
  );
  expect([gems.length, isOnScreen('red_item'), isOnScreen('red_cup')]).toEqual([2, true, false]);
  // Each gem gets two quick taps here and a third after 0.1 seconds. These six taps must pay 2
  // diamonds, one per item.
  for (const gem of gems) harness.finger.tap(gem).tap(gem);
  harness.screen.wait(0.1);
  for (const gem of gems) harness.finger.tap(gem);
  expect([diamonds() - before, isOnScreen('red_item'), controller.hasReward()]).toEqual([
    2,
    false,
    false,
  ]);

  // A tap on an item whose reward was claimed opens the item's chain. The second half of a double
  // tap must not open it.
  const chains = Entry.require(MergeLineViewController);
  expect(chains.isViewVisible).toBe(false);
  // Separates the next tap from the claiming ones, so that it doesn't count as part of a double
  // tap.
  harness.screen.wait(0.5);
  for (const gem of gems.slice(0, 1)) harness.finger.tap(gem.worldPosition);
  await waitUntilSeen(harness, 'merge_line_view');
  expect(chains.view?.param).toBe(first);

  PlayerManager.forceSync();
  // A new model has to get the ids from what was synced, not from the objects in memory. The 1 is
  // `AtlasType.ITEM`.
  const { ids } = new UserDataModel().statisticData.getAtlasAreaData(1, chain.areaId);
  expect(ids.sort()).toEqual([first, second].sort());
});

it.each([
  ['a bottle', '10280', 'atlas_unknown'],
  ['a flower', '10051', 'chain_unknown_about'],
])('a chain with %s explains how to get the next item', async (_, itemId, words) => {
  find(itemId);
  Entry.require(MergeLineViewController).showView(itemId);
  await waitUntilSeen(harness, 'merge_line_view');
  const nodes = [...stage.root.walk()];
  const next = nodes.find(({ name, activeInHierarchy }) => name === 'cloth' && activeInHierarchy);
  harness.finger.tap(next!);
  expect(nodes.find(({ name }) => name === 'about')?.component(i18nLabel).string).toBe(words);
});

it('marks a chain as complete when all its items are found and their rewards claimed', () => {
  const cup = new Collection(AtlasType.CUP);
  const [chain] = cup.chains;
  if (!chain) throw new Error('There is no chain.');
  // Fetched once before the loop, so the checks rely on claims changing this same object. The 3 is
  // `AtlasType.CUP`.
  const page = PlayerManager.instance.userData.statisticData.getAtlasAreaData(3, chain.areaId);
  for (const id of chain.allItemIds) {
    // Runs before each find, so the chain must still be incomplete when all items but the last are
    // claimed.
    expect([cup.stateOf(chain, id), page.state]).toEqual([AtlasState.INIT, AtlasState.INIT]);
    find(id);
    cup.takeReward(chain, id, { x: 0, y: 0 });
  }
  expect([page.state, cup.hadReward(chain)]).toEqual([AtlasState.REWARD, false]);
});
