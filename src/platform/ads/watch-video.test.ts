import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PayTagModel } from '../../config/models';
import { AudioManager } from '../../core/audio-manager';
import { Entry } from '../../core/entry';
import { setupFreshRules } from '../../core/setup-rules';
import { stubSlot } from '../../core/stub-port';
import { TickManager } from '../../core/tick-manager';
import { clock, setHost, stage, type TouchEvent } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { dailyResetFeature, playerFeature } from '../../player/feature';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import '../hosts/web/ad-default-sdk-agent';
import { AdChannel } from '../sdk-info';
import { RewardAdSpot, type VideoEnd } from './ad-define';
import { AdSDKManager } from './ad-sdk-manager';
import { adsFeature } from './feature';
import { GameAdManager } from './game-ad-manager';
import { adWindows, type CouponAnswer, skipAdCard } from './ports';
import { earnByVideoOrCoupon } from './watch-video';

const SPOT = RewardAdSpot.VideoGetPower;

const grant = vi.fn();
const playStandIn = vi.fn<() => Promise<VideoEnd>>();
const record = () => PlayerManager.instance.userData;

beforeEach(() => {
  setHost(new NodeHost());
  PayTagModel.replaceModels([{ id: '1290001', adLimitTimes: '2_0_5' }]);
  setupFreshRules([playerFeature, adsFeature, dailyResetFeature], 1_800_000_000).startServices();
  AdSDKManager.instance.setup([{ channel: AdChannel.Default }]);
  grant.mockReset();
  playStandIn.mockReset().mockResolvedValue('watched');
  stubSlot(adWindows, { playStandInVideo: playStandIn });
});
afterEach(() => Entry.instance?.destroy());

test('a spot has a daily number of videos, and a double tap plays only one', async () => {
  const watch = (spot = SPOT) => earnByVideoOrCoupon(spot, grant);
  expect(await Promise.all([watch(), watch()])).toEqual([true, false]);
  expect([await watch(), await watch()]).toEqual([true, false]);
  expect([playStandIn.mock.calls.length, grant.mock.calls.length]).toEqual([2, 2]);
  // There is no limit at a spot whose limit is 0, or that the list of limits doesn't contain.
  expect([await watch(2), await watch(RewardAdSpot.SignIn)]).toEqual([true, true]);
  TickManager.syncTimestamp(TickManager.timestamp + 86_400);
  clock.runFrame(1.1);
  expect(await watch()).toBe(true);
});

test.each<[VideoEnd, CouponAnswer, boolean, object]>([
  ['watched', 'video', false, { grants: 1, videos: 1, counted: 1, coupons: 1 }],
  ['closed', 'video', false, { grants: 0, videos: 1, counted: 0, coupons: 1 }],
  ['failed', 'video', false, { grants: 0, videos: 1, counted: 0, coupons: 1 }],
  ['watched', 'coupon', false, { grants: 1, videos: 0, counted: 0, coupons: 0 }],
  ['watched', 'neither', false, { grants: 0, videos: 0, counted: 0, coupons: 1 }],
  ['failed', 'coupon', true, { grants: 1, videos: 0, counted: 1, coupons: 1 }],
])('video %s, answer %s, skip-ad card %s: %o', async (end, answer, hasCard, expected) => {
  record().resData.setResourceByType(ResourceType.Video, 1);
  playStandIn.mockResolvedValue(end);
  stubSlot(adWindows, { askVideoOrCoupon: async () => answer });
  stubSlot(skipAdCard, { isValid: () => hasCard });
  const isEarned = await earnByVideoOrCoupon(SPOT, grant, { takesCoupon: true });
  expect({
    grants: grant.mock.calls.length,
    videos: playStandIn.mock.calls.length,
    counted: record().adData.getAdNumBySpot(SPOT),
    coupons: record().resData.getResourceByType(ResourceType.Video),
  }).toEqual(expected);
  expect(isEarned).toBe(grant.mock.calls.length > 0);
});

test('only skipped videos for the rose order count towards its limit of skips', async () => {
  stubSlot(skipAdCard, { isValid: () => true });
  for (const spot of [SPOT, RewardAdSpot.SignIn, RewardAdSpot.LittleShop]) {
    await earnByVideoOrCoupon(spot, grant);
  }
  expect(record().resData.dailyTaskMaxAdSkipNumber).toBe(0);
  await earnByVideoOrCoupon(RewardAdSpot.RosePassTaskRefresh, grant);
  expect(record().resData.dailyTaskMaxAdSkipNumber).toBe(1);
});

test('gives up on a network that stays silent', async () => {
  const [agent] = AdSDKManager.instance.agents;
  vi.spyOn(agent!, 'showRewardAd').mockReturnValue(new Promise(() => {}));
  const watching = earnByVideoOrCoupon(SPOT, grant);
  await new Promise((resolve) => setImmediate(resolve));
  clock.runFrame(31);
  expect([await watching, GameAdManager.instance.isWatching]).toEqual([false, false]);
});

test("turns the game's sound on at the first touch after a video whose end the network never reports", async () => {
  const [agent] = AdSDKManager.instance.agents;
  Object.assign(agent!, { coversGame: true });
  let end = (_: VideoEnd): void => {};
  playStandIn.mockReturnValue(
    new Promise((resolve) => {
      end = resolve;
    }),
  );
  const audio = (Entry.instance as Entry).getOrCreate(AudioManager);
  const endSilence = vi.spyOn(audio, 'endSilence');
  const watching = earnByVideoOrCoupon(SPOT, grant);
  await new Promise((resolve) => setImmediate(resolve));
  const touch = () => stage.root.emit('capture-start', {} as TouchEvent);
  clock.runFrame(1);
  touch();
  expect(endSilence).not.toHaveBeenCalled();
  clock.runFrame(3);
  touch();
  expect(endSilence).toHaveBeenCalledWith('video');
  end('watched');
  expect(await watching).toBe(true);
});
