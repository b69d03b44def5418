import { ViewAutoPopupFlow } from '../../../src/activities/popups/view-auto-popup-flow';
import { setTestActivities } from '../../../src/activities/set-test-activities';
import { testActions as activityActions } from '../../../src/activities/test-actions';
import { Finger } from '../../../src/engine/host/node/finger';
import { pbMsg } from '../../../src/protocol/messages';
import { testActions } from '../../../src/ui/developer/test-actions';
import { TestBox } from '../../../src/ui/developer/test-box';
import { TestFun } from '../../../src/ui/developer/test-fun';
import {
  allowPurchases,
  openGameWithStatusBar,
  openMainScreenWithRoom,
  playSeconds,
} from '../open-game';
import type { Scene } from '../scene';

const { ACTIVITY_TYPE_PET, ACTIVITY_TYPE_HALLOWEEN } = pbMsg.EnActivityType;

/** The testers' panel. `--state`: list (all actions), popups (the reasons why no pop-up opens). */
export const scene: Scene = async (context) => {
  await openGameWithStatusBar(context);
  allowPurchases();
  setTestActivities(ACTIVITY_TYPE_PET, ACTIVITY_TYPE_HALLOWEEN);
  await openMainScreenWithRoom(context);
  const actions = { ...testActions, ...activityActions };
  await context.screen.runUntilSettled(TestBox.open(actions));
  const finger = new Finger(context.screen);
  if (context.state === 'popups') {
    // Opens and closes the list. Right after a touch, no pop-up opens, and the panel can show this
    // as a reason.
    finger.tap('showBtn').tap('showBtn');
    ViewAutoPopupFlow.runOnlineIntervalProcess();
    actions[TestFun.WhyNoPopup]?.run({ x: 0, y: 0 }, 'rule');
  } else finger.tap('showBtn');
  await playSeconds(context, 0.7);
};
scene.shots = ['list', 'popups'];
