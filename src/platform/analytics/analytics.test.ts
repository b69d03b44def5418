import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { installAnalytics } from '../../../stand-ins/analytics';
import type { Feature } from '../../core/define-feature';
import { Scope } from '../../core/port';
import { faults } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { PlatformManager } from '../platform-manager';
import { AnalyticsChannel } from '../sdk-info';
import { toVersionNumber } from './analytics-gravity-sdk-agent';
import { AnalyticsSDKManager } from './analytics-sdk-manager';
import { AnalyticsSpot } from './analytics-spot';
import { androidAnalyticsFeature } from './android';
import { iosAnalyticsFeature } from './ios';
import { miniGameAnalyticsFeature } from './mini-game';
import { miniGameGravityFeature } from './mini-game-gravity';

const { QH, WZ, Gravity, TA } = AnalyticsChannel;
const analytics = AnalyticsSDKManager.instance;
const scope = new Scope();
const nativeListeners = new Map<string, (text: string) => void>();
let calls: unknown[][];

const callsOf = (name: string) =>
  calls.filter(([one]) => one === name).map((call) => call.slice(1));

function start(features: Feature[], channels: AnalyticsChannel[], hasConsent?: () => boolean) {
  for (const feature of features) feature.install?.(scope);
  const infos = channels.map((channel) => ({ channel, appKey: 'key', gameChannel: 'build' }));
  analytics.setup(infos, hasConsent);
  analytics.setUserId('7', { unionId: 'union' });
  analytics.setCommonParameterGetter('level', () => 5);
  analytics.setCommonParameterGetter('star', () => undefined);
}

beforeEach(() => {
  calls = [];
  installAnalytics((...call) => calls.push(call));
  vi.stubGlobal('nativeShell', {
    callStatic: (type: string, method: string, ...args: unknown[]) =>
      void calls.push([`${type}.${method}`, ...args]),
    addListener: nativeListeners.set.bind(nativeListeners),
    removeListener: (event: string) => nativeListeners.delete(event),
  });
  vi.spyOn(PlatformManager.instance, 'version').mockReturnValue('2.1.7');
});

afterEach(() => {
  analytics.shutDown();
  scope.dispose();
  vi.restoreAllMocks();
});

it('reports an event only to the channels for which it is meant, with the parameters that all events have', () => {
  start([androidAnalyticsFeature], [TA, QH]);
  analytics.needTrackCheckers.push((name) => name !== 'ad_start');
  calls = [];
  analytics.trackEvent(AnalyticsSpot.FinishLevel).parameter('level', 1).flush();
  analytics.trackEvent(AnalyticsSpot.PayStart).parameter('gift_id', 3).flush(QH);
  analytics.trackEvent('ranklist_allStars').flush(QH);
  for (const unsent of ['adStart', AnalyticsSpot.None]) analytics.trackEvent(unsent).flush();
  expect(calls).toEqual([
    ['TAAnalytics.trackEvent', 'finish_level', '{"level":5,"userId":"7"}'],
    ['QhSDK.finishLevel', '5'],
    ['QhSDK.payPurchase', '{"gift_id":3,"userId":"7","level":5}'],
    ['QhSDK.tJCustomEventLabel', 'ranklist_all_stars', '{"userId":"7","level":5}'],
  ]);
});

it('starts no service before the player has agreed to the terms, and then reports everything from before', () => {
  let hasAgreed = false;
  start([miniGameAnalyticsFeature, miniGameGravityFeature], [TA, Gravity], () => hasAgreed);
  analytics.trackEvent('before').flush();
  expect(calls).toEqual([]);
  hasAgreed = true;
  analytics.setup([{ channel: TA }]);
  analytics.trackEvent('after').flush();
  expect(callsOf('ThinkingData.init')).toHaveLength(1);
  expect(callsOf('ThinkingData.track').map(([name]) => name)).toEqual(['before', 'after']);
});

it('tells WZ who is playing at each new level, and continues if an agent fails', () => {
  const report = vi.spyOn(faults, 'report').mockImplementation(() => {});
  const player = vi.spyOn(PlayerManager, 'instance', 'get');
  player.mockReturnValue({ userData: { playerData: { nickName: 'Ann', level: 2 } } } as never);
  start([androidAnalyticsFeature], [WZ, TA]);
  for (const event of ['level_up', 'twice']) analytics.trackEvent(event).flush();
  player.mockReturnValue(null as never);
  analytics.trackEvent(AnalyticsSpot.Activate).flush();
  expect(callsOf('WZActivity.submit')).toEqual([['{"uid":"7","name":"Ann","level":2}']]);
  expect([report.mock.calls.length, callsOf('TAAnalytics.trackEvent').length]).toEqual([1, 3]);
});

it.each([
  [[miniGameGravityFeature], 'GravityEngine.payEvent', [1990, 'CNY', '7-1', '', '']],
  [[iosAnalyticsFeature], 'GravityAnalytics.payWithPrice:unit:orderId:', ['1990', 'CNY', '7-1']],
])('reports a purchase to Gravity in whole fen (%#)', (features, call, payment) => {
  start(features, [Gravity]);
  calls = [];
  const purchase = analytics.trackEvent(AnalyticsSpot.MoneyBuy);
  purchase.parameter('price', 19.9).parameter('order_id', '7-1').flush();
  analytics.trackEvent('open_chest').flush();
  expect(calls).toEqual([[call, ...payment]]);
});

it('adds the advertisement that has brought the player, as Gravity reports it, to all events', async () => {
  start([miniGameAnalyticsFeature, miniGameGravityFeature], [TA, Gravity]);
  await new Promise(setImmediate);
  expect(callsOf('GravityEngine.register')).toMatchObject([[{ name: '7', version: 217 }]]);
  expect(Object.assign({}, ...callsOf('ThinkingData.setSuperProperties').flat())).toMatchObject({
    channel: 'build',
    click_company: 'nature',
    user_channel: 'stand-in',
  });
});

it('logs in to Gravity on iOS only after the registration has succeeded', () => {
  start([iosAnalyticsFeature], [Gravity]);
  for (const result of ['0', '1']) nativeListeners.get('GRAVITY_REGISTER_RESULT')?.(result);
  expect(callsOf('GravityAnalytics.login')).toHaveLength(1);
});

it('gives two different versions different numbers', () => {
  expect(toVersionNumber('2.1.10')).not.toBe(toVersionNumber('2.2.0'));
});
