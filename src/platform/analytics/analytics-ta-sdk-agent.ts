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

/** The ThinkingData service. Each kind of host connects to it in its own way. */
export interface TAService {
  track(report: AnalyticsReport): void;
  login?(uid: string): void;
  setSuperProperty?(key: string, value: AnalyticsValue): void;
  userSetOnce?(key: string, value: AnalyticsValue): void;
  /**
   * Starts the service. It is called after the first properties are set, because the service
   * reports the launch with them.
   */
  start?(): void;
}

export const taPort = slot('taPort', {
  /**
   * Connects with the analytics service. This default is for builds that report to nobody, such as
   * the browser's. In test builds, it writes to the log what other builds would report.
   */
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
