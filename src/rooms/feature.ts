/*
 * Connects the rooms to the rest of the program. It registers the controllers, views and
 * components, and fills the ports through which the board, tasks, drawer, level, status and tabs
 * reach the rooms without importing them from here. Nearly all entries are functions that look up
 * their controller or room when called, so answers follow the current state and nothing is fetched
 * during install.
 */
import { boardPorts } from '../board/view/ports';
import { defineFeature } from '../core/define-feature';
import { Entry } from '../core/entry';
import { GameModule } from '../core/game-enum';
import { areaModels } from '../player/user-data-model';
import { taskPorts } from '../tasks/ports';
import { drawerLinks } from '../ui/drawer/ports';
import { levelPorts } from '../ui/level/ports';
import { mainPorts } from '../ui/main/ports';
import { redDots } from '../ui/red-dot-manager';
import { RedDotType } from '../ui/red-dot-type';
import { statusPorts } from '../ui/status/ports';
import { mainPages } from '../ui/tabs/pages';
import { moduleLeaving } from '../ui/tabs/ports';
import { TabStage } from '../ui/tabs/tab-stage';
import { BuildRoomViewController } from './building/build-room-view-controller';
import { BuildStarIcon } from './building/build-star-icon';
import { AtlasType } from './collection/atlas-define';
import { AtlasViewController } from './collection/atlas-view-controller';
import { BuildSmoke } from './editor/build-smoke';
import { FitScreen } from './editor/fit-screen';
import { LateSkeleton } from './editor/late-skeleton';
import { RoomEditor } from './editor/room-editor';
import { RoomObjectParent } from './editor/room-object-parent';
import { PassRoomViewController } from './finished/pass-room-view-controller';
import { ChapterMapViewController } from './map/chapter-map-view-controller';
import { CompleteRoomViewController } from './map/complete-room-view-controller';
import { MigrateViewController } from './migrate/migrate-view-controller';
import { moduleRoomPages, RoomInfoProvider } from './model/room-info-provider';
import { RoomResourceLoader } from './model/room-resource-loader';
import { UserSceneDataModel } from './model/user-scene-data-model';
import { RoomPuzzleViewController } from './puzzle/room-puzzle-view-controller';
import { RoomViewController } from './room-view-controller';
import { popupObstacles } from './screen-obstacles';
import { ChapterStoryViewController } from './story/chapter-story-view-controller';

/**
 * A function rather than a constant, so that the controller is required at the time of use and not
 * while this module loads.
 */
const building = () => Entry.require(BuildRoomViewController);

/** The rooms with their puzzles, the map of all rooms, and the collection. */
export const roomsFeature = defineFeature({
  // Adds the scene data to the player's data models. This is separate from the install of the
  // screens below, which provides what needs controllers.
  install(scope) {
    scope.provide(areaModels, { sceneData: UserSceneDataModel });
  },
  screens: {
    controllers: [
      RoomViewController,
      BuildRoomViewController,
      ChapterMapViewController,
      CompleteRoomViewController,
      PassRoomViewController,
      ChapterStoryViewController,
      AtlasViewController,
      MigrateViewController,
      RoomPuzzleViewController,
    ],
    views: {
      // Each view is imported dynamically, so its code is loaded when the function is called and
      // not together with this list.
      RoomView: () => import('./room-view'),
      BuildRoomView: () => import('./building/build-room-view'),
      ChapterMapView: () => import('./map/chapter-map-view'),
      CompleteRoomView: () => import('./map/complete-room-view'),
      PassRoomView: () => import('./finished/pass-room-view'),
      ChapterStoryView: () => import('./story/chapter-story-view'),
      AtlasView: () => import('./collection/atlas-view'),
      MigrateView: () => import('./migrate/migrate-view'),
      RoomPuzzleView: () => import('./puzzle/room-puzzle-view'),
    },
    components: [BuildSmoke, BuildStarIcon, FitScreen, LateSkeleton, RoomEditor, RoomObjectParent],
    install(scope) {
      scope.defer(RoomResourceLoader.forgetLoaders);
      // Only the main module gets its room page here; this feature provides none for Cup.
      scope.provide(moduleRoomPages, {
        [GameModule.Main]: () => Entry.require(RoomViewController),
      });
      // The same controller serves as the Room tab of the main pages, so both ways lead to one
      // room page.
      scope.provide(mainPages, { [TabStage.Room]: () => Entry.require(RoomViewController) });
      // The build view is destroyed when a module is left, so it doesn't stay behind over the next
      // one.
      scope.add(moduleLeaving, () => building().destroyView());
      // Each key says in words what is in the way, and its function tells whether that is so now.
      // Without a current room controller the first one depends on isPlayerComing alone.
      scope.provide(popupObstacles, {
        'something is being built': () =>
          RoomInfoProvider.currentRoomViewController?.isInRoomBuildProgress ||
          building().isPlayerComing,
        'a new room shows its name': () => Entry.require(PassRoomViewController).isViewVisible,
      });
      scope.provide(mainPorts, {
        createBuildButton: () => building().createBuildButton(),
        openChapterMap: () => Entry.require(ChapterMapViewController).showView(undefined),
      });
      scope.provide(drawerLinks, {
        atlas: {
          // Visibility is asked from the controller at each call, so the link can appear or vanish
          // as canShow changes.
          isShown: () => Entry.require(AtlasViewController).canShow,
          open: () => Entry.require(AtlasViewController).showView(undefined),
        },
      });
      scope.provide(levelPorts, {
        // Rooms of a cup give experience, too.
        hasMoreExp() {
          const { mainRoom, currentRoom } = RoomInfoProvider;
          // The comparison with false is deliberate: a missing room gives undefined and must not
          // count as one with experience left. If the main room is all built but the current cup
          // room isn't, the result is true.
          return [mainRoom, currentRoom].some((room) => room?.roomAllBuilt === false);
        },
      });
      scope.provide(statusPorts, {
        // Without a current room the answer is false, so "not all built" here can also mean that
        // there is no room.
        isAllBuilt: () => RoomInfoProvider.currentRoom?.roomAllBuilt ?? false,
      });
      scope.provide(taskPorts, {
        canBuild: (board) => building().canBuildOrMoveOn(board),
      });
      scope.provide(boardPorts, {
        openBuildList: (seconds) =>
          Entry.require(BuildRoomViewController).openListOrMoveOnAfter(seconds),
        // Opens straight on the chef page. The drawer link passes undefined instead, which leaves
        // the choice of the page to the controller's getViewInitType.
        openChefAtlas: () => Entry.require(AtlasViewController).showView(AtlasType.CHEF),
      });
      scope.provide(redDots, {
        [RedDotType.Atlas]: () => Entry.require(AtlasViewController).hasReward(),
        // No current room means no dot.
        [RedDotType.CanUnlockRoomObject]: () =>
          RoomInfoProvider.currentRoom?.canBuildOrMoveOn ?? false,
      });
    },
  },
});
