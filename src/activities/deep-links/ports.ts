import { hook } from '../../core/port';
import type { LaunchOptions } from '../../platform/launch-options';

export type LinkSource = 'Launch' | 'Show' | 'WarmUp';

/**
 * Called when the player has opened the game or returned to it, once its main screen is shown.
 * Features handle the links of their platform here.
 */
export const linkOpened =
  hook<(options: LaunchOptions, source: LinkSource) => void>('links.opened');

declare module '../../core/event-name' {
  interface EventPayloads {
    [EventName.ON_SHOW_CALL]: [options: LaunchOptions];
  }
}
