import { Logger } from '../../core/logger';
import { registered } from '../../engine';
import { type AnalyticsReport, AnalyticsSDKAgent } from './analytics-sdk-agent';

/** Browser builds report to nobody. The log of test builds shows what others would send. */
@registered('AnalyticsTASDKAgent')
export class AnalyticsTASDKAgent extends AnalyticsSDKAgent {
  override track({ name, parameters }: AnalyticsReport): void {
    Logger.debug(`[Event ${name}]`, parameters);
  }
}
