import { ClientActivityType } from '../../../src/core/button-types';
import { ButterFlyController } from '../../../src/events/butterfly/butter-fly-controller';
import { defineBotFeature } from '../feature';
import { passTactics } from '../passes';
import { payloadBooks } from '../payload-events';

/** Butterflies come and go with the moves of the board; it looks after the pass. */
export const feature = defineBotFeature((bot) => {
  const { BUTTERFLY_PASS } = ClientActivityType;
  const pass = passTactics(bot, 'butterfly', (touch) => touch.tapEntrance(BUTTERFLY_PASS));
  return {
    ...payloadBooks('butterflies', () => ButterFlyController.instance),
    tactics: { collect: pass.whileBuying, leisure: pass.atLeisure },
  };
});
