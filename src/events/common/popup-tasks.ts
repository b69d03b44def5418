import { type PopupOptions, ShowViewTask } from '../../activities/popups/show-view-task';
import type { EventViewController } from './event-view-controller';

/** Opens a rule or start window once in each run. An end window brings its own `isDue`. */
export const firstShowTask = <C extends EventViewController>(
  type: new () => C,
  options: Partial<PopupOptions<C>> = {},
): ShowViewTask<C> =>
  new ShowViewTask(type, {
    isDue: (window) => window.event.isActivityOpen && window.isFirstShow,
    ...options,
  });
