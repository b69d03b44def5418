import { hook } from '../../core/port';
import type { LaunchOptions } from '../../platform/launch-options';

export type LinkSource = 'Launch' | 'Show' | 'WarmUp';

/**
 * The game was opened from outside, and its main screen is shown. Platforms handle their own links
 * here.
 */
export const linkOpened =
  hook<(options: LaunchOptions, source: LinkSource) => void>('links.opened');

declare module '../../core/event-name' {
  interface EventPayloads {
    [EventName.ON_SHOW_CALL]: [options: LaunchOptions];
  }
}
