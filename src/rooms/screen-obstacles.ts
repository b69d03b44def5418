import { Entry } from '../core/entry';
import { slot } from '../core/port';
import { TipsManager } from '../core/tips-manager';
import { GameAdManager } from '../platform/ads/game-ad-manager';
import { PaySDKManager } from '../platform/pay/pay-sdk-manager';
import { PlayerManager } from '../player/player-manager';
import { ViewManager } from '../ui';
import { AnimationViewController } from '../ui/curtain/animation-view-controller';
import { UpLevelViewController } from '../ui/level/up-level-view-controller';
import { LoadingManager } from '../ui/loading-manager';
import { MainViewController } from '../ui/main/main-view-controller';
import { MaskManager } from '../ui/mask-manager';
import { StatusBarViewController } from '../ui/status/status-bar-view-controller';

const none = (): boolean => false;

/**
 * Everything that can prevent a window from opening without a tap. Testers read these texts. An
 * obstacle with the value `none` is checked by another feature, which replaces the value.
 */
export const popupObstacles = slot('popupObstacles', {
  'a window is open': () => Entry.require(ViewManager).showingMaskCount > 0,
  'a window is on its way': () => Entry.require(ViewManager).isAnyViewPending,
  'the drawer is open': () => Entry.getController(MainViewController)?.isDrawerOpen ?? false,
  'the curtain is on the screen': () =>
    Entry.getController(AnimationViewController)?.curtainAnimating() ?? false,
  'touches are held back': () => Entry.require(MaskManager).hasAnyMask,
  'the game waits for a reply': () => LoadingManager.instance.isWaiting,
  'a tip is on the screen': () => TipsManager.instance.isShowingTips,
  'a new level has to be announced': () =>
    PlayerManager.instance.unannouncedLevels.length > 0 ||
    (Entry.getController(UpLevelViewController)?.isViewVisible ?? false),
  'something flies to its counter': () =>
    Entry.getController(StatusBarViewController)?.isFlying ?? false,
  'a video or a payment covers the game': () =>
    Entry.getManager(GameAdManager)?.isWatching || PaySDKManager.instance.isBuying,
  'something is being built': none,
  'a new room shows its name': none,
  'a lesson runs': none,
  'a page holds the screen': none,
});

type Obstacle = Extract<keyof typeof popupObstacles, string>;

/** Obstacles that cover the page, so that the player can neither see nor touch it. */
const pageCovers = [
  'a window is open',
  'a window is on its way',
  'the drawer is open',
  'the curtain is on the screen',
] as const satisfies readonly Obstacle[];

export const isPageCovered = (): boolean => pageCovers.some((name) => popupObstacles[name]());

/**
 * Returns all current obstacles. Only the judge of pop-ups needs them: a feature that wants to open
 * a window sends a request to the judge.
 */
export const reasonsAgainstPopups = (): Obstacle[] =>
  (Object.keys(popupObstacles) as Obstacle[]).filter((name) => popupObstacles[name]());
