/*
 * Connects the club's controller to the invitation window, the red dots and the pop-ups. When play
 * begins, the player gets a test group and the rhythm of the pop-up is decided; a new day resets
 * the tasks.
 */
import { InviteViewController } from '../../activities/invite/invite-view-controller';
import { gameClubPorts } from '../../activities/invite/ports';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { defineFeature } from '../../core/define-feature';
import { TickManager } from '../../core/tick-manager';
import { playerHooks } from '../../player/ports';
import { RedDotType, redDots } from '../../ui/red-dot-manager';
import { CircleTaskController } from './circle-task-controller';
import { ClubPanel } from './club-panel';

const club = () => CircleTaskController.instance;

export const clubFeature = defineFeature({
  controllers: [CircleTaskController],
  install(scope) {
    scope.add(playerHooks.playBegan, () => {
      club().assignTestGroupIfNone();
      // clearTasksOneDay removes the daily completions that this call looks for. In the reverse
      // order, a day with a completed task would count as idle.
      club().handleGameClubCache();
    });
    scope.add(playerHooks.dayBegan, () => club().clearTasksOneDay());
  },
  screens: {
    install(scope) {
      scope.provide(gameClubPorts, {
        hasClub: () => club().canShowView(),
        // Gives true if a reward can be claimed, 'news' if tasks are merely unfinished, and false
        // otherwise.
        clubTasks: () => club().canReward() || (club().getHasUnFinishTask() && 'news'),
        createClubPage: (tile) => new ClubPanel(tile),
      });
      scope.provide(redDots, { [RedDotType.GameClubTask]: () => club().getHasUnFinishTask() });
      scope.provide(popups, {
        ShowCircleTask: new ShowViewTask(InviteViewController, {
          urgency: 'news',
          isDue: (invite) =>
            invite.canShow() && club().getHasUnFinishTask() && club().shouldAutoPopup,
          open: (invite) => invite.showView('club'),
          onShown() {
            // From now on shouldAutoPopup is false until the next day, or until the next week if
            // weeklyShow is set.
            club().clubCache.lastAutoOpenTime = TickManager.timestamp;
            club().saveClubCache();
          },
        }),
      });
    },
  },
});
