import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import {
  isOnScreen,
  startAllFeatures,
  waitUntilSeen,
} from '../../../tests/support/content-harness';
import { boardViewHooks } from '../../board/view/ports';
import { AssetsManager } from '../../core/assets/assets-manager';
import { Entry } from '../../core/entry';
import { GamePreferenceKey } from '../../core/game-const';
import { TickManager } from '../../core/tick-manager';
import { PageView } from '../../engine';
import { PayFailCode } from '../../platform/pay/pay-define';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { ResourceType } from '../../player/resource-type';
import { stateFromReplies } from '../../protocol/state-from-replies';
import { VIEW_TIMEOUT } from '../../ui/slow-load';
import type { ViewHarness } from '../../ui/view-harness';
import { GiftPackViewController } from '../gift-packs/gift-pack-view-controller';
import { GiftBoxTriggerType } from '../gift-packs/pack-define';
import { giftShelf } from '../shop/ports';
import { refillPrice } from './energy-refill';
import { PlusPowerViewController } from './plus-power-view-controller';
import { energyDeclined } from './ports';

const { Diamond, Power } = ResourceType;
let harness: ViewHarness;
let energy: PlusPowerViewController;

beforeEach(async () => {
  harness = await startAllFeatures();
  energy = Entry.require(PlusPowerViewController);
  const { userResData } = PlayerManager.instance;
  userResData.setResourceByType(Diamond, 35);
  userResData.setResourceByType(Power, 0);
});
afterEach(() => {
  stateFromReplies.hasFirstFree = false;
  harness.destroy();
});

const ownedResources = () =>
  [Diamond, Power].map((type) => PlayerManager.instance.userResData.getResourceByType(type));

/** Opens the energy window and taps its refill button quickly, as excited players do. */
async function doubleTapRefill(): Promise<void> {
  expect(boardViewHooks.offerEnergy.some()).toBe(true);
  await waitUntilSeen(harness, 'plus_power_view');
  harness.screen.wait(0.6);
  harness.finger.tap('diamond_btn').tap('diamond_btn');
  harness.screen.wait(0.25);
  if (energy.isViewVisible) harness.finger.tap('diamond_btn');
  harness.screen.wait(0.5);
}

it('each refill of a day costs more than the previous one, and quick taps buy only one', async () => {
  await doubleTapRefill();
  expect(ownedResources()).toEqual([25, 100]);
  await doubleTapRefill();
  expect(ownedResources()).toEqual([5, 200]);
  await doubleTapRefill();
  expect([ownedResources(), energy.isViewVisible]).toEqual([[5, 200], true]);
  expect(refillPrice()).toBe(30);

  TickManager.syncTimestamp(TickManager.timestamp + 86_400);
  expect(refillPrice()).toBe(10);
});

it('the energy window sells nothing to a finger that is still tapping on a producer', async () => {
  boardViewHooks.offerEnergy.some();
  await harness.screen.runUntil(() => isOnScreen('plus_power_view'));
  for (let tap = 0; tap < 8; tap++) {
    harness.finger.tap('diamond_btn');
    harness.screen.wait(0.22);
  }
  expect(ownedResources()).toEqual([35, 0]);
  harness.screen.wait(0.3);
  harness.finger.tap('diamond_btn');
  expect(ownedResources()).toEqual([25, 100]);
});

it('a player who taps on quickly gets only the pack that the first tap opens', async () => {
  vi.spyOn(giftShelf, 'offerEnergyPack').mockImplementationOnce(() => {
    Entry.require(GiftPackViewController).showGiftPack('170020');
    return true;
  });
  for (let tap = 0; tap < 3; tap++) expect(boardViewHooks.offerEnergy.some()).toBe(true);
  await waitUntilSeen(harness, 'gift_pack_view');
  harness.screen.wait(1);
  expect(energy.isViewVisible).toBe(false);
});

it('a tap without energy opens a gift pack, even if a newcomer has had all offers of the day', async () => {
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  PlayerManager.instance.userData.playerData.level = 9;
  PlayerPrefs.setInt(GiftBoxTriggerType[GiftBoxTriggerType.PowerEmpty], 3);
  PlayerPrefs.setInt(GamePreferenceKey.newcomerOffers, 0);
  boardViewHooks.offerEnergy.some();
  await waitUntilSeen(harness, 'gift_pack_view');
  expect(PlayerPrefs.getInt(GamePreferenceKey.newcomerOffers, 2)).toBe(0);
});

it('the energy window opens even if another window is still loading after the player was told that it is late', async () => {
  const { instance: assets } = AssetsManager;
  const load = assets.loadPrefabAsync.bind(assets);
  const isLate = (path: string) => path.endsWith('gift_pack_view');
  vi.spyOn(assets, 'loadPrefabAsync').mockImplementation((path) =>
    isLate(path) ? new Promise(() => {}) : load(path),
  );
  Entry.require(GiftPackViewController).showGiftPack('170020');
  harness.screen.wait(VIEW_TIMEOUT + 1);
  boardViewHooks.offerEnergy.some();
  await waitUntilSeen(harness, 'plus_power_view');
});

it.each([
  ['ran out of energy', () => boardViewHooks.offerEnergy.some(), 1],
  ['only looked', () => energy.showView({}), 0],
])(
  'closing the energy window leads to a reminder only if the player needed energy: the player %s',
  async (_, open, times) => {
    const declined = vi.spyOn(energyDeclined, 'emit').mockClear();
    open();
    await waitUntilSeen(harness, 'plus_power_view');
    harness.screen.wait(0.6);
    harness.finger.tap('close_btn');
    harness.screen.wait(0.5);
    expect([energy.isViewVisible, declined.mock.calls.length]).toEqual([false, times]);
  },
);

it('the very first refill is free if the server says so', async () => {
  stateFromReplies.hasFirstFree = true;
  const told: boolean[] = [];
  const tell = (yes: boolean) => told.push(yes);
  energy.showView({ closeCallback: tell, hasBuyPowerCall: tell });
  await waitUntilSeen(harness, 'plus_power_view');
  harness.finger.tap('free_btn');
  harness.screen.wait(0.5);
  expect([ownedResources(), told]).toEqual([
    [35, 100],
    [true, false],
  ]);
  expect(refillPrice()).toBe(10);
});

it('the offers change every six seconds, but not during a payment', async () => {
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  PlayerManager.instance.userData.playerData.level = 9;
  energy.showView({});
  await waitUntilSeen(harness, 'plus_power_view');
  const pages = energy.view?.getComponentWithName('tili_bg01', PageView);
  const after = (seconds: number) => {
    harness.screen.wait(seconds);
    const page = pages?.content?.children.find(({ active, x }) => active && Math.abs(x) < 1);
    return page?.children[0]?.name;
  };
  expect([after(0), after(6.2), after(6), after(6)]).toEqual(
    ['170020', '170003', '170005', '170020'].map((id) => `offer_${id}`),
  );
  SDKManager.Pay.isBuying = true;
  expect(after(12)).toBe('offer_170020');
});

it("a tap that was meant for the previous offer doesn't buy the next one", async () => {
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  const pay = vi.spyOn(SDKManager.Pay, 'pay').mockResolvedValue(PayFailCode.Dismissed);
  PlayerManager.instance.userData.playerData.level = 9;
  energy.showView({});
  await waitUntilSeen(harness, 'plus_power_view');
  const pages = energy.view?.getComponentWithName('tili_bg01', PageView);
  await harness.screen.runUntil(() => pages?.pageIndex === 1);
  harness.screen.wait(0.2);
  harness.finger.tap('offer_170003/buy_btn');
  expect(pay).not.toHaveBeenCalled();
  harness.screen.wait(1);
  harness.finger.tap('offer_170003/buy_btn');
  expect(pay).toHaveBeenCalledWith(expect.objectContaining({ pId: '170003' }));
});
