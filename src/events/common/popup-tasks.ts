import { isWorthBeginning } from '../../activities/activity';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { passOf } from '../../passcard/model/pass-card-controller';
import type { PassName } from '../../passcard/model/pass-settings';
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

/** For an event that is all in its pass: who has opened that alone has been playing since then. */
export const passRulesTask = <C extends EventViewController>(
  type: new () => C,
  pass: PassName,
): ShowViewTask<C> => firstShowTask(type, () => passOf(pass).firstOpen);
