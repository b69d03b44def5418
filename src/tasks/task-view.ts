import { BoardType } from '../board/model/game-board-define';
import { BoardEvent } from '../board/model/item-define';
import { AudioPath } from '../core/audio-path';
import { Entry } from '../core/entry';
import { EventName } from '../core/event-name';
import { PLATFORM_TYPE } from '../core/framework-enum';
import type { TimerHandle } from '../core/timer-manager';
import {
  callSafely,
  fade,
  Node,
  type Point,
  Prefab,
  type Rect,
  random,
  ScrollView,
  type TouchEvent,
  timers,
} from '../engine';
import { VibrateType } from '../platform/platform-base';
import { PlatformManager } from '../platform/platform-manager';
import { ResourceType } from '../player/resource-type';
import { ChildView, playSoundIfPageUncovered } from '../ui';
import { AnimationViewController } from '../ui/curtain/animation-view-controller';
import { counterChanged } from '../ui/status/ports';
import type { BaseTask } from './base-task';
import type { BaseTaskBottom } from './order-cards/base-task-bottom';
import { CardPools } from './order-cards/card-pools';
import { NpcRoster } from './order-cards/npc-roster';
import { TaskBottom } from './order-cards/task-bottom';
import { clearNpcCache } from './order-cards/task-npc';
import { entranceToShow, type StripViewKind, strip, stripHooks, taskPorts } from './ports';
import { AimedTaps, SNAPSHOT_INTERVAL } from './strip/aimed-taps';
import { EventPile } from './strip/event-pile';
import { LeadingPlaces } from './strip/leading-places';
import { showDelivery } from './strip/show-delivery';
import { StripButtons } from './strip/strip-buttons';
import { SLIDE } from './strip/strip-part';
import { SCROLL_TIME, StripTrack } from './strip/strip-track';
import type { StripView, VisibleViews } from './strip/strip-view';
import { StripViews } from './strip/strip-views';
import { TaskCards } from './strip/task-cards';
import { TaskEvent, TaskType } from './task-interface';
import { TaskManager } from './task-manager';
import type { UnclaimedItemButton } from './unclaimed/unclaimed-item-button';
import { UnclaimedItemListViewController } from './unclaimed/unclaimed-item-list-view-controller';
import { BoardOrderViewController } from './warehouse/board-order-view-controller';

/** Seconds until another NPC plays an idle animation. */
const IDLE_INTERVAL = 1.9;
/** Seconds after a change until nothing in the strip moves or scrolls any more. */
const REST_DELAY = 0.4;
/** Seconds between the appearance of two new cards. */
const CARD_INTERVAL = 0.12;

/** The types of orders that guides mean by "the first order". */
const mainKinds: readonly TaskType[] = [
  TaskType.MainTask,
  TaskType.ChefTask,
  TaskType.CupTask,
  TaskType.PetLimitTask,
];

/**
 * Events after which the strip checks again which entrances it shows and which rewards it counts.
 */
const featureEvents = [
  EventName.REFRESH_TASK_TEMP_VIEW,
  EventName.ACTIVITY_OPEN_STATUS_CHANGE,
  EventName.CUP_ACTIVITY_OPEN_STATUS_CHANGE,
  EventName.UP_LEVEL,
  EventName.NEW_MERGE_ITEM,
  EventName.BANK_PROGRESS_UPDATE,
] as const;

/**
 * The order strip above a board: buttons and entrances, a card for each order, and trailing views.
 * It compares the open orders with its cards, and animates the difference. So an animation that is
 * cut short has no consequences.
 */
export class TaskView extends ChildView {
  /** The strip on the screen; null if there is none. */
  static instantiate: TaskView | null = null;

  /** Must be set before `bindNode` is called. */
  boardType = BoardType.MAIN;

  npcs!: NpcRoster;
  /**
   * Whether the strip shows a good next step, such as an order that can be delivered. The card or
   * button for this step is animated.
   */
  hasNextStep = false;

  private track!: StripTrack;
  private pools!: CardPools;
  private cards!: TaskCards;
  private buttons!: StripButtons;
  private entrances!: StripViews;
  private trailing!: StripViews;
  private pile!: EventPile;
  private aimedTaps!: AimedTaps;
  /** Whether the player is scrolling with a mouse wheel. */
  private isWheeled = false;
  private readonly places = new LeadingPlaces();
  private page: Node | null = null;
  private readonly fingers = new Set<TouchEvent>();
  /**
   * Changes since the strip last stopped moving. When it stops again, they are reported through
   * `stripHooks`.
   */
  private changes = noChanges();
  private settling: TimerHandle = 0;
  private isStale = false;
  private readonly parts = this.needs({
    content: Node,
    cards: Node,
    task_no_tasks: Node,
    task_bottom: Prefab,
    event_pile: Prefab,
  });

  protected override onInit(): void {
    const { node } = this;
    this.page = node.parent;
    const { content, cards, task_bottom, event_pile } = this.parts;
    this.npcs = new NpcRoster(`order_npcs_${this.boardType}`);
    this.track = new StripTrack(node.component(ScrollView), content);
    this.pools = this.addChildView(new CardPools(this, cards, task_bottom));
    this.cards = new TaskCards(this.pools, () => this.refresh());
    this.entrances = this.addChildView(new StripViews(strip.entrances, this, content));
    this.trailing = this.addChildView(new StripViews(strip.trailingViews, this, content));
    this.pile = new EventPile(event_pile, (isSpread) => this.refreshAfterPileChange(isSpread));
    this.buttons = this.addChildView(new StripButtons(this));
    this.buttons.bindNode(content);
    this.aimedTaps = new AimedTaps(node, this.cards, () =>
      this.lastViews.filter((view) => view.isAnimating),
    );

    this.page?.on(
      'capture-start',
      (event) => !this.fingers.has(event) && this.pile.setSpread(false),
      this,
    );
    this.track.scroll.window.on('size-changed', () => this.refresh(false), this);
    node.on('wheel', () => (this.isWheeled = true), this);
    node.on(
      'scrolling',
      () => {
        this.showOrHideTapCatcher();
        this.track.adjustPartsToScroll();
      },
      this,
    );
    node.on('scroll-ended', () => this.highlightNextStep(), this);
    node.on('capture-start', (event) => this.fingers.add(event), this);
    for (const end of ['capture-end', 'capture-cancel'] as const) {
      node.on(end, (event) => this.removeFingerAndRefreshIfUntouched(event), this);
    }
    this.addListeners();
    this.loopCall(IDLE_INTERVAL, IDLE_INTERVAL, () => this.animateRandomNpc());
    this.loopCall(SNAPSHOT_INTERVAL, SNAPSHOT_INTERVAL, () => {
      this.showOrHideTapCatcher();
      this.aimedTaps.rememberOrderPositions();
    });
    if (this.isActive()) this.onActive();
    this.refresh(false);
  }

  protected override onActive(): void {
    TaskView.instantiate = this;
    this.refreshSoon();
  }

  protected override onInactive(): void {
    if (TaskView.instantiate === this) TaskView.instantiate = null;
    this.fingers.clear();
    // These windows belong to the page, which may close without a tap when its event ends.
    Entry.getController(UnclaimedItemListViewController)?.hideView();
    Entry.getController(BoardOrderViewController)?.hideView();
  }

  protected override onDestroy(): void {
    this.onInactive();
    this.page?.off('capture-start', null, this);
    this.timerManager.cancel(this.settling);
  }

  private addListeners(): void {
    this.addEventListener(TaskEvent.AddTaskItem, this.refreshSoon);
    this.addEventListener(TaskEvent.Replaced, (task) => {
      if (this.cardOf(task)) this.changes.swapped = task.taskType;
    });
    this.addEventListener(TaskEvent.UpdateTaskSaleTag, this.refreshSoon);
    this.addEventListener(BoardEvent.UpdateUnclaimedDisplayItem, this.refreshSoon);
    this.addEventListener(BoardEvent.RecycleItemEvent, this.refreshSoon);
    this.addEventListener(EventName.UNLOCK_NEW_ROOM_OBJECT, this.refreshSoon);
    this.addEventListener(EventName.UP_RES, ({ resourceType: type }) => {
      if (type === ResourceType.Star || type === ResourceType.CupStar) this.refreshSoon();
    });
    this.scope.add(counterChanged, (type) => {
      if (type === ResourceType.Star) this.refreshSoon();
    });
    this.addEventListener(TaskEvent.UpdateTaskView, ({ boardType, hasNewCompleteTask }) => {
      if (boardType !== this.boardType) return;
      if (!hasNewCompleteTask || this.isStripTappedOrDragged) return this.refreshSoon();
      this.refresh();
      this.track.scrollToFirstCard(taskPorts.isBeginner() ? 0 : SCROLL_TIME);
    });
    for (const name of featureEvents) {
      this.addEventListener(name, () => void this.refreshTempViews());
    }
    this.addEventListener(EventName.UP_PASSCARD_RES, ({ resourceType, isNotShowAnimation }) => {
      // The task pass has no entrance that the strip could scroll to. Its card moves into the
      // window by itself.
      if (resourceType !== ResourceType.MainBp && !isNotShowAnimation) this.tryScrollToLeft();
    });
    this.addEventListener(EventName.CHANGE_BOARD_NPC, () => {
      clearNpcCache();
      this.npcs.forgetOrdersExcept([]);
      for (const card of this.npcCards) card.showNpc();
    });
  }

  private get npcCards(): TaskBottom[] {
    return this.cards.stayingCards.filter((card) => card instanceof TaskBottom);
  }

  /** Called when the page of the board is shown. */
  onOpen(): void {
    // The player may now have reached the level from which the chosen NPCs give the orders, instead
    // of only the first NPC.
    for (const card of this.npcCards) card.replaceUninvitedNpc();
    this.refresh(false);
    if (isInstalledApp()) this.letNpcsGreet();
    this.track.scroll.scrollToLeft();
    void this.refreshTempViews();
  }

  /** The NPCs hop one after the other, as soon as the page has faded in. */
  private letNpcsGreet(): void {
    for (const [index, card] of this.npcCards.entries()) {
      this.delayCall(0.2 + index * 0.1, () => card.isLeaving || card.taskNPC.hop());
    }
  }

  async loadEntrancesAndRefresh(): Promise<void> {
    await this.refreshTempViews();
    if (!this.isActive()) return;
    // On a slow network, the curtain may have opened before everything was loaded. Then the player
    // sees the change, so it is animated.
    this.refresh(!Entry.getController(AnimationViewController)?.curtainAnimating());
  }

  // ---- delivering ----

  findAimedCard(touch: Point, touchedCard: BaseTaskBottom): BaseTaskBottom {
    return this.aimedTaps.findAimedCard(touch, touchedCard) ?? touchedCard;
  }

  /**
   * Delivers an order. If it needs items from the warehouse, asks the player first. Returns whether
   * the order was delivered.
   */
  async onCompleteButtonHandle(task: BaseTask): Promise<boolean> {
    const storedNow = () => TaskManager.instance.warehouseItemsToDeliver(task, this.boardType);
    const stored = storedNow();
    if (stored.length > 0) {
      const question = Entry.require(BoardOrderViewController);
      if (!(await question.tryTakeItemFromWareHouse(storedNow)) || !this.isValid()) return false;
    }
    const card = this.cards.cardOf(task);
    if (!card) return false;
    this.pile.setSpread(false);
    // The delivery notifies the strip before it returns. By then, the card must be marked as
    // leaving.
    card.isLeaving = true;
    const delivery = TaskManager.instance.deliver(
      task,
      this.boardType,
      card.rewardFlightStart,
      stored,
    );
    if (!delivery) {
      card.isLeaving = false;
      this.refresh();
      return false;
    }
    this.changes.hasDelivered = true;
    this.cards.dismiss(card, card.deliveryTime);
    this.track.keepInSight(card);
    callSafely('Showing a delivery', () => {
      PlatformManager.instance.platform.vibrate(VibrateType.Medium);
      card.playDelivery();
      showDelivery(delivery, card);
    });
    return true;
  }

  // ---- the contents of the strip ----

  /** Creates the entrances and trailing views that are valid now, and removes the others. */
  async refreshTempViews(): Promise<void> {
    const checks = Promise.all([
      this.entrances.updateFeatureViews(),
      this.trailing.updateFeatureViews(),
    ]);
    for (const card of this.cards.stayingCards) card.refreshRewards();
    this.refreshSoon();
    await checks;
  }

  /**
   * Refreshes the strip before the next frame is drawn, not at once, because a single action such
   * as a delivery may report many changes. Does nothing while the strip is hidden.
   */
  private refreshSoon(): void {
    if (this.isStale || !this.isActive()) return;
    this.isStale = true;
    this.delayCall(0, () => this.isStale && this.refresh());
  }

  /**
   * Called when the pile of events opens or closes. When it closes, a player who has scrolled past
   * it still sees the same orders.
   */
  private refreshAfterPileChange(isSpread: boolean): void {
    const { track } = this;
    const { scroll, leadingWidth } = track;
    const { x } = scroll.offset;
    if (isSpread || x === 0) {
      this.refresh();
      return;
    }
    const places = track.visiblePositions();
    this.refresh(false);
    scroll.scrollTo({ x: x + track.leadingWidth - leadingWidth });
    for (const [part, place] of places) {
      if (track.includes(part) || this.pile.includes(part)) part.slideFromScreenPosition(place);
    }
  }

  refresh(animated = true): void {
    this.isStale = false;
    if (!this.isStripTappedOrDragged) this.updateAndArrangeStrip(animated);
    for (const view of [...this.tempViews, ...this.lastViews]) {
      if (view.isPlaced) callSafely('Refreshing a view of the strip', () => view.updateView());
    }
    for (const card of this.cards.stayingCards)
      callSafely('Refreshing an order card', () => card.updateView(animated));
    this.highlightNextStep();
  }

  /** The strip's own buttons and the entrances of live events. */
  get tempViews(): StripView[] {
    return [...this.buttons.views, ...this.entrances.views];
  }
  /** The views after the orders. */
  get lastViews(): StripView[] {
    return this.trailing.views;
  }

  refreshAndScrollTo(card: BaseTaskBottom): void {
    this.refresh();
    if (!this.isStripTappedOrDragged) this.track.scrollToCard(card);
  }

  private updateAndArrangeStrip(animated: boolean): void {
    const { cards, track } = this;
    const tasks = TaskManager.instance.getSortAllDoingTasks(this.boardType);
    this.npcs.forgetOrdersExcept(tasks.map(({ markStr }) => markStr));
    const { added } = cards.updateCards(tasks, animated);
    if (animated) this.letCardsAppearInTurn(added);
    this.changes.cards.push(...added.map(({ task }) => task));

    const events = this.hideUnavailableViews(this.entrances.views, animated);
    const wanted = entranceToShow.event && this.entrances.viewOfEvent(entranceToShow.event);
    if (wanted && this.isActive()) {
      this.pile.tryRevealOnTop(wanted);
      entranceToShow.event = null;
    }
    const seen = this.pile.updatePile(events);
    const hidden = events.filter((view) => !seen.includes(view));
    const leading = [...this.hideUnavailableViews(this.buttons.views, animated), ...seen];
    const columns = this.places.assignColumns(leading, !animated);
    const trailing = this.hideUnavailableViews(this.lastViews, animated);
    const isMoved = track.placeParts({ leading, columns, cards: cards.all, trailing }, animated);
    // A player who has swapped an order wants to see the new one.
    const successor = added.find(({ task }) => task.taskType === this.changes.swapped);
    if (successor) track.scrollToCard(successor);
    const pile = seen[0]?.node;
    if (pile) for (const view of hidden) view.foldInto(pile, animated);
    const prompt = this.parts.task_no_tasks;
    fade(prompt, tasks.length === 0 && cards.all.length === 0);
    prompt.x = Math.max(track.scroll.window.width / 2, track.leadingWidth + prompt.width / 2);
    if (isMoved || !animated || this.changes.hasDelivered) this.notifyWhenAtRest();
  }

  /** Call this before the new cards get their places. Each of them appears with a sound. */
  private letCardsAppearInTurn(cards: readonly BaseTaskBottom[]): void {
    for (const [index, card] of cards.entries()) {
      card.popInDelay = index * CARD_INTERVAL;
      this.delayCall(card.popInDelay, () =>
        playSoundIfPageUncovered(this, AudioPath.SFX_BLOCKERTREATBOX),
      );
    }
  }

  /**
   * Hides the views that can't be shown now, and returns the others. New views wait until no card
   * is disappearing, because they would take its room.
   */
  private hideUnavailableViews(views: readonly StripView[], animated: boolean): VisibleViews {
    const { isAnyLeaving } = this.cards;
    return views.filter((view) => {
      let isShown = false;
      callSafely(
        'Asking whether a view of the strip can be shown',
        () => (isShown = view.canShow()),
      );
      const isNew = !view.isPlaced && !view.isAnimating && !this.pile.includes(view);
      isShown &&= !isNew || !isAnyLeaving;
      if (!isShown) view.foldInto(view.node, animated);
      return isShown;
    });
  }

  /** Animates only one next step: the first order that can be delivered, or else a button. */
  private highlightNextStep(): void {
    const { stayingCards } = this.cards;
    const ready = stayingCards.find(({ task }) => task.checkTaskComplete());
    for (const card of stayingCards) card.isBestNextStep = card === ready;
    this.buttons.highlightNextStep(!ready);
    this.hasNextStep = this.buttons.canBuildOrClaim || ready !== undefined;
  }

  private notifyWhenAtRest(): void {
    const lastPopIn = Math.max(0, ...this.cards.all.map(({ popInDelay }) => popInDelay));
    this.timerManager.cancel(this.settling);
    this.settling = this.timerManager.delayCall(REST_DELAY + lastPopIn, () => {
      if (!this.isActive() || this.cards.isAnyLeaving) return;
      const { boardType, changes } = this;
      this.changes = noChanges();
      for (const task of changes.cards) if (this.cardOf(task)) stripHooks.cardShown.emit(task);
      if (this.parts.task_no_tasks.active) stripHooks.emptied.emit(boardType);
      stripHooks.settled.emit(boardType);
    });
  }

  /**
   * Whether a finger is tapping or dragging the strip. Until it is lifted, nothing in the strip may
   * move by itself. A finger that only rests there doesn't count.
   */
  private get isStripTappedOrDragged(): boolean {
    return [...this.fingers].some((finger) => finger.isTappingOrDragging);
  }

  private removeFingerAndRefreshIfUntouched(finger: TouchEvent): void {
    this.fingers.delete(finger);
    if (!this.isStripTappedOrDragged) this.refreshSoon();
  }

  private animateRandomNpc(): void {
    const seen = this.cards.stayingCards.filter((card) => card.isActive());
    const card = seen[random.integerBetween(0, seen.length - 1)];
    if (card instanceof TaskBottom) card.taskNPC.playIdle();
  }

  // ---- scrolling ----

  private showOrHideTapCatcher(): void {
    const isScrolling = this.distanceToScrollGoal !== 0;
    this.isWheeled &&= isScrolling;
    this.aimedTaps.showOrHideTapCatcher(isScrolling && !this.isWheeled);
  }

  get distanceToScrollGoal(): number {
    const { offset, goal } = this.track.scroll;
    return offset.x - goal.x;
  }

  bringIntoView(view: StripView): void {
    if (this.pile.tryRevealOnTop(view) && this.isActive()) this.refresh();
    this.tryScrollToLeft();
  }

  redirectTapsDuringSlide(): void {
    this.aimedTaps.redirectTapsFor(SLIDE);
  }

  /** Scrolls to the entrances, unless the player is touching the strip. */
  tryScrollToLeft(): void {
    const { scroll, leadingWidth } = this.track;
    if (!this.isActive() || this.isStripTappedOrDragged) return;
    if (scroll.offset.x > leadingWidth / 2) scroll.scrollToLeft(SCROLL_TIME);
  }

  /** Scrolls to the left end of the strip, and resolves when it is reached. */
  srollToLeft(): Promise<void> {
    this.track.scroll.scrollToLeft(SCROLL_TIME);
    return timers.sleep(SCROLL_TIME + 0.05);
  }

  // ---- for guides and events: positions are on the screen, and null if there is nothing ----

  cardOf(task: BaseTask): BaseTaskBottom | undefined {
    return this.cards.cardOf(task);
  }

  /**
   * Returns the entrance or trailing view that a feature has added, so that the feature can call
   * its methods.
   */
  viewOf<V extends StripView>(kind: StripViewKind<V>): V | undefined {
    return this.entrances.viewOf(kind) ?? this.trailing.viewOf(kind);
  }

  /**
   * If the node is part of an event's entrance, spreads the pile of these entrances, so that a
   * lesson can point at the node.
   */
  spreadEventPileFor(node: Node): void {
    const entrances = new Set(this.entrances.views.map((view) => view.node));
    for (let one: Node | null = node; one; one = one.parent) {
      if (entrances.has(one)) this.pile.setSpread(true);
    }
  }

  get unclaimedBtn(): UnclaimedItemButton {
    return this.buttons.unclaimedBtn;
  }

  /**
   * Returns where the box of unclaimed items will be when the strip has stopped scrolling. If the
   * box is hidden, returns where it will appear.
   */
  getUnclaimedBtnWorldPos(): Point {
    const { unclaimedBtn: button, parts, track, places } = this;
    const place = button.isPlaced
      ? button.node
      : track.positionInColumns(places.columnsAfterAdding(button), button);
    return parts.content.toWorld({ x: place.x + this.distanceToScrollGoal, y: place.y });
  }

  /**
   * Call this before items fly into the box of unclaimed items. It scrolls to the box, so that the
   * player sees where the items go. The box doesn't count the new items until the returned function
   * is called.
   */
  scrollToBoxAndDelayCount(unclaimedAmount: number): () => void {
    this.tryScrollToLeft();
    return this.unclaimedBtn.excludeFromCount(unclaimedAmount);
  }

  /** Returns the place of the button that leads from the board to building in the room. */
  getMagicViewWorldRect(): Rect | null {
    const { magicView } = this.buttons;
    return magicView.isPlaced ? magicView.getGuideRect() : null;
  }

  private get firstMainCard(): BaseTaskBottom | undefined {
    return this.cards.stayingCards.find(({ task }) => mainKinds.includes(task.taskType));
  }

  // For guides, "the first task" is the first main order, even if an order of a live event comes
  // before it.
  getFirstTaskWorldRect(): Rect | null {
    return this.firstMainCard?.getTaskRect() ?? null;
  }

  getFirstTaskCompleteBtnWorldPos(): Point | null {
    return this.firstMainCard?.completeBtnPoint ?? null;
  }

  /**
   * Whether the first order would take items out of the warehouse. The player is asked before that.
   */
  get firstOrderNeedsWareHouse(): boolean {
    const card = this.firstMainCard;
    return (
      !!card && TaskManager.instance.warehouseItemsToDeliver(card.task, this.boardType).length > 0
    );
  }

  /**
   * Delivers the first order for a guide, as a tap on its card would. Returns whether it was
   * delivered.
   */
  async noviceCompleteFirstTask(): Promise<boolean> {
    const card = this.firstMainCard;
    return card !== undefined && this.onCompleteButtonHandle(card.task);
  }
}

function isInstalledApp(): boolean {
  const host = PlatformManager.instance.platform.platformType();
  return host === PLATFORM_TYPE.ANDROID || host === PLATFORM_TYPE.IOS;
}

const noChanges = () => ({
  cards: [] as BaseTask[],
  hasDelivered: false,
  /** Type of the order that the player has just swapped. The new order has the same type. */
  swapped: null as TaskType | null,
});
