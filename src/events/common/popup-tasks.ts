import { isWorthBeginning } from '../../activities/activity';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { passOf } from '../../passcard/model/pass-card-controller';
import type { PassName } from '../../passcard/model/pass-settings';
import type { LiveEvent } from './event-controller';
import type { EventViewController } from './event-view-controller';

export const isOpenAndWorthBeginning = ({ isActivityOpen, activity }: LiveEvent): boolean =>
  isActivityOpen && isWorthBeginning(activity);

/**
 * Creates the pop-up that opens an event's rules or start window once in each run of the event.
 * `mayCome` can add a condition.
 */
export const firstShowTask = <C extends EventViewController>(
  type: new () => C,
  mayCome = (): boolean => true,
): ShowViewTask<C> =>
  new ShowViewTask(type, {
    urgency: 'news',
    isDue: ({ event, isFirstShow }) => isOpenAndWorthBeginning(event) && isFirstShow && mayCome(),
  });

/**
 * Creates the pop-up with the rules of an event that consists only of its pass. A player who has
 * already opened the pass knows the event and doesn't need the rules.
 */
export const passRulesTask = <C extends EventViewController>(
  type: new () => C,
  pass: PassName,
): ShowViewTask<C> => firstShowTask(type, () => passOf(pass).firstOpen);
