import { Logger } from '../../core/logger';
import { slot } from '../../core/port';
import { registered } from '../../engine';
import { PlatformManager } from '../platform-manager';
import type { AccountInfo } from '../sdk-agent';
import type { AnalyticsChannel, SDKParameter } from '../sdk-info';
import {
  type AnalyticsReport,
  AnalyticsSDKAgent,
  type AnalyticsValue,
} from './analytics-sdk-agent';

/** The GravityEngine service. Each kind of host connects to it in its own way. */
export interface GravityService {
  register(uid: string, account: AccountInfo, version: number): void;
  track(report: AnalyticsReport): void;
  pay(fen: number, currency: string, orderId: string): void;
  setSuperProperty(key: string, value: AnalyticsValue): void;
  close?(): void;
}

export const gravityPort = slot('gravityPort', {
  connect: (_info: SDKParameter<AnalyticsChannel>): GravityService | null => null,
});

const trackedEvents = new Set(['twice', 'activate', 'register']);

/**
 * Reports to a service that finds out which advertisement brought a player, and what they did in
 * the game.
 */
@registered('AnalyticsGravitySDKAgent')
export class AnalyticsGravitySDKAgent extends AnalyticsSDKAgent {
  private service: GravityService | null = null;

  protected override onInit(info: SDKParameter<AnalyticsChannel>): void {
    this.service = gravityPort.connect(info);
  }

  override setUserId(uid: string, account: AccountInfo): void {
    this.service?.register(uid, account, toVersionNumber(PlatformManager.instance.version()));
  }

  override setCommonParameters(key: string, value: AnalyticsValue): void {
    this.service?.setSuperProperty(key, value);
  }

  override track(report: AnalyticsReport): void {
    const { price = 0, order_id = '' } = report.parameters;
    try {
      if (trackedEvents.has(report.name)) this.service?.track(report);
      if (report.name === 'money_buy') {
        this.service?.pay(Math.round(Number(price) * 100), 'CNY', String(order_id));
      }
    } catch (error) {
      Logger.error('引力统计上报异常', error);
    }
  }

  override onDestroy(): void {
    this.service?.close?.();
  }
}

/**
 * Turns "2.1.7" into 217. If a part is above 9, each part gets two digits. Otherwise "2.1.10" and
 * "2.2.0" would be the same number.
 */
export function toVersionNumber(version: string): number {
  const parts = version.split('.').map(Number);
  const base = parts.some((part) => part > 9) ? 100 : 10;
  return parts.reduce((number, part) => number * base + part, 0);
}
