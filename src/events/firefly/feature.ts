/*
 * Connects the firefly event to the rest of the game: its controllers, windows, entrances, popups,
 * guides and the two views that live on the board while the event is open. The entrances ask the
 * controller for its state whenever they are checked or tapped, so they keep no state of their
 * own. View code is imported dynamically, and loads only when a view is first needed.
 */
import { canShowEventButtons } from '../../activities/entrances/enter-activity';
import { activityButtons } from '../../activities/entrances/ports';
import { BoardType } from '../../board/model/game-board-define';
import { ClientActivityType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { tip } from '../../core/tips-manager';
import { strip } from '../../tasks/ports';
import { packButton } from '../common/event-pack-view-controller';
import { showOnBoardWhileOpen } from '../common/show-while-open';
import { FireflyController } from './firefly-controller';
import { FIREFLY_ASSETS } from './firefly-define';
import { installGuides } from './firefly-guides';
import { FireflyMatchController } from './firefly-match-controller';
import { installPopups } from './firefly-popups';
import {
  FireflyCloseViewController,
  FireflyEndViewController,
  FireflyEventAnimViewController,
  FireflyGiftPackViewController,
  FireflyMatchViewController,
  FireflyReceiveViewController,
  FireflyRuleViewController,
} from './firefly-windows';

/**
 * Looks the controller up at each call, so the callbacks below don't hold on to an instance from
 * the time this module was loaded.
 */
const forest = () => FireflyController.instance;

/**
 * The firefly event: producers release fireflies, which fill a bottle and score in a race of two
 * teams.
 */
export const fireflyFeature = defineFeature({
  controllers: [FireflyMatchController, FireflyController],
  screens: {
    controllers: [
      FireflyMatchViewController,
      FireflyRuleViewController,
      FireflyReceiveViewController,
      FireflyEndViewController,
      FireflyCloseViewController,
      FireflyGiftPackViewController,
      FireflyEventAnimViewController,
    ],
    views: { FireflyMatchView: () => import('./views/firefly-match-view') },
    // Everything is registered through the one `scope`, which is also handed to the helpers, so
    // that the registrations belong together.
    install(scope) {
      installEntrances(scope);
      installPopups(scope);
      installGuides(scope);
      showOnBoardWhileOpen(scope, FireflyController, {
        prefab: `${FIREFLY_ASSETS}/board/firefly_icon`,
        load: async () => (await import('./views/firefly-cell-icon')).FireflyCellIcon,
      });
      // A separate registration from the icon above, because the flights have a prefab and a view
      // class of their own.
      showOnBoardWhileOpen(scope, FireflyController, {
        prefab: `${FIREFLY_ASSETS}/board/firefly_animation`,
        load: async () => (await import('./views/firefly-flights')).FireflyFlights,
      });
    },
  },
});

/**
 * Registers two buttons, for the gift pack and the race, and the card in the row of order cards.
 * The button and the card follow different rules, so one can be visible without the other.
 */
function installEntrances(scope: Scope): void {
  scope.provide(activityButtons, {
    [ClientActivityType.FIREFLY_GIFT]: packButton(FireflyGiftPackViewController),
    [ClientActivityType.FIREFLY_MATCH]: {
      // The button also shows before the event opens and to players below the required level. The
      // tap then explains what is missing.
      canShow: (activity) => canShowEventButtons() && !activity.isOnlineButClose(),
      playLevel: () => forest().playLevel,
      onClickHandle() {
        const { levelCanPlay, playLevel, activity } = forest();
        // The level comes first: a player below it is told the level needed, even if the event
        // hasn't opened yet. Only a player with the level hears that it is coming soon, and
        // otherwise the window is tried.
        if (!levelCanPlay) tip('UI_tishi_lowlevel', [playLevel]);
        else if (activity?.isOnlineButNotOpen()) tip('UI_national_comingsoon');
        else Entry.require(FireflyMatchViewController).tryEnterView();
      },
    },
  });
  scope.add(strip.entrances, {
    name: 'firefly',
    prefab: `${FIREFLY_ASSETS}/entrance/firefly_entrance`,
    // Stricter than the button: the card needs the main board, a valid event and a match that the
    // player can join.
    isValid: (board) =>
      board === BoardType.MAIN && forest().isActivityValid() && forest().canJoinMatch,
    load: async () => (await import('./views/firefly-strip-card')).FireflyEntrance,
  });
}
