/*
 * Claims the dream event's reached rewards when the bot has leisure, and explains in the books
 * those that arrive without that move, valuing both through the same conversion of targets into
 * amounts.
 */
import { ClientButtonType } from '../../../src/core/button-types';
import {
  DreamActivityController,
  rewardsOf,
  type Target,
} from '../../../src/events/dream/dream-activity-controller';
import { byTouchThroughEntrance, defineBotFeature } from '../feature';
import { declareMoves } from '../move-names';
import { amountsInBooks } from '../paying';

const named = declareMoves('dream', { all: ['take the rewards of the dream'] });

const dream = () => DreamActivityController.instance;
const worthOf = (targets: readonly Target[]) => amountsInBooks(targets.flatMap(rewardsOf));

const CLAIM = named('take the rewards of the dream');

export const feature = defineBotFeature(() => ({
  tactics: {
    leisure: () =>
      dream().canShowRedDot() &&
      // The event must last until the finger has reached the button.
      dream().dreamData.intervalToActivityEnd > 30 && {
        name: CLAIM,
        change: worthOf(dream().claimableTargets()),
        byRules: () => dream().claimReachedTargets(),
        ...byTouchThroughEntrance(ClientButtonType.DREAM, 'claim_btn'),
      },
  },
  // Explains the rewards that the event pays by itself at its end, because the player hasn't
  // claimed them.
  explainsFirst: true,
  explainChangesFromNow() {
    // Read before anything changes, because afterwards the controller may describe another run
    // with other claimable targets.
    const { joinTimes } = dream().dreamData;
    const waiting = dream().claimableTargets();
    return (open, move) => {
      const isSameRun = dream().dreamData.joinTimes === joinTimes;
      // The claim's own `change` already lists these rewards, so explaining them here too would
      // count them twice. A changed `joinTimes` marks another run, so the old run's rewards are
      // explained even if the event is open again.
      if (move?.name === CLAIM || (isSameRun && dream().isActivityOpen)) return;
      open.explain(worthOf(waiting.filter((target) => dream().targetState(target) !== 'waiting')));
    };
  },
  windows: { dream_activity_view: (touch) => touch.tap('close_btn') },
}));
