import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import {
  type Frame,
  type Node,
  type Point,
  type Rect,
  registered,
  stage,
  timers,
} from '../../engine';
import { totalExp } from '../../player/levels';
import { PlayerManager } from '../../player/player-manager';
import type { UpResModel } from '../../player/resource-change';
import { ResourceType } from '../../player/resource-type';
import type { pbMsg } from '../../protocol/messages';
import { BaseViewController } from '../base-view-controller';
import { AnimationViewController } from '../curtain/animation-view-controller';
import { LevelInfoViewController } from '../level/level-info-view-controller';
import { UpLevelViewController } from '../level/up-level-view-controller';
import { AddResAnimation, createFlyingIcon, type ResAnimationModel } from './add-res-animation';
import { GainsOnTheirWay, type ReportArrival } from './gains-on-their-way';
import { flyItem, type ItemFlight } from './get-prop-animation';
import { pageBoardButtonPosition, statusPorts } from './ports';
import type { StatusBarView } from './status-bar-view';

/**
 * A change of a resource, with the details of the flight that shows it. Points are in world
 * coordinates.
 */
export interface ShownChange extends Partial<UpResModel> {
  readonly resourceType: ResourceType;
  readonly addValue: number;
  /** Seconds that each icon flies, and seconds between the starts of two icons. */
  readonly bezerTime?: number;
  readonly everyDelay?: number;
  /** Name of the prefab that flies. Butterflies and balloons land with a sound of their own. */
  readonly prefabName?: string;
  /** 1 if a rare butterfly flies. */
  readonly butterFlyType?: number;
  readonly arc?: boolean;
  readonly animClear?: boolean;
  /** Id of the pass that has gained points, for the listeners of `UP_PASSCARD_RES`. */
  readonly passCardId?: string;
}

type Call = () => void;

/**
 * Seconds between the arrival of experience and the check for a new level, so that the experience
 * bar can come to rest.
 */
const LEVEL_PAUSE = 0.35;
/**
 * Seconds for which the status bar stays above the windows after a flight, so that the player can
 * read the new number.
 */
const READING_PAUSE = 0.6;
/** Prefabs that land with the sound of fluttering wings. */
const winged: ReadonlySet<string | undefined> = new Set(['bf_animation', 'balloon']);
/** Resources whose gains fly as exactly one icon for each piece, up to ten icons. */
const singles: ReadonlySet<ResourceType> = new Set([ResourceType.Star, ResourceType.CupStar]);

/**
 * Controls the bar that shows what the player owns, and everything that visibly flies to or from
 * it. Flights only show what the player already owns, and don't add anything. Each flight makes its
 * final callback once, even if the bar doesn't exist.
 */
@registered('StatusBarViewController')
export class StatusBarViewController extends BaseViewController<StatusBarView> {
  /** Whether the bar has been on the screen since the game started. */
  isShowed = false;
  /**
   * Gains that haven't arrived at their counters yet. They are stored here because some rewards are
   * paid while the game starts, before the counters exist.
   */
  private readonly coming = new GainsOnTheirWay();
  /** The latest gain for which the bar has moved above the windows. */
  private latestOnTop: ShownChange | null = null;

  /**
   * Lets an item fly from the tile of its reward to `to`. Without `to`, it flies to the place where
   * items wait for the board. The number there grows only when the item arrives.
   */
  flyItemToBoard({ itemId, amount }: pbMsg.RewardItem, from: Point, to?: Point): void {
    const release = to ? undefined : statusPorts.excludeFromCount(itemId, amount);
    // With `to`, the item already lies in its cell on the board. The flight is short, so that a
    // player who closes the store at once doesn't see the item twice.
    const seconds = to ? 0.25 : 0.5;
    const flight = { itemId, from, to: () => to ?? itemTarget(itemId), seconds };
    void this.flyItemAndReportArrival(flight).then(release);
  }

  /**
   * Lets an item fly to the board, or to the place where it waits for the board. If the player turns
   * the page meanwhile, the item counts as arrived. Resolves when it has arrived.
   */
  async flyItemAndReportArrival(flight: ItemFlight): Promise<void> {
    if (this.loadedView) await flyItem(this.loadedView.topFlightLayer, flight);
    statusPorts.itemArrived(flight.itemId);
  }

  /**
   * Lets icons fly from `animationPoint` to the resource's counter, for the amount that the counter
   * doesn't show yet.
   */
  flyRewardResource(resourceType: ResourceType, animationPoint: Point): void {
    const addValue = this.view?.counterOf(resourceType)?.newGain || 1;
    this.flyGainToCounter({ resourceType, addValue, animationPoint });
  }

  /**
   * Lets icons fly to their counter. If the player can't see the bar, it appears above the page
   * during the flight, except for experience and for gains without a start point.
   */
  flyGainToCounter(change: ShownChange): void {
    const isHidden = this.view?.isHidden && unlessOrigin(change.animationPoint);
    if (isHidden && change.resourceType !== ResourceType.Exp) this.showResAnimationOnTop(change);
    else this.showResAnimation(change);
  }

  openLevel(): void {
    Entry.require(LevelInfoViewController).showView();
  }

  // ---- flights ----

  get isFlying(): boolean {
    return this.loadedView?.isFlying ?? false;
  }

  /**
   * Lets the icons of a gain fly to the status bar. The number there grows with each icon that
   * lands.
   */
  showResAnimation(change: ShownChange, call?: Call, checkLevel = true): ResAnimationModel {
    return this.showResAnimationGetEveryCall(change, call, undefined, checkLevel);
  }

  /**
   * Like `showResAnimation`, but shows the status bar above the windows during the flight. For
   * moments when the bar is covered or off the screen.
   */
  showResAnimationOnTop(change: ShownChange): void {
    const { view } = this;
    if (!view?.isValid()) return;
    view.moveToTopLayer();
    this.latestOnTop = change;
    const leave = () =>
      view.isValid() &&
      view.delayCall(READING_PAUSE, () => {
        // If another gain has followed, the bar waits for that one, too.
        if (this.latestOnTop === change) view.moveback();
      });
    this.showResAnimation(change, leave, false);
  }

  /**
   * Moves the status bar back below the windows before a flight of `showResAnimationOnTop` has
   * ended. Called before a window opens whose title the bar would cover.
   */
  moveBackBelowWindows(): void {
    if (this.view?.isValid()) this.view.moveback();
  }

  /** Like `showResAnimation`, but also calls `everyCall` each time an icon lands. */
  showResAnimationGetEveryCall(
    change: ShownChange,
    call: Call | undefined,
    everyCall: Call | undefined,
    checkLevel = true,
    icon?: Frame | null,
  ): ResAnimationModel {
    const { view } = this;
    const { resourceType, addValue, animationPoint, targetWorldPoint } = change;
    const arrive = this.registerComingGain(resourceType, addValue);
    const endPoint = () => targetWorldPoint ?? this.getTargetWorldPointByResType(resourceType);
    return this.startFlight(change, icon, {
      starPoint: unlessOrigin(animationPoint) ?? stage.middle,
      endPoint,
      everyCall: (share) => {
        arrive(share);
        if (view?.isValid()) view.refreshAndBumpCounter(resourceType);
        everyCall?.();
      },
      sound: winged.has(change.prefabName) ? AudioPath.BUTTERFLY_ADD : AudioPath.COLLECT_COIN,
      isCovered: () => !!targetWorldPoint && this.viewManager.showingMaskCount > 0,
      isRealNumber: change.isRealNumber || singles.has(resourceType),
      firstCall: () => playBurstAt(endPoint()),
      call: () => {
        if (resourceType === ResourceType.Exp && checkLevel) this.checkLevelUpSoon();
        call?.();
      },
    });
  }

  /**
   * Like `showResAnimation`, but with the caller's own picture, and without a check for a new
   * level.
   */
  playCustomizeResourceAmination(
    change: ShownChange,
    icon: Frame | null,
    call?: Call,
    everyCall?: Call,
  ): ResAnimationModel {
    return this.showResAnimationGetEveryCall(change, call, everyCall, false, icon);
  }

  /**
   * Lets icons fly from the bar to what the player has paid for. The first one that lands sets off a
   * burst there.
   */
  showUseResAnimation(use: {
    readonly upResModel: ShownChange;
    readonly call?: Call;
    readonly everyCall?: Call;
  }): ResAnimationModel {
    const { upResModel, call, everyCall } = use;
    const { resourceType, animationPoint, targetWorldPoint } = upResModel;
    const endPoint = () => targetWorldPoint ?? stage.middle;
    const windows = this.viewManager.showingMaskCount;
    return this.startFlight(upResModel, null, {
      starPoint: unlessOrigin(animationPoint) ?? this.getTargetWorldPointByResType(resourceType),
      endPoint,
      sound: AudioPath.SFX_DINGDONG,
      isPulsing: resourceType !== ResourceType.Exp,
      // What the player pays for may be in a window. It is out of sight if another window has opened
      // since then, or if its own window has closed.
      isCovered: () => this.viewManager.showingMaskCount !== windows,
      firstCall: () => playBurstAt(endPoint()),
      everyCall,
      call,
    });
  }

  /** Returns the amount that the player sees in the bar. */
  shownAmount(type: ResourceType): number {
    return this.loadedView?.counterOf(type)?.amount ?? this.arrivedAmount(type);
  }

  /**
   * Returns the amount that the player owns, without the gains that haven't arrived at the counter
   * yet.
   */
  arrivedAmount(type: ResourceType): number {
    const { userData, userResData } = PlayerManager.instance;
    const isExp = type === ResourceType.Exp;
    const owned = isExp ? totalExp(userData) : userResData.getResourceByType(type);
    return Math.max(owned - this.coming.amountOnItsWay(type), 0);
  }

  isOnItsWay(type: ResourceType): boolean {
    return this.coming.amountOnItsWay(type) > 0;
  }

  /**
   * Keeps an amount that the player has just gained out of its counter, until it flies there or
   * until the returned function is called. Must be called right after the gain, without an `await`
   * in between, because the counter shows it a moment later.
   */
  holdBackFromCounter(type: ResourceType, amount: number): Call {
    const arrive = this.registerComingGain(type, amount);
    return () => {
      arrive(1);
      this.loadedView?.refreshSoon();
    };
  }

  /** Adds an animation of another feature that flies to a place on the current page. */
  showAnimationNode(flyingNode: Node): void {
    this.loadedView?.getPageFlightLayer().addChild(flyingNode);
  }

  /**
   * Removes the icons and items that still fly to places on the old page. Called when the player
   * has turned the page.
   */
  removePageFlights(): void {
    this.loadedView?.removePageFlights();
  }

  getTargetWorldPointByResType(type: ResourceType): Point {
    return this.loadedView?.counterPosition(type) ?? { x: stage.middle.x, y: stage.size.height };
  }

  // ---- level ----

  /**
   * Turns experience into levels, with their rewards, and requests a window for each new level.
   * `callback` gets true when the last window has closed, or false at once if there is no new
   * level.
   */
  checkUpLevel(callback?: (hasRisen: boolean) => void): void {
    const player = PlayerManager.instance;
    player.gainLevelsAndRewards();
    const levels = player.unannouncedLevels.splice(0);
    const window = Entry.require(UpLevelViewController);
    if (levels.length === 0) {
      callback?.(false);
      return;
    }
    for (const gained of levels) {
      window.showViewBySelf(gained === levels.at(-1) ? callback : undefined, gained);
    }
  }

  /**
   * Checks for new levels after a short pause. Does nothing if experience is still held back or
   * flying, because its flight leads to a check of its own. If stars are still flying, it tries
   * again a few times, because they would fly over the window for the new level.
   */
  checkLevelUpSoon(retries = 6): void {
    this.view?.delayCall(LEVEL_PAUSE, () => {
      if (this.isOnItsWay(ResourceType.Exp)) return;
      if (retries > 0 && this.isOnItsWay(ResourceType.Star)) this.checkLevelUpSoon(retries - 1);
      else this.checkUpLevel();
    });
  }

  // ---- position and touches ----

  showStateUI(animating = false): void {
    this.view?.showTopLayout(animating);
  }
  hideStateUI(animating = false): void {
    this.view?.hideTopLayout(animating);
  }

  /** Blocks touches on the bar. Each call needs its own call of `hideMask` to end the block. */
  showMask(): void {
    this.view?.addTouchBlock();
  }
  hideMask(): void {
    this.view?.removeOneTouchBlock();
  }

  /**
   * Returns the area of a part of the bar on the screen, for a guide to point at. `partIndex` is 0
   * for the level, 1 for energy, 2 for stars, 3 for diamonds and 4 for the store.
   */
  guideEntryRect(partIndex: number): Rect {
    return this.view?.entryRect(partIndex) ?? { x: 0, y: 0, width: 0, height: 0 };
  }

  /** Shows the star counter of the cup if the player is in a cup, or else that of the main game. */
  refreshCurrentBuildStarUI(): void {
    this.view?.updateCurrentBuildStarUI();
  }

  // ---- helpers ----

  /**
   * Registers a gain whose icons are still on their way to the counter. The part that the counter
   * already shows is left out, because the shown number would shrink otherwise.
   */
  private registerComingGain(type: ResourceType, amount: number): ReportArrival {
    const unseen = this.view?.counterOf(type)?.newGain ?? amount;
    return this.coming.add(type, Math.min(unseen, amount));
  }

  private startFlight(
    change: ShownChange,
    icon: Frame | null | undefined,
    way: Pick<
      ResAnimationModel,
      | 'starPoint'
      | 'endPoint'
      | 'isRealNumber'
      | 'sound'
      | 'isPulsing'
      | 'isCovered'
      | 'everyCall'
      | 'firstCall'
      | 'call'
    >,
  ): ResAnimationModel {
    const { resourceType, addValue, targetWorldPoint, animationDelay = 0 } = change;
    const model: ResAnimationModel = {
      ...way,
      value: Math.abs(addValue),
      everyDelay: change.everyDelay,
      bezerTime: change.bezerTime,
      arc: change.arc,
      animClear: change.animClear,
    };
    const { view } = this;
    // The flight never starts at once, because the caller may still change the start and end points
    // of the returned `model`.
    timers.delay(animationDelay, () => {
      if (!view?.isValid()) {
        model.everyCall?.(1);
        model.call?.();
        return;
      }
      view.showHiddenCounterBriefly(resourceType);
      const picture = icon ?? view.iconOf(resourceType);
      // If a window is open, the icons must fly above it, because they fly to something in this
      // window that the player pays for.
      const hasWindow = this.viewManager.showingMaskCount > 0;
      const placeLayer = hasWindow ? view.topFlightLayer : view.getPageFlightLayer();
      const layer = targetWorldPoint ? placeLayer : view.flightLayer;
      new AddResAnimation(layer, model, () => createFlyingIcon(picture)).play();
    });
    return model;
  }
}

/** Does nothing if the game has ended during the flight. */
const playBurstAt = (point: Point): void =>
  void Entry.getController(AnimationViewController)?.playHitAnimationAt(point);

const itemTarget = (itemId: string): Point =>
  statusPorts.waitingBox(itemId) ??
  pageBoardButtonPosition.first() ??
  statusPorts.boardEntry(itemId);

/**
 * Returns undefined for (0, 0), because changes without a position of their own contain that point.
 */
const unlessOrigin = (point: Point | undefined): Point | undefined =>
  point && (point.x !== 0 || point.y !== 0) ? point : undefined;
