import { isGuideDue } from '../../guide/guide-gates';
import { isScreenFree } from '../popups/screen-state';
import { until } from '../popups/show-view-task';

/**
 * Settles when what a link leads to may come up. The player has asked for it, so it waits only for the
 * first guide, and for what is on the screen.
 */
export const linkMoment = (): Promise<void> =>
  until(() => !isGuideDue('RookieGuideChecker') && isScreenFree());
