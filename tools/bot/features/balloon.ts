import { ClientActivityType } from '../../../src/core/button-types';
import { Entry } from '../../../src/core/entry';
import { BalloonController } from '../../../src/events/balloon/balloon-controller';
import { BalloonLimitViewController } from '../../../src/events/balloon/balloon-windows';
import { packTactic } from '../event-packs';
import { defineBotFeature } from '../feature';
import { passTactics } from '../passes';
import { payloadBooks } from '../payload-events';

const { BALLOON_PASS, BALLOON_GIFT } = ClientActivityType;
const event = () => BalloonController.instance;

/**
 * The balloon event. Balloons appear and are collected while the bot plays on the board, so only
 * the event's pass and packs are left to do here.
 */
export const feature = defineBotFeature((bot) => {
  const pass = passTactics(bot, 'balloon', (touch) => touch.tapEntrance(BALLOON_PASS));
  const pack = packTactic(bot, 'balloon', BALLOON_GIFT, () => event().isActivityOpen);
  return {
    ...payloadBooks('balloons', event),
    tactics: { collect: () => pass.whileBuying() ?? pack(), leisure: pass.atLeisure },
    hasPopup: () => Entry.getController(BalloonLimitViewController)?.isViewVisible ?? false,
    windows: { balloon_limit_view: (touch) => touch.tap('balloon_limit_view/close_btn') },
  };
});
