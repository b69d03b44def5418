/*
 * Reports a delivered order to analytics as one event that carries the order's id and the device's
 * local time.
 */
import { TickManager } from '../core/tick-manager';
import { AnalyticsSpot } from '../platform/analytics/analytics-spot';
import { SDKManager } from '../platform/sdk-manager';
import type { BaseTask } from './base-task';

export function trackDeliveredTask({ taskId }: BaseTask): void {
  const time = new Date(TickManager.timeMS);
  // In these reports, months are counted from 0.
  const day = [time.getFullYear(), time.getMonth(), time.getDate()].join('.');
  // Nothing is padded with zeros: five past nine in the morning becomes `9:5:0`.
  const hour = [time.getHours(), time.getMinutes(), time.getSeconds()].join(':');
  SDKManager.Analytics.trackEvent(AnalyticsSpot.TaskLevel)
    .parameter('task_id', taskId)
    .parameter('task_time', `${day} ${hour}`)
    .flush();
}
