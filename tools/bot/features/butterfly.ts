import { ClientActivityType } from '../../../src/core/button-types';
import { ButterFlyController } from '../../../src/events/butterfly/butter-fly-controller';
import { defineBotFeature } from '../feature';
import { passTactics } from '../passes';
import { payloadBooks } from '../payload-events';

/**
 * The butterfly event. Butterflies appear and are collected while the bot plays on the board, so
 * only the event's pass is left to do here.
 */
export const feature = defineBotFeature((bot) => {
  const { BUTTERFLY_PASS } = ClientActivityType;
  const pass = passTactics(bot, 'butterfly', (touch) => touch.tapEntrance(BUTTERFLY_PASS));
  return {
    ...payloadBooks('butterflies', () => ButterFlyController.instance),
    tactics: { collect: pass.whileBuying, leisure: pass.atLeisure },
  };
});
