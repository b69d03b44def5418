import { featureButtons } from '../../activities/entrances/ports';
import { isInBoard, isInRoom } from '../../activities/pages';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { BoardType } from '../../board/model/game-board-define';
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import type { Rect } from '../../engine';
import { onlyOnce } from '../../guide/conditions';
import { GuideTrigger } from '../../guide/guide-trigger';
import { revealAndMeasureNode } from '../../guide/locations/screen-locations';
import { guideCheckers, guideLocations, guideMoments } from '../../guide/ports';
import { playerHooks } from '../../player/ports';
import { areaModels } from '../../player/user-data-model';
import { isPageCovered } from '../../rooms/screen-obstacles';
import { strip } from '../../tasks/ports';
import { MainViewController } from '../../ui/main/main-view-controller';
import { RedDotType, redDots } from '../../ui/red-dot-manager';
import { DreamActivityController } from './dream-activity-controller';
import { UserDreamActivityDataModel } from './dream-data';
import {
  DreamActivityViewController,
  DreamEndViewController,
  DreamRuleViewController,
} from './dream-windows';

const dream = () => DreamActivityController.instance;

/**
 * The dream event: a week that begins for each player separately, in which earned stars light a
 * constellation of rewards.
 */
export const dreamFeature = defineFeature({
  controllers: [DreamActivityController],
  install(scope) {
    scope.provide(areaModels, { dreamData: UserDreamActivityDataModel });
    scope.add(playerHooks.dayBegan, () => dream().resetDayAndTryJoin());
  },
  screens: {
    controllers: [DreamActivityViewController, DreamRuleViewController, DreamEndViewController],
    views: { DreamActivityView: () => import('./dream-activity-view') },
    install(scope) {
      scope.add(strip.entrances, {
        name: 'dream',
        prefab: 'remote/-activity/-dream/entrance/dream_entrance',
        isValid: (board) => board === BoardType.MAIN && dream().isActivityOpen,
        load: async () => (await import('./dream-strip-card')).DreamEntrance,
      });
      scope.provide(featureButtons, {
        [ClientButtonType.DREAM]: {
          canShow: () => dream().isActivityOpen,
          onClickHandle: () =>
            Entry.require(DreamActivityViewController).showView({ showViewType: 'a' }),
          getCountDownInterval: () => dream().dreamData.intervalToActivityEnd,
          redDotType: RedDotType.DreamActivity,
        },
      });
      scope.provide(redDots, { [RedDotType.DreamActivity]: () => dream().canShowRedDot() });
      scope.provide(popups, {
        DreamStartViewTask: new ShowViewTask(DreamRuleViewController, {
          urgency: 'news',
          isDue: () => dream().canShowRuleView,
        }),
        DreamEndViewTask: new ShowViewTask(DreamEndViewController, {
          urgency: 'owed',
          isDue: () => dream().needSettle,
        }),
        DreamViewOnlinePopTask: new ShowViewTask(DreamActivityViewController, {
          urgency: 'news',
          secondsBetweenShowings: 3600,
          isDue: (window) => window.canOnlineShowView(),
          open: (window) => window.showView({ showViewType: 'p' }),
        }),
        // Opens the window when the player has reached a target, so that the reward can be claimed.
        DreamRewardTask: new ShowViewTask(DreamActivityViewController, {
          urgency: 'owed',
          opensForBeginners: true,
          isDue: () => dream().canShowRedDot() && isInBoard(),
          open: (window) => window.showView({ showViewType: 'p' }),
        }),
      });
      scope.provide(guideCheckers, {
        DreamActivityStartChecker: (guide) =>
          onlyOnce(guide) && !isPageCovered() && entranceRect() !== undefined,
        // This guide leads to the board, where a new player earns the stars for the first target.
        DreamToBoardChecker: (guide) =>
          onlyOnce(guide) &&
          dream().reachedCount === 0 &&
          Entry.require(DreamActivityViewController).isViewVisible,
      });
      scope.provide(guideLocations, { DreamMainEntranceLocation: entranceRect });
      // This guide normally follows the window with the rules. That window appears by itself only
      // once, so the guide can also start at the board.
      scope.add(
        guideMoments.boardFocused,
        () =>
          dream().isActivityOpen &&
          dream().dreamData.hadShowView &&
          GuideTrigger.run('DreamActivityStartChecker'),
      );
    },
  },
});

/**
 * Returns the position of the event's entrance on the screen: its button next to the room, or its
 * card in the row of order cards.
 */
function entranceRect(): Rect | undefined {
  if (isInRoom()) {
    return Entry.require(MainViewController).revealEntrance(ClientButtonType.DREAM)?.worldBounds;
  }
  return (isInBoard() && revealAndMeasureNode('BoardView', 'dream_entrance')) || undefined;
}
