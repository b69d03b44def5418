/*
 * Defines the pictures of the balloon event. The states for payloads on the board come from
 * `payloadStates`, and the ones here add the event's own windows, a lost balloon and the pass.
 * `eventScene` combines them into the scene.
 */
import { announceChangeAndDiscoveries } from '../../../src/board/model/board-change';
import { GridChangeSource } from '../../../src/board/model/item-define';
import { removeItemAndNotify } from '../../../src/board/model/move-items';
import { Entry } from '../../../src/core/entry';
import { BalloonController } from '../../../src/events/balloon/balloon-controller';
import {
  BalloonGiftPackViewController,
  BalloonRuleViewController,
} from '../../../src/events/balloon/balloon-windows';
import { PackTrigger } from '../../../src/events/common/event-pack-view-controller';
import { PayloadForm } from '../../../src/events/common/payload/carriers';
import { passOf } from '../../../src/passcard/model/pass-card-controller';
import { passWindowOf } from '../../../src/passcard/window/pass-card-view-controller';
import { pbMsg } from '../../../src/protocol/messages';
import { eventScene } from '../event-pictures';
import { playSeconds, waitForWindow } from '../open-game';
import { fillBoardWithPayloads, payloadStates } from '../payload-states';

const event = () => BalloonController.instance;

/**
 * The balloon event. `--state`: board, bingeStart, bingeEnd, rareArrival, caught, runaway, rule,
 * pack, or pass-SECONDS.
 */
export const scene = eventScene(pbMsg.EnActivityType.ACTIVITY_TYPE_BALLOON, {
  ...payloadStates(event),
  runaway() {
    const board = fillBoardWithPayloads(event());
    // Takes the first rare carrier off the board through the usual removal, so that its listeners
    // hear of it. If there is none, only the announcement below runs.
    const [cell] = event().carriers.carriersOn(board, PayloadForm.Rare);
    if (cell) removeItemAndNotify(cell.grid, GridChangeSource.TAKE);
    announceChangeAndDiscoveries(board);
  },
  rule: () => Entry.require(BalloonRuleViewController).showView(undefined),
  pack: () =>
    Entry.require(BalloonGiftPackViewController).showView({ triggerType: PackTrigger.Button }),
  async pass(context, seconds) {
    const pass = passOf('balloon');
    // Earns 12 points more than the total for level 4, without the level animation, before the
    // window opens.
    pass.addExpAndUplevel(pass.levels.totalPointsToReach(4) + 12, { isNotShowAnimation: true });
    passWindowOf('balloon').showView();
    await waitForWindow(context);
    // The part after `pass-` is how long to play: `pass` alone plays 2 seconds, and `pass-0` plays
    // none.
    await playSeconds(context, Number(seconds || 2));
  },
});
