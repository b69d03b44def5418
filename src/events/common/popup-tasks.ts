import { isWorthBeginning } from '../../activities/activity';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import type { LiveEvent } from './event-controller';
import type { EventViewController } from './event-view-controller';

export const isWorthAnnouncing = ({ isActivityOpen, activity }: LiveEvent): boolean =>
  isActivityOpen && isWorthBeginning(activity);

/** Opens a rule or start window once in each run, if also `mayCome` says so. */
export const firstShowTask = <C extends EventViewController>(
  type: new () => C,
  mayCome = (): boolean => true,
): ShowViewTask<C> =>
  new ShowViewTask(type, {
    urgency: 'news',
    isDue: ({ event, isFirstShow }) => isWorthAnnouncing(event) && isFirstShow && mayCome(),
  });
