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
  uiSound,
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
import { type Arrival, GainsOnTheirWay } from './gains-on-their-way';
import { flyItem, type ItemFlight } from './get-prop-animation';
import { statusPorts, wayToBoard } from './ports';
import type { StatusBarView } from './status-bar-view';

/** A change as a flight shows it. Points are in the world. */
export interface ShownChange extends Partial<UpResModel> {
  readonly resourceType: ResourceType;
  readonly addValue: number;
  /** Seconds of one icon's way, and between two icons. */
  readonly bezerTime?: number;
  readonly everyDelay?: number;
  /** What flies: those with wings land with a sound of their own. */
  readonly prefabName?: string;
  /** 1 for a rare one. */
  readonly butterFlyType?: number;
  readonly arc?: boolean;
  readonly animClear?: boolean;
  /** For the listeners of `UP_PASSCARD_RES`: the pass that gained. */
  readonly passCardId?: string;
}

type Call = () => void;

/** Seconds in which the experience bar comes to rest before a new level is looked for. */
const LEVEL_PAUSE = 0.35;
/** Seconds for which a bar above the windows stays, for its new number to be read. */
const READING_PAUSE = 0.6;
/** Flyers that land with a flutter. */
const winged: ReadonlySet<string | undefined> = new Set(['bf_animation', 'balloon']);
/** Stars are counted one by one. */
const singles: ReadonlySet<ResourceType> = new Set([ResourceType.Star, ResourceType.CupStar]);

/**
 * The bar of what the player owns, and everything that visibly flies to it or from it. Flights only
 * show what the record has already. Each calls back once, also when the bar isn't there.
 */
@registered('StatusBarViewController')
export class StatusBarViewController extends BaseViewController<StatusBarView> {
  /** It has been on the screen. */
  isShowed = false;
  /** Not kept by the counters: what is due is paid while the game starts, before they are there. */
  private readonly coming = new GainsOnTheirWay();

  /** From a reward's tile, as a rule to where items wait, which counts them then. */
  flyRewardItem({ itemId, amount }: pbMsg.RewardItem, from: Point, to?: Point): void {
    const release = to ? undefined : statusPorts.holdItems(itemId, amount);
    // The board has it in its cell by then: who closes the store at once must not see it twice.
    const seconds = to ? 0.25 : 0.5;
    void this.flyItem({ itemId, from, to: () => to ?? itemTarget(itemId), seconds }).then(release);
  }

  /** What the counter doesn't show yet flies there. */
  flyRewardResource(resourceType: ResourceType, animationPoint: Point): void {
    const addValue = this.view?.counterOf(resourceType)?.unshownGain || 1;
    this.showGain({ resourceType, addValue, animationPoint });
  }

  /** Where a page covers the bar, the counter comes above that. */
  showGain(change: ShownChange): void {
    const isCovered =
      this.view?.node.activeInHierarchy === false && unlessOrigin(change.animationPoint);
    if (isCovered && change.resourceType !== ResourceType.Exp) this.showResAnimationOnTop(change);
    else this.showResAnimation(change);
  }

  /** For the view. */
  onOpened(): void {
    this.isShowed = true;
    this.checkUpLevel();
  }

  openLevel(): void {
    Entry.require(LevelInfoViewController).showView();
  }

  // ---- flights ----

  get isFlying(): boolean {
    return this.loadedView?.isFlying ?? false;
  }

  /** Icons fly into the bar, and the number grows with each. */
  showResAnimation(change: ShownChange, call?: Call, checkLevel = true): ResAnimationModel {
    return this.showResAnimationGetEveryCall(change, call, undefined, checkLevel);
  }

  /** The same while the bar is covered or away: it comes above the windows for that long. */
  showResAnimationOnTop(change: ShownChange): void {
    const { view } = this;
    if (!view?.isValid()) return;
    view.moveToTopLayer();
    const leave = () => view.isValid() && view.delayCall(READING_PAUSE, () => view.moveback());
    this.showResAnimation(change, leave, false);
  }

  /** Before that is over: a window opens whose title the bar would cover. */
  moveBackBelowWindows(): void {
    if (this.view?.isValid()) this.view.moveback();
  }

  showResAnimationGetEveryCall(
    change: ShownChange,
    call: Call | undefined,
    everyCall: Call | undefined,
    checkLevel = true,
    icon?: Frame | null,
  ): ResAnimationModel {
    const { view } = this;
    const { resourceType, addValue, animationPoint, targetWorldPoint } = change;
    const arrive = this.startArrival(resourceType, addValue);
    const endPoint = () => targetWorldPoint ?? this.getTargetWorldPointByResType(resourceType);
    return this.startFlight(change, icon, {
      starPoint: unlessOrigin(animationPoint) ?? stage.middle,
      endPoint,
      everyCall: (share) => {
        arrive(share);
        if (view?.isValid()) view.bumpCounter(resourceType);
        everyCall?.();
      },
      sound: winged.has(change.prefabName) ? AudioPath.BUTTERFLY_ADD : AudioPath.COLLECT_COIN,
      isCovered: () => !!targetWorldPoint && this.viewManager.showingMaskCount > 0,
      firstCall: () => {
        // The game may have ended during the flight.
        Entry.getController(AnimationViewController)?.playHitAnimationAt(endPoint());
      },
      call: () => {
        if (resourceType === ResourceType.Exp && checkLevel) this.checkLevelSoon();
        call?.();
      },
    });
  }

  /** The same with a picture of the caller's. */
  playCustomizeResourceAmination(
    change: ShownChange,
    icon: Frame | null,
    call?: Call,
    everyCall?: Call,
  ): ResAnimationModel {
    return this.showResAnimationGetEveryCall(change, call, everyCall, false, icon);
  }

  /** Icons fly out of the bar to what is paid for. */
  showUseResAnimation(use: {
    readonly upResModel: ShownChange;
    readonly call?: Call;
    readonly everyCall?: Call;
  }): ResAnimationModel {
    const { upResModel, call, everyCall } = use;
    const { resourceType, animationPoint, targetWorldPoint } = upResModel;
    return this.startFlight(upResModel, null, {
      starPoint: unlessOrigin(animationPoint) ?? this.getTargetWorldPointByResType(resourceType),
      endPoint: () => targetWorldPoint ?? stage.middle,
      // The shop's bell rings once, however many icons there are.
      firstCall: () => uiSound.play(AudioPath.SFX_DINGDONG),
      everyCall,
      call,
    });
  }

  /** What the player sees of it. */
  shownAmount(type: ResourceType): number {
    return this.loadedView?.counterOf(type)?.amount ?? this.arrivedAmount(type);
  }

  /** All that the player owns, but for what is still on its way. */
  arrivedAmount(type: ResourceType): number {
    const { userData, userResData } = PlayerManager.instance;
    const isExp = type === ResourceType.Exp;
    const owned = isExp ? totalExp(userData) : userResData.getResourceByType(type);
    return Math.max(owned - this.coming.amountOf(type), 0);
  }

  isOnItsWay(type: ResourceType): boolean {
    return this.coming.amountOf(type) > 0;
  }

  /** Keeps a gain of this step out of its counter until it flies there, or the result is called. */
  holdBack(type: ResourceType, amount: number): Call {
    const arrive = this.startArrival(type, amount);
    return () => {
      arrive(1);
      this.loadedView?.refreshSoon();
    };
  }

  /** For flights of others to places on the page. */
  showAnimationNode(node: Node): void {
    this.loadedView?.getPageFlightLayer().addChild(node);
  }

  /** The next page has come. */
  removePageFlights(): void {
    this.loadedView?.removePageFlights();
  }

  getTargetWorldPointByResType(type: ResourceType): Point {
    return this.loadedView?.counterPosition(type) ?? { x: stage.middle.x, y: stage.size.height };
  }

  // ---- level ----

  /** Queues a window for each level gained; `callback` gets true when the last one is closed. */
  checkUpLevel(callback?: (hasRisen: boolean) => void): void {
    const player = PlayerManager.instance;
    player.convertExpToLevels();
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
   * Experience that is still held back or in flight is announced by whoever flies it. Stars of an order are
   * waited for a little: they would fly over the window.
   */
  checkLevelSoon(retries = 6): void {
    this.view?.delayCall(LEVEL_PAUSE, () => {
      if (this.isOnItsWay(ResourceType.Exp)) return;
      if (retries > 0 && this.isOnItsWay(ResourceType.Star)) this.checkLevelSoon(retries - 1);
      else this.checkUpLevel();
    });
  }

  // ---- place ----

  showStateUI(animating = false): void {
    this.view?.showTopLayout(animating);
  }
  hideStateUI(animating = false): void {
    this.view?.hideTopLayout(animating);
  }

  showMask(): void {
    this.view?.showMask();
  }
  hideMask(): void {
    this.view?.hideMask();
  }

  /** 0 level, 1 energy, 2 stars, 3 diamonds, 4 store; on the screen. */
  guideEntryRect(index: number): Rect {
    return this.view?.entryRect(index) ?? { x: 0, y: 0, width: 0, height: 0 };
  }

  refreshCurrentBuildStarUI(): void {
    this.view?.updateCurrentBuildStarUI();
  }

  // ---- inside ----

  /** A number that was seen already doesn't shrink for it. */
  private startArrival(type: ResourceType, amount: number): Arrival {
    const unseen = this.view?.counterOf(type)?.unshownGain ?? amount;
    return this.coming.add(type, Math.min(unseen, amount));
  }

  private startFlight(
    change: ShownChange,
    icon: Frame | null | undefined,
    way: Pick<
      ResAnimationModel,
      'starPoint' | 'endPoint' | 'sound' | 'isCovered' | 'everyCall' | 'firstCall' | 'call'
    >,
  ): ResAnimationModel {
    const { resourceType, addValue, targetWorldPoint, animationDelay = 0 } = change;
    const model: ResAnimationModel = {
      ...way,
      value: Math.abs(addValue),
      isRealNumber: change.isRealNumber || singles.has(resourceType),
      everyDelay: change.everyDelay,
      bezerTime: change.bezerTime,
      arc: change.arc,
      animClear: change.animClear,
    };
    const { view } = this;
    // Never at once: the caller may still move its ends.
    timers.delay(animationDelay, () => {
      if (!view?.isValid()) {
        model.everyCall?.(1);
        model.call?.();
        return;
      }
      view.revealCounter(resourceType);
      const picture = icon ?? view.iconOf(resourceType);
      // What is paid for in a window stands there.
      const isOnPage = targetWorldPoint && this.viewManager.showingMaskCount === 0;
      const layer = isOnPage ? view.getPageFlightLayer() : view.flightLayer;
      new AddResAnimation(layer, model, () => createFlyingIcon(picture)).play();
    });
    return model;
  }

  private async flyItem(flight: ItemFlight): Promise<void> {
    if (this.loadedView) await flyItem(this.loadedView.flightLayer, flight);
    statusPorts.itemArrived(flight.itemId);
  }
}

const itemTarget = (itemId: string): Point =>
  statusPorts.waitingBox(itemId) ?? wayToBoard.first() ?? statusPorts.boardEntry(itemId);

/** Changes without a place of their own name the corner of the screen. */
const unlessOrigin = (point: Point | undefined): Point | undefined =>
  point && (point.x !== 0 || point.y !== 0) ? point : undefined;
