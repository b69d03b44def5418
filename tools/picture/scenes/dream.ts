import { Entry } from '../../../src/core/entry';
import { timers } from '../../../src/engine';
import { DreamActivityController } from '../../../src/events/dream/dream-activity-controller';
import {
  DreamActivityViewController,
  DreamEndViewController,
  DreamRuleViewController,
} from '../../../src/events/dream/dream-windows';
import { GuideManager } from '../../../src/guide/guide-manager';
import { pbMsg } from '../../../src/protocol/messages';
import { eventScene } from '../event-pictures';
import { openWindow, playSeconds, waitForWindow } from '../open-game';

/**
 * Reaches four targets of the dream. The rewards of two are already claimed, and those of the other
 * two can be claimed.
 */
function reachDreamTargets(): void {
  const dream = DreamActivityController.instance;
  dream.tryJoinActivity();
  dream.tryAddValue(300);
  dream.claimReachedTargets();
  dream.tryAddValue(900);
}

/**
 * Pictures of the dream, which is open without a live event. `--state`: constellation, lesson,
 * board, star, rule, end.
 */
export const scene = eventScene(pbMsg.EnActivityType.ACTIVITY_TYPE_SIGN_IN, {
  async constellation(context) {
    reachDreamTargets();
    Entry.require(DreamActivityViewController).showView({ showViewType: 'a' });
    await waitForWindow(context);
    await playSeconds(context, 1);
  },
  async lesson(context) {
    DreamActivityController.instance.tryJoinActivity();
    await openWindow(context, Entry.require(DreamActivityViewController), { showViewType: 'a' });
    GuideManager.instance.executeGuideById('220041');
    await playSeconds(context, 1);
  },
  board: reachDreamTargets,
  async star(context) {
    reachDreamTargets();
    await waitForWindow(context);
    await playSeconds(context, 2);
    // Delayed, so that the picture shows the star in flight.
    timers.delay(0.15, () => DreamActivityController.instance.tryAddValue(20, { x: 560, y: 420 }));
  },
  rule() {
    reachDreamTargets();
    Entry.require(DreamRuleViewController).showView(undefined);
  },
  end() {
    reachDreamTargets();
    DreamActivityController.instance.dreamData.joinTimes -= 7 * 86_400;
    Entry.require(DreamEndViewController).showView(undefined);
  },
});
