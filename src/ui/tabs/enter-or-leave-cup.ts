import { offerNewerGameOrTip } from '../../core/assets/newer-game';
import { AudioManager } from '../../core/audio-manager';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { GameModule } from '../../core/game-enum';
import { Logger } from '../../core/logger';
import { timers } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { closeCurtain, openCurtain } from '../curtain/curtain';
import { MaskManager } from '../mask-manager';
import { RedDotManager, RedDotType } from '../red-dot-manager';
import { VIEW_TIMEOUT } from '../slow-load';
import { StatusBarViewController } from '../status/status-bar-view-controller';
import { ViewManager } from '../view-manager';
import type { BaseTabViewController } from './base-tab-view-controller';
import { pageOf } from './pages';
import { moduleChanged, moduleLeaving } from './ports';
import type { TabBarManager } from './tab-bar-manager';
import { TabStage } from './tab-stage';

interface Place {
  readonly module: GameModule;
  readonly cupId: string;
}

/**
 * Takes the player to another module (the main game or the cup) while the curtain is down. If the
 * module can't be loaded, the player returns to the old one. In any case, the curtain rises and the
 * screen takes touches again.
 */
export async function enterOrLeaveCup(
  manager: TabBarManager,
  to: BaseTabViewController,
  cupId = '',
  stage: TabStage = TabStage.Room,
): Promise<void> {
  const masks = Entry.getManager(MaskManager);
  if (!masks) return;
  /** Whether the game has ended while this function was waiting. If so, it must do nothing more. */
  const hasEnded = () => Entry.getManager(MaskManager) !== masks;
  const mask = masks.blockTouches();
  const views = Entry.require(ViewManager);
  views.cancelTouchesAndPendingUi();
  // The curtain moves quickly for boards, because players change to them often.
  const pace = stage === TabStage.Board ? 'quick' : 'calm';
  await closeCurtain(pace);
  if (hasEnded()) return;
  const from = manager.currentTabViewController;
  const { cupData } = PlayerManager.instance.userData;
  const before: Place = { module: manager.currentGameModule, cupId: cupData.curCupId };
  const nextCup = to.module === GameModule.Main ? '' : cupId || cupData.curCupId;
  try {
    moduleLeaving.emit();
    setCurrentPlace(manager, { module: to.module, cupId: nextCup });
    await loadTabBarAndPage(to, stage);
    from?.exit();
    to.defaultTabStage = stage;
    // The tab bar is placed without an animation, because the curtain would have to wait for it.
    if (!to.view?.isValid()) await views.placeView(to, false);
    await to.enter(stage);
    if (!to.topViewController) throw new Error(`${to.viewName} opened without a page.`);
  } catch (error) {
    if (hasEnded()) return;
    Logger.error('The module could not be changed, so the player returns to the old one:', error);
    offerNewerGameOrTip(error, 'UI_wlyc');
    to.exit();
    await returnTo(manager, before).catch(Logger.error);
  }
  if (hasEnded()) return;
  AudioManager.instance.playMusicOfPlace();
  await openCurtain(pace);
  if (hasEnded()) return;
  masks.hideMask(mask);
  PlayerManager.sync();
  const isThere = () => !hasEnded() && manager.currentTabViewController === to;
  preloadRoom(to, isThere).catch((error) =>
    Logger.warn('The room could not be prepared, so it loads when the player opens it:', error),
  );
}

/**
 * Loads the module's room in the background. A player who enters a module at its board will
 * probably visit the room next.
 */
async function preloadRoom(tabs: BaseTabViewController, isThere: () => boolean): Promise<void> {
  const views = Entry.require(ViewManager);
  const room = pageOf(tabs.module, TabStage.Room);
  if (!room || room.view?.isValid()) return;
  await views.preloadViewController(room);
  if (isThere() && !room.isViewVisible) await views.placeView(room, false);
}

async function returnTo(manager: TabBarManager, before: Place): Promise<void> {
  setCurrentPlace(manager, before);
  await manager.currentTabViewController?.enter();
}

/** From now on, the whole game treats this module and this cup as the current ones. */
function setCurrentPlace(manager: TabBarManager, { module, cupId }: Place): void {
  manager.currentGameModule = module;
  PlayerManager.instance.userData.cupData.curCupId = cupId;
  moduleChanged.emit(cupId);
  pageOf(module, TabStage.Room)?.enter?.();
  RedDotManager.sendRedDotRefresh([RedDotType.CanUnlockRoomObject]);
  Entry.require(StatusBarViewController).refreshCurrentBuildStarUI();
  EventManager.dispatch(EventName.UPDATE_BUTTONS);
}

/**
 * Loads the tab bar and, if it is a room or a board, the requested page. These pages are large, so
 * they must be ready before the curtain rises.
 */
async function loadTabBarAndPage(to: BaseTabViewController, stage: TabStage): Promise<void> {
  const views = Entry.require(ViewManager);
  const isLarge = stage === TabStage.Room || stage === TabStage.Board;
  const page = isLarge ? pageOf(to.module, stage) : undefined;
  const missing = [page, to].filter((one) => one && !one.view?.isValid());
  // Files that aren't there in time keep loading, so that the next try is quicker.
  const files = Promise.all(missing.map((one) => views.preloadViewController(one)));
  if (!(await timers.withTimeout(VIEW_TIMEOUT, files)))
    throw new Error(`${to.viewName} did not load within ${VIEW_TIMEOUT} seconds.`);
  if (page && missing.includes(page)) {
    await views.placeView(page);
    await page.loadAllRoomResources?.();
  }
}
