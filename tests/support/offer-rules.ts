/*
 * Runs the rules of an offer on a Node host with the game's tables, and lets a test move the
 * game's time. A test first starts the rules, then either lets hours pass within the same run or
 * sets the rules up afresh at a later time. The start has to come first, since it fills the
 * feature list that reopening uses again.
 */
import { gameConfig } from '../../content/tables/game-config';
import { activitiesFeature } from '../../src/activities/feature';
import { ClientConfigManager } from '../../src/config/client-config-manager';
import type { Feature } from '../../src/core/define-feature';
import { setupFreshRules } from '../../src/core/setup-rules';
import { stubSlot } from '../../src/core/stub-port';
import { TickManager } from '../../src/core/tick-manager';
import { clock, setHost } from '../../src/engine';
import { NodeHost } from '../../src/engine/host/node/node-host';
import { AdSDKManager } from '../../src/platform/ads/ad-sdk-manager';
import { adsFeature } from '../../src/platform/ads/feature';
import { adWindows } from '../../src/platform/ads/ports';
import '../../src/platform/hosts/web/ad-default-sdk-agent';
import { AdChannel } from '../../src/platform/sdk-info';
import { dailyResetFeature, playerFeature } from '../../src/player/feature';
import { PlayerManager } from '../../src/player/player-manager';
import { pbMsg } from '../../src/protocol/messages';

/**
 * Kept from the start, so that a reopened game gets the same features in the same order.
 */
let features: readonly Feature[] = [];

/**
 * Starts the rules of one offer with the game's tables, at 10:00 in UTC+8. Videos count as watched
 * at once.
 */
export function startOfferRules(offer: Feature | Feature[], level = 12): void {
  setHost(new NodeHost());
  ClientConfigManager.loadBytes(pbMsg.ClientConfig.encode(gameConfig));
  features = [playerFeature, activitiesFeature, adsFeature, offer, dailyResetFeature].flat();
  // `Date.parse` gives milliseconds, but the rules count in seconds.
  setupFreshRules(features, Date.parse('2025-03-05T10:00:00+08:00') / 1000).startServices();
  PlayerManager.instance.userData.playerData.level = level;
  AdSDKManager.instance.setup([{ channel: AdChannel.Default }]);
  stubSlot(adWindows, { playStandInVideo: async () => 'watched' });
}

export function passHours(hours: number): void {
  // Two hours, for example, add 7200 seconds.
  TickManager.syncTimestamp(TickManager.timestamp + hours * 3600);
  clock.runFrame(1.1);
}

/** Starts the game again after the app was closed for this many hours. */
export function reopenGameAfter(hours: number): void {
  PlayerManager.forceSync();
  // The time is read before the setup runs, so the hours count from where the old run stood.
  setupFreshRules(features, TickManager.timestamp + hours * 3600).startServices();
}
