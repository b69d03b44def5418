import { features } from '../../../src/app/features';
import { Entry } from '../../../src/core/entry';
import {
  EventPackViewController,
  PackTrigger,
} from '../../../src/events/common/event-pack-view-controller';
import { defineBotFeature } from '../feature';

const windows = features
  .flatMap(({ screens }) => screens?.controllers ?? [])
  .filter((type) => type.prototype instanceof EventPackViewController);

/**
 * Handles the pack windows of all live events: it closes those that open without a tap. To buy a
 * pack, the bot opens the window itself, as `packTactic` describes.
 */
export const feature = defineBotFeature(() => ({
  hasPopup: () =>
    windows.some((type) => {
      const { view } = (Entry.getController(type) as EventPackViewController | null) ?? {};
      return view?.isActive() === true && view.param.triggerType !== PackTrigger.Button;
    }),
  windows: { 'cards/pack_0': (touch) => touch.tap('close_btn') },
}));
