import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';

/**
 * Returns a duration in words, for use inside a sentence. The short form on the buttons would look
 * like a score there, because 分 means minutes as well as points.
 */
export function durationWords(seconds: number): string {
  const { day, hour, minute, second } = TickManager.formatTimeToComponents(seconds);
  const parts = [
    ['duration_hours', day * 24 + hour],
    ['duration_minutes', minute],
    ['duration_seconds', second],
  ] as const;
  return parts
    .filter(([, count]) => count > 0)
    .slice(0, 2)
    .map(([key, count]) => i18nManager.getLabel(key, [count]))
    .join('');
}
