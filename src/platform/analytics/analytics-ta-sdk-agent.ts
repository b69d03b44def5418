import { Logger } from '../../core/logger';
import { slot } from '../../core/port';
import { registered } from '../../engine';
import { PlatformManager } from '../platform-manager';
import type { AnalyticsChannel, SDKParameter } from '../sdk-info';
import {
  type AnalyticsReport,
  AnalyticsSDKAgent,
  type AnalyticsValue,
} from './analytics-sdk-agent';

/** ThinkingData, as one kind of host reaches it. */
export interface TAService {
  track(report: AnalyticsReport): void;
  login?(uid: string): void;
  setSuperProperty?(key: string, value: AnalyticsValue): void;
  userSetOnce?(key: string, value: AnalyticsValue): void;
  /** Once the first properties are set: it reports the launch with them. */
  start?(): void;
}

export const taPort = slot('taPort', {
  /** Browser builds report to nobody. The log of test builds shows what others would send. */
  connect: (_info: SDKParameter<AnalyticsChannel>): TAService | null => ({
    track: ({ name, parameters }) => Logger.debug(`[Event ${name}]`, parameters),
  }),
});

@registered('AnalyticsTASDKAgent')
export class AnalyticsTASDKAgent extends AnalyticsSDKAgent {
  private service: TAService | null = null;

  protected override onInit(info: SDKParameter<AnalyticsChannel>): void {
    this.service = taPort.connect(info);
    this.setCommonParameters('version', PlatformManager.instance.version());
    this.service?.start?.();
  }

  override setUserId(uid: string): void {
    this.service?.login?.(uid);
  }

  override setCommonParameters(key: string, value: AnalyticsValue): void {
    this.service?.setSuperProperty?.(key, value);
  }

  override userSetOnce(key: string, value: AnalyticsValue): void {
    this.service?.userSetOnce?.(key, value);
  }

  override track(report: AnalyticsReport): void {
    this.service?.track(report);
  }
}
