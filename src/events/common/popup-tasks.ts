import { ShowViewTask } from '../../activities/popups/show-view-task';
import type { LiveEvent } from './event-controller';
import type { EventViewController } from './event-view-controller';

/** Seconds before its close in which nobody is invited any more. */
const LAST_CALL = 600;

/** The player can play it, and has time for more than a look. */
export const isWorthAnnouncing = ({ isActivityOpen, activity }: LiveEvent): boolean =>
  isActivityOpen && (activity?.intervalToClose() ?? 0) >= LAST_CALL;

/** Opens a rule or start window once in each run, if also `mayCome` says so. */
export const firstShowTask = <C extends EventViewController>(
  type: new () => C,
  mayCome = (): boolean => true,
): ShowViewTask<C> =>
  new ShowViewTask(type, {
    urgency: 'news',
    isDue: ({ event, isFirstShow }) => isWorthAnnouncing(event) && isFirstShow && mayCome(),
  });
