import { featureButtons } from '../../activities/entrances/ports';
import { isInBoard, isInRoom } from '../../activities/pages';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { BoardType } from '../../board/model/game-board-define';
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import type { Rect } from '../../engine';
import { once } from '../../guide/conditions';
import { GuideTrigger } from '../../guide/guide-trigger';
import { nodeRect } from '../../guide/locations/screen-locations';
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

/** A week of the player's own, in which earned stars light a constellation of rewards. */
export const dreamFeature = defineFeature({
  controllers: [DreamActivityController],
  install(scope) {
    scope.provide(areaModels, { dreamData: UserDreamActivityDataModel });
    scope.add(playerHooks.dayBegan, () => dream().beginDay());
  },
  screens: {
    controllers: [DreamActivityViewController, DreamRuleViewController, DreamEndViewController],
    views: { DreamActivityView: () => import('./dream-activity-view') },
    install(scope) {
      scope.add(strip.entrances, {
        prefab: 'remote/-activity/-dream/entrance/dream_entrance',
        isValid: (board) => board === BoardType.MAIN && dream().inActivity,
        load: async () => (await import('./dream-strip-card')).DreamEntrance,
      });
      scope.provide(featureButtons, {
        [ClientButtonType.DREAM]: {
          canShow: () => dream().inActivity,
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
          distance: 3600,
          isDue: (window) => window.canOnlineShowView(),
          open: (window) => window.tryOnlineShowView(),
        }),
        // A star has been reached, and its reward can be taken.
        DreamRewardTask: new ShowViewTask(DreamActivityViewController, {
          urgency: 'owed',
          skipsGuideGates: true,
          isDue: () => dream().canShowRedDot() && isInBoard(),
          open: (window) => window.showView({ showViewType: 'p' }),
        }),
      });
      scope.provide(guideCheckers, {
        DreamActivityStartChecker: (guide) =>
          once(guide) && !isPageCovered() && entranceRect() !== undefined,
        // It leads to the first star.
        DreamToBoardChecker: (guide) =>
          once(guide) &&
          dream().reachedCount === 0 &&
          Entry.require(DreamActivityViewController).isViewVisible,
      });
      scope.provide(guideLocations, { DreamMainEntranceLocation: entranceRect });
      // The rules lead on to it, but come by themselves only once.
      scope.add(
        guideMoments.boardFocused,
        () =>
          dream().inActivity &&
          dream().dreamData.hadShowView &&
          GuideTrigger.run('DreamActivityStartChecker'),
      );
    },
  },
});

/** The card in the strip or the button beside the room, whichever the player has before them. */
function entranceRect(): Rect | undefined {
  if (isInRoom()) {
    return Entry.require(MainViewController).revealEntrance(ClientButtonType.DREAM)?.worldBounds;
  }
  return (isInBoard() && nodeRect('BoardView', 'dream_entrance')) || undefined;
}
