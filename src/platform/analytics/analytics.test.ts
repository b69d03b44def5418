import { expect, it } from 'vitest';
import { faults, registered } from '../../engine';
import { AnalyticsChannel } from '../sdk-info';
import { type AnalyticsReport, AnalyticsSDKAgent } from './analytics-sdk-agent';
import { AnalyticsSDKManager } from './analytics-sdk-manager';
import { AnalyticsSpot } from './analytics-spot';

const told: string[] = [];

@registered('AnalyticsQHSDKAgent')
class StoreAgent extends AnalyticsSDKAgent {
  override track({ name, parameters }: AnalyticsReport): void {
    told.push(`${name} ${JSON.stringify(parameters)}`);
  }
}

@registered('AnalyticsWZSDKAgent')
class BrokenAgent extends StoreAgent {
  override track(): void {
    throw new Error('The service is down.');
  }
}

it('tells every agent that an event is meant for, with what all events carry', () => {
  faults.report = () => {};
  const analytics = new AnalyticsSDKManager();
  const { QH, WZ, Gravity, TA } = AnalyticsChannel;
  analytics.setup([WZ, Gravity, QH].map((channel) => ({ channel })));
  expect(analytics.agents.map((agent) => agent.constructor)).toEqual([BrokenAgent, StoreAgent]);
  analytics.setUserId('7', {});
  analytics.setCommonParameterGetter('level', () => 5);
  analytics.setCommonParameterGetter('star', () => undefined);
  analytics.needTrackCheckers.push((name) => name !== 'ad_start');

  analytics.trackEvent(AnalyticsSpot.StartLevel).parameter('level', 1).parameter('room', 2).flush();
  analytics.trackEvent('ranklist_allStars').flush(QH);
  analytics.trackEvent('elsewhere').flush(TA);
  analytics.trackEvent('adStart').flush();
  analytics.trackEvent(AnalyticsSpot.None).flush();
  expect(told).toEqual([
    'start_level {"level":5,"room":2,"userId":"7"}',
    'ranklist_all_stars {"userId":"7","level":5}',
  ]);
});
