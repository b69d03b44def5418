/*
 * Follows links from the page's address into the game. The first two tests read and share links
 * through a `WebPlatform` whose `NodeHost` device has a made-up `pageUrl`. The last one replaces
 * the platform's launch options and drives `AppRouter` through the listener that it registers.
 * Changes to the device and to `sdkInfo` are undone when each test finishes.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { setupFreshRules } from '../../core/setup-rules';
import { host, setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { WebPlatform } from '../../platform/hosts/web/web-platform';
import type { LaunchOptions } from '../../platform/launch-options';
import { PlatformManager } from '../../platform/platform-manager';
import { SDKManager } from '../../platform/sdk-manager';
import { askServer } from '../../protocol/ask';
import { activitiesFeature } from '../feature';
import { AppRouter } from './app-router';
import { deepLinksFeature } from './feature';

// Vitest hoists this above the imports, so `AppRouter` gets the mocked `askServer` too, and the
// last test can read its calls.
vi.mock('../../protocol/ask');
afterEach(() => void vi.restoreAllMocks());

// In the second row, `%21` unescapes to `!`, and the whole value is dropped, not just shortened.
// In the third, the first `cardId` wins and the empty `point` is left out.
test.each([
  ['?inviteUid=123456789&act=coupons', { inviteUid: '123456789', act: 'coupons' }],
  ['?inviteUid=1%21area&recordId=<b>&debug=1&__proto__=x', {}],
  ['?cardId=7&cardId=8&point=', { cardId: '7' }],
  // The value is escaped twice, because some hosts pass values on without unescaping them.
  ['?recordId=0123abcd%257C42&act=%25', { recordId: '0123abcd|42' }],
])('the game reads only what it expects from the link %s: %o', (query, taken) => {
  setHost(new NodeHost());
  Object.assign(host().device, { pageUrl: `https://lane.example/${query}` });
  onTestFinished(() => void Object.assign(host().device, { pageUrl: undefined }));
  expect(new WebPlatform().getLaunchQuery()).toEqual(taken);
});

test('a gift card is sent as a single link, and the page forgets the gift only when it is settled', async () => {
  setHost(new NodeHost());
  const { device } = host();
  Object.assign(device, { pageUrl: 'https://lane.example/?inviteUid=5', share: vi.fn() });
  onTestFinished(() => void Object.assign(device, { pageUrl: undefined, share: undefined }));
  const share = vi.mocked(device.share!).mockResolvedValue(true);
  const recordId = '0123456789abcdef|42';
  const platform = new WebPlatform();
  await platform.share({
    title: '',
    imageUrl: '',
    query: `recordId=${recordId}&activity=card&cardId=7`,
  });
  const { url } = share.mock.calls[0]![0];
  expect(url).not.toContain('|');

  // Opens the sent link as its receiver would.
  device.pageUrl = url;
  const { inviteUid, ...gift } = platform.getLaunchQuery();
  expect(gift).toEqual({ recordId, activity: 'card', cardId: '7' });
  platform.removeGiftFromLink('another');
  expect(platform.getLaunchQuery()).toMatchObject(gift);
  platform.removeGiftFromLink(recordId);
  // `activity` and `cardId` must go along with `recordId`, while the invitation stays.
  expect(platform.getLaunchQuery()).toEqual({ inviteUid });
});

test('only the partner game can report a player, and an event is sent each time the game returns to the foreground', async () => {
  setHost(new NodeHost());
  SDKManager.setup();
  const { sdkInfo } = SDKManager;
  Object.assign(sdkInfo ?? {}, { partnerAppId: 'partner' });
  onTestFinished(() => void Object.assign(sdkInfo ?? {}, { partnerAppId: undefined }));
  const from = (appId: string, action: string): LaunchOptions => ({
    query: { action },
    referrerInfo: { appId, extraData: { uid: 'u1' } },
  });
  const platform = PlatformManager.instance.platform as WebPlatform;
  vi.spyOn(platform, 'getLaunchOptions').mockReturnValue(from('partner', 'fennowickbind'));
  const onShow = vi.spyOn(platform, 'onShow');
  const entry = setupFreshRules([activitiesFeature, deepLinksFeature]);
  onTestFinished(() => entry.destroy());
  const announced = vi.fn();
  EventManager.instance.addListener(EventName.ON_SHOW_CALL, announced);

  AppRouter.instance.warmUp();
  const shown = [from('stranger', 'fennowickbind'), from('partner', 'unknown')];
  // The feature listens first, for early links, and `warmUp` adds its own listener later, so the
  // last call holds the router's handler.
  for (const options of shown) onShow.mock.lastCall?.[0](options);
  // The handler first waits for fresh server data or its timeout, so the events come later than
  // the calls.
  await vi.waitFor(() => expect(announced).toHaveBeenCalledTimes(2));

  const reports = vi.mocked(askServer).mock.calls.map(([message]) => message);
  // The launch causes the single report. The stranger fails the comparison of app ids, and the
  // unknown action has no handler.
  expect(reports).toMatchObject([{ diversionAppId: 'partner', diversionUid: 'u1' }]);
  // The launch options are absent, because only a return to the game sends this event.
  expect(announced.mock.calls.flat()).toEqual(shown);
});
