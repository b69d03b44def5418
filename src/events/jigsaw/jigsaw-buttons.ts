/*
 * Defines the two entrances of the jigsaw event: one to the picture, one to its pass. Both ask the
 * controller anew at each call and keep no state themselves. A tap on the first opens the event's
 * window or shows a tip, while the second opens the pass window without further checks.
 */
import type { Activity } from '../../activities/activity';
import { canShowEventButtons } from '../../activities/entrances/enter-activity';
import type { ButtonDefinition } from '../../activities/entrances/ports';
import { Entry } from '../../core/entry';
import { tip } from '../../core/tips-manager';
import { passWindowOf } from '../../passcard/window/pass-card-view-controller';
import { RedDotType } from '../../ui/red-dot-type';
import { JigsawController } from './jigsaw-controller';
import { ActivityTriggerType } from './jigsaw-define';
import { JigsawViewController } from './jigsaw-windows';

export const jigsawButton: ButtonDefinition<[Activity]> = {
  canShow: (activity) => canShowEventButtons() && !activity.isOnlineButClose(),
  playLevel: () => JigsawController.instance.playLevel,
  /** Returns whether the event has opened. If not, a tip says why. */
  onClickHandle(activity) {
    // Read once, so the returned value matches the branch taken.
    const { levelCanPlay, isActivityOpen, playLevel } = JigsawController.instance;
    if (isActivityOpen) Entry.require(JigsawViewController).showView(ActivityTriggerType.MainClick);
    else if (!levelCanPlay) tip('UI_tishi_lowlevel', [playLevel]);
    else tip(activity.isOnlineButNotOpen() ? 'UI_national_comingsoon' : 'activity_offline');
    return isActivityOpen;
  },
  redDotType: RedDotType.Jigsaw,
};

export const jigsawPassButton: ButtonDefinition<[Activity]> = {
  canShow: () => JigsawController.instance.isOpenOrStillShown,
  onClickHandle: () => passWindowOf('jigsaw').showView(),
  redDotType: RedDotType.JigsawPasscard,
};
