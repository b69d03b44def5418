import { registered } from '../../engine';
import { QhNative } from '../hosts/android/qh-native';
import { type AnalyticsReport, AnalyticsSDKAgent } from './analytics-sdk-agent';

type Parameters = AnalyticsReport['parameters'];

/** Events for which the channel's SDK has a method of its own. */
const calls = new Map<string, (parameters: Parameters) => void>([
  ['start_level', ({ level = '' }) => QhNative.startLevel(String(level))],
  ['finish_level', ({ level = '' }) => QhNative.finishLevel(String(level))],
  ['pay_start', (parameters) => QhNative.payPurchase(JSON.stringify(parameters))],
  ['pemlor_pay_on_account', (parameters) => QhNative.payOnAccount(JSON.stringify(parameters))],
  ['qh_pay_charge', () => {}],
  ['app_loading_show', () => QhNative.trackAppLoadingShow()],
  ['activate', () => QhNative.trackHomeShow()],
]);

@registered('AnalyticsQHSDKAgent')
export class AnalyticsQHSDKAgent extends AnalyticsSDKAgent {
  override track({ name, parameters }: AnalyticsReport): void {
    const call = calls.get(name);
    if (call) call(parameters);
    else QhNative.tJCustomEventLabel(name, JSON.stringify(parameters));
  }
}
