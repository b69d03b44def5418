/*
 * Defines the pictures of the butterfly event: `payloadStates` supplies those on the board, and
 * the one entry added here opens the rules. The controller is passed as a function, so it is
 * looked up only when a state runs.
 */
import { Entry } from '../../../src/core/entry';
import { ButterFlyController } from '../../../src/events/butterfly/butter-fly-controller';
import { ButterFlyRuleViewController } from '../../../src/events/butterfly/butter-fly-windows';
import { pbMsg } from '../../../src/protocol/messages';
import { eventScene } from '../event-pictures';
import { payloadStates } from '../payload-states';

/** The butterfly event. `--state`: board, bingeStart, bingeEnd, rareArrival, caught, rule. */
export const scene = eventScene(pbMsg.EnActivityType.ACTIVITY_TYPE_BUTTERFLY, {
  ...payloadStates(() => ButterFlyController.instance),
  rule: () => Entry.require(ButterFlyRuleViewController).showView(undefined),
});
