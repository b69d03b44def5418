import { curBoardViewController } from '../../board/view/screens/current-board';
import { Entry } from '../../core/entry';
import { clock, timers } from '../../engine';
import { BuildRoomViewController } from '../../rooms/building/build-room-view-controller';
import { RoomPuzzleViewController } from '../../rooms/puzzle/room-puzzle-view-controller';
import type { GuideData } from '../guide-data';
import { GuideManager } from '../guide-manager';
import { shownBoard } from '../locations/board-locations';
import {
  requireControllerOf,
  tabBarController,
  tabStageNamed,
} from '../locations/screen-locations';
import type { GuideActionKind } from '../ports';
import { centerOf } from '../tutorial-defines';
import { TutorialViewController } from '../tutorial-view-controller';
import { tapAction } from './tap-action';

/**
 * Seconds for which a text must be visible before a touch continues the guide. An earlier touch was
 * probably meant for something else, and would remove the text unread.
 */
const READING = 0.5;

const overlay = () => Entry.require(TutorialViewController);
const finish = ({ configId }: GuideData) => GuideManager.instance.finishGuideById(configId);

export const screenActions = {
  // ---- continuing and ending the guide ----

  /** Continues after any tap, or at once in an `Auto` row. */
  GoNextAction(guide) {
    const shownAt = clock.time;
    let isRead = false;
    const goOn = () => guide.runThenContinue(() => true);
    const onceRead = () => isRead && goOn();
    return {
      onTutorialRunActions: goOn,
      onTutorialPress: () => {
        isRead = clock.time - shownAt >= READING;
      },
      onTutorialTouch: onceRead,
      onTutorialDragEnd: onceRead,
    };
  },
  DelayTimeAction: (guide, milliseconds) => ({
    onTutorialRunActions: () =>
      guide.runThenContinue(() => timers.sleep(Number(milliseconds) / 1000)),
  }),
  NPCImageAction: (_, imageName) => ({ imageName }),
  /**
   * Ends the guide as soon as the overlay has opened, so that the player can use the game again.
   */
  DisableBlockEventAction: (guide) => ({
    onTutorialRunActions: () => guide.runThenContinue(() => Promise.resolve(guide).then(finish)),
  }),
  /** For hints. The hint ends before the touch reaches the game, so the touch works as usual. */
  DismissAction: (guide) => ({
    onTutorialPress: () => finish(guide),
  }),
  /**
   * For hints that continue when the player taps the target. A touch anywhere else ends the hint.
   */
  FollowAction: (guide) => ({
    ...tapAction(() => true)(guide),
    onTutorialPress(point) {
      if (!guide.isLocationInsideRectAtIndex(point, 0)) finish(guide);
    },
  }),

  // ---- views ----

  /** Taps whatever lies below the first target. */
  PressAction: (guide) =>
    tapAction(() => {
      const [shape] = guide.shapes;
      return !!shape && overlay().shown?.tapGameBelow(centerOf(shape));
    }, '')(guide),

  OpenViewAction: tapAction(async (name, wait, milliseconds) => {
    const controller = requireControllerOf(name);
    const opened = new Promise((resolve) => controller.showView({}, (_, ok) => resolve(ok)));
    if (wait === '0') return true;
    if (!(await opened)) return false;
    return Number(milliseconds) > 0 ? timers.sleep(Number(milliseconds) / 1000) : true;
  }),
  HideViewAction: tapAction(
    (name) => new Promise<void>((resolve) => requireControllerOf(name).hideView(() => resolve())),
  ),
  ClickTabBarAction: tapAction(async (name) => {
    const tabs = tabBarController();
    await tabs?.enter(tabStageNamed(name));
    return tabs?.isInTabBarStage(tabStageNamed(name)) ?? false;
  }),

  // ---- rooms ----

  OpenBuildRoomAction: tapAction(() => {
    if (shownBoard()) curBoardViewController()?.jumpToBuild();
    else Entry.require(BuildRoomViewController).openListOrMoveOn();
  }),
  // Both actions take seconds and may open windows. The guide continues without waiting for their
  // end.
  BuildRoomObjectAction: tapAction(
    () => void Entry.require(BuildRoomViewController).buildGuidedObject(),
  ),
  RoomPuzzleAction: tapAction(
    (choice) => void Entry.require(RoomPuzzleViewController).makeGuidedChoice(Number(choice)),
  ),
} satisfies Record<string, GuideActionKind>;
