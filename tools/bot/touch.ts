import { PopupJudge } from '../../src/activities/popups/popup-judge';
import { BoardType } from '../../src/board/model/game-board-define';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import { GameBoardView } from '../../src/board/view/game-board-view';
import { Entry } from '../../src/core/entry';
import {
  Button,
  clock,
  listenersAt,
  Node,
  type Point,
  ScrollView,
  stage,
  TouchBlocker,
} from '../../src/engine';
import { Finger, type Place } from '../../src/engine/host/node/finger';
import { Screen } from '../../src/engine/host/node/open-screen';
import { ViewManager } from '../../src/ui';
import { AnimationViewController } from '../../src/ui/curtain/animation-view-controller';
import type { Bot, BotFeature } from './feature';
import { forcedStep } from './follow-guide';
import type { AppHost } from './phone';
import { findPathOnTop, visibleNode, visibleNodes } from './visible-nodes';

export const FRAME = 1 / 30;
/**
 * How long the bot waits for something that must appear even without a network, in seconds of the
 * game's time.
 */
const TIMEOUT = 60;
/** Seconds to wait for things that need the network, which can be gone for ten minutes. */
export const NETWORK_TIMEOUT = 1200;
/** Seconds between two looks at the screen. */
const GLANCE = 0.5;

/**
 * Seconds for which the bot looks at a price before it taps. The game ignores taps in the first 0.8
 * seconds. Frames don't end exactly then, so the bot waits a little longer.
 */
const PRICE_LOOK = 1;
/**
 * For quick taps at one point: their number, and the shortest and longest time from one to the
 * next, in seconds.
 */
const RAPID_TAPS = { taps: 40, pause: [0.17, 0.45] } as const;
const PARTS = Array.from({ length: 40 }, (_, index) => index);

/** Buttons that get the player past any window. The better choices come first. */
const usualButtons = [
  ...['agree_btn', 'again_btn', 'skip_btn', 'take_btn', 'go_btn', 'get_btn', 'green_btn'],
  ...['click_btn', 'ok_btn', 'close_btn', 'cancel_btn'],
];

/** Buttons with which a player declines what a window offers. */
const refusals = ['close_btn', 'closeButton', 'cancel_btn', 'leave_btn'];

/** A path of node names, or a function that looks for the node. */
type Target = string | (() => Node | undefined);

/** The node that the bot wanted to tap didn't appear. */
export class NotShownError extends Error {}

/** A guide has blocked the screen, so the finger can't finish what it was doing. */
export class InterruptedError extends Error {}

/** Finds things on the screen and touches them, during one run of the app. */
export class Touch {
  readonly finger: Finger;
  popupsPassed = 0;
  private readonly windows: ReadonlyMap<string, (touch: Touch) => unknown>;
  /**
   * Number of windows that the bot is handling at the moment. While there are any, a tap doesn't
   * wait until all pop-ups are closed, because the tap may be meant for one of them.
   */
  private windowsInHand = 0;

  constructor(
    private readonly host: AppHost,
    private readonly features: readonly BotFeature[],
    readonly bot: Bot,
  ) {
    this.finger = new Finger(new Screen(host));
    this.windows = new Map(features.flatMap(({ windows = {} }) => Object.entries(windows)));
  }

  get isDead(): boolean {
    return this.host.isDead;
  }

  /** Taps a node as soon as it is visible and stands still. */
  async tap(target: Target, name = String(target)): Promise<void> {
    const look = typeof target === 'string' ? () => visibleNode(target) : target;
    const find = () => {
      // Stops if a lesson is pointing at something, because the search below could scroll its
      // target out of sight.
      this.stopForGuide();
      return look() ?? searchStrip(look);
    };
    for (let time = 0; !find() && !this.isDead; time += GLANCE) {
      if (time > TIMEOUT)
        throw new NotShownError(`What should be tapped has not appeared: ${name}`);
      await this.waitHalfSecond();
      await this.handlePopups();
    }
    await this.awaitRequests();
    // People tap where they have seen something. So the strip of order cards must stand still
    // first.
    let node = scrollIntoSight(find());
    for (let isStill = false; !isStill && !this.isDead; ) {
      const offset = stripOffset();
      this.wait(0.35);
      // A window may have closed during this wait, and the next one only begins to load then.
      await this.awaitRequests();
      await this.handlePopups();
      // If the strip has scrolled away by itself, the bot scrolls back and then waits again.
      isStill = stripOffset() === offset;
      node = scrollIntoSight(find());
      isStill &&= stripOffset() === offset;
    }
    // If the node has disappeared while the bot handles a window, that window may have closed by
    // itself, and no tap is needed. Otherwise, a card may just be changing its place, so the bot
    // looks for it again.
    if (node || this.windowsInHand > 0 || this.isDead) this.tapNow(node);
    else await this.tap(target, name);
  }

  /**
   * Taps an entrance in one of the columns beside the room. The column may have to be unfolded
   * first.
   */
  async tapEntrance(id: number): Promise<void> {
    const name = `entrance_${id}`;
    const unfoldTo = (side: string) => {
      const more = visibleNode(`${side}_btn_list/btn_list/list_direction`);
      for (let taps = 0; more && taps < 2 && !visibleNode(name); taps++) {
        this.tapNow(more);
        this.wait(0.3);
      }
      return visibleNode(name);
    };
    await this.handlePopups();
    // Searches until the entrance is visible: the columns appear a moment after the room, and a
    // pop-up folds them again.
    await this.tap(() => visibleNode(name) ?? unfoldTo('left') ?? unfoldTo('right'), name);
  }

  /**
   * Taps a live event whose card is in the strip, in front of the order cards. If these events lie
   * in a pile, a first tap spreads them out.
   */
  async tapLiveEvent(path: string): Promise<void> {
    await this.handlePopups();
    const pile = visibleNode('event_pile');
    if (pile) {
      this.tapNow(pile);
      this.wait(0.5);
    }
    await this.tap(path);
  }

  /**
   * Opens the drawer, unless accidental taps have left it open. In that case, the button would
   * close it.
   */
  async openDrawer(): Promise<void> {
    await this.handlePopups();
    if (!visibleNode('drawer_close')) await this.tap('drawer_btn');
  }

  /**
   * Uses or closes all windows that have opened by themselves. That can also be necessary in the
   * middle of a move.
   */
  async handlePopups(): Promise<void> {
    while (this.windowsInHand === 0 && this.hasPopup() && !this.isDead) {
      this.popupsPassed++;
      await this.handleWindowsUntil(() => !this.hasPopup(), NETWORK_TIMEOUT);
      // The next pop-up may open after a short moment.
      await this.waitHalfSecond();
    }
  }

  tapNow(place: Place | null | undefined): void {
    this.stopForGuide();
    if (place instanceof Node && isDeliberate(place)) this.wait(PRICE_LOOK);
    if (place) this.finger.tap(place);
  }

  /**
   * Taps the same point rapidly for some seconds, as a bored player does. The point is random, or
   * the one that the finger touched last. Buttons that cost something are avoided, because the game
   * can't recognise the first tap as accidental.
   */
  async tapRapidly(): Promise<void> {
    const { width, height } = stage.size;
    const part = () => (this.bot.pick(PARTS) ?? 0) / PARTS.length;
    const anywhere = () => ({ x: width * part(), y: height * part() });
    let place = this.bot.pick([anywhere(), this.finger.lastPoint]) ?? anywhere();
    while (isDeliberate(listenersAt(stage.root, place)[0])) place = anywhere();
    for (let taps = 0; taps < RAPID_TAPS.taps && !this.isDead; taps++) {
      this.finger.tap(place);
      const [shortest, longest] = RAPID_TAPS.pause;
      // The tap itself has already taken one frame.
      this.wait(shortest + (longest - shortest) * part() - FRAME);
      await this.awaitRequests();
    }
  }

  wait(seconds: number): void {
    for (let time = 0; time < seconds; time += FRAME) clock.runFrame(FRAME);
  }

  /** Waits until the condition is true, and handles each window that opens meanwhile. */
  async handleWindowsUntil(condition: () => unknown, patience = TIMEOUT): Promise<void> {
    for (let time = 0; !this.isDead && !condition(); time += GLANCE) {
      if (time > patience)
        throw new Error(`After ${patience} s, this is still not true: ${condition}`);
      // Windows are handled only right after a check of the condition, because the next window may
      // be the one that the condition waits for.
      if (time > 0) await this.handleTopWindow();
      if (!this.isDead) await this.waitHalfSecond();
    }
  }

  private async handleTopWindow(): Promise<void> {
    if (this.bot.temperament.isContrary) this.tapOutsideWindow();
    const first = this.bot.temperament.declines && isPopupShowing() ? refusals : [];
    const path = findPathOnTop([...first, ...this.windows.keys(), ...usualButtons]);
    if (!path) return;
    const handle = this.windows.get(path);
    if (handle) await this.runWithoutPopupHandling(handle);
    else if (!isHarmless(visibleNode(path))) this.tapNow(visibleNode(path));
  }

  /**
   * Waits for a window that the player has opened. Fails if a bad network keeps it from opening.
   */
  async waitForWindow(path: string): Promise<void> {
    const end = this.bot.world.now + TIMEOUT * 1000;
    await this.handleWindowsUntil(
      () => visibleNode(path) || this.bot.world.now > end,
      NETWORK_TIMEOUT,
    );
    if (!visibleNode(path) && !this.isDead)
      throw new NotShownError(`The window ${path} has not opened.`);
  }

  // ---- the board in front ----

  selectCell(grid: GameBoardGrid): void {
    const place = this.pushBubblesAside(grid);
    if (boardView().selectItem !== grid) this.finger.tap(place);
  }

  /** Selects the cell and taps it again, which uses its item. */
  useItem(grid: GameBoardGrid): void {
    const { item } = grid;
    this.selectCell(grid);
    // The first tap may already have used the item.
    if (grid.item === item) this.finger.tap(this.pushBubblesAside(grid));
  }

  /** Drags the cell's item to another cell, or to the node with this name. */
  drag(grid: GameBoardGrid, to: GameBoardGrid | string): void {
    this.finger.drag(this.pushBubblesAside(grid), typeof to === 'string' ? to : pointOf(to), 0.1);
  }

  /** Pushes away the bubbles that float over a cell. Returns the cell's position on the screen. */
  private pushBubblesAside(grid: GameBoardGrid): Point {
    const { boardData, bubbleLayer } = boardView();
    const isCovered = ({ center }: GameBoardGrid) => bubbleLayer.hitTest(center) !== null;
    while (isCovered(grid) && !this.isDead) {
      const aside = boardData.gameBoard.boardGrids.find((one) => !one.freeItem && !isCovered(one));
      if (!aside) break;
      this.finger.drag(pointOf(grid), pointOf(aside), 0.1);
    }
    return pointOf(grid);
  }

  private hasPopup(): boolean {
    return (
      isPopupShowing() || isAtDialog() || this.features.some((feature) => feature.hasPopup?.())
    );
  }

  private async runWithoutPopupHandling(work: (touch: Touch) => unknown): Promise<void> {
    this.windowsInHand++;
    try {
      await work(this);
    } finally {
      this.windowsInHand--;
    }
  }

  /**
   * Taps next to a window. The window's mask may close it, but doesn't let the tap through. The
   * collection is left out, because it has no mask.
   */
  private tapOutsideWindow(): void {
    if (!hasWindow() || visibleNode('atlas_view')) return;
    this.tapNow(this.bot.pick([undefined, { x: 8, y: 700 }, { x: 375, y: 30 }]));
  }

  private stopForGuide(): void {
    if (forcedStep()) throw new InterruptedError();
  }

  /** Waits for all files and replies that the game has asked for. */
  private async awaitRequests(): Promise<void> {
    do await new Promise((resolve) => setImmediate(resolve));
    while (this.host.isBusy);
  }

  /**
   * Waits for the files and replies that the game has asked for, and then lets half a second pass.
   */
  async waitHalfSecond(): Promise<void> {
    await this.awaitRequests();
    this.wait(GLANCE);
    this.stopForGuide();
  }
}

/**
 * Whether a dialog about the session or a payment is open. Such dialogs can appear at any moment.
 */
export const isAtDialog = (): boolean => visibleNode('common_view') !== undefined;
/** Whether the player sees a window that has opened without a tap. */
const isPopupShowing = (): boolean => Boolean(Entry.getController(PopupJudge)?.showing);
const isDeliberate = (node: Node | undefined): boolean =>
  node?.getComponent(Button)?.deliberate ?? false;

const isWithin = (node: Node | null | undefined, ...views: readonly string[]): boolean =>
  !!node && (views.includes(node.name) || isWithin(node.parent, ...views));

const isInStrip = (node: Node | undefined): boolean => isWithin(node, 'task_view');

/**
 * Whether the node belongs to a part of the screen that never gets in the player's way. Its buttons
 * may have the same names as those that close a window.
 */
const isHarmless = (node: Node | undefined): boolean =>
  isWithin(node, 'task_view', 'main_bp_achieve_task_view');

/**
 * Scrolls through the strip of order cards until the node is found. With many live events, the
 * strip is several screens long, and contains only the cards that are nearly visible.
 */
function searchStrip(look: () => Node | undefined): Node | undefined {
  const scroll = visibleNode('task_view')?.component(ScrollView);
  if (!scroll || hasWindow()) return undefined;
  const start = { ...scroll.offset };
  for (let x = 0; x < (scroll.content?.width ?? 0); x += scroll.window.width) {
    scroll.scrollTo({ x, y: start.y });
    const node = look();
    if (node) return node;
  }
  scroll.scrollTo(start);
  return undefined;
}

const stripOffset = (): number => visibleNode('task_view')?.component(ScrollView).offset.x ?? 0;

function scrollIntoSight(node: Node | undefined): Node | undefined {
  if (node && isInStrip(node)) visibleNode('task_view')?.component(ScrollView).scrollToNode(node);
  return node;
}

export const hasWindow = (): boolean => (Entry.getManager(ViewManager)?.showingMaskCount ?? 0) > 0;

/**
 * Whether the game waits for a window's files or for the server. Meanwhile, the loading indicator
 * blocks all touches.
 */
export const isGameLoading = (): boolean =>
  !!Entry.getManager(ViewManager)?.hadViewOpening ||
  visibleNodes('waiting').some((node) => node.getComponent(TouchBlocker));

/**
 * Waits until the curtain has opened again. The player may still be on the old board, because the
 * change can fail.
 */
export async function waitForEndOfBoardChange(touch: Touch): Promise<void> {
  touch.wait(0.1);
  await touch.handleWindowsUntil(
    () => !Entry.getController(AnimationViewController)?.curtainAnimating(),
  );
  touch.wait(1);
  await touch.handleWindowsUntil(() => !hasWindow());
}

export function boardView(): GameBoardView {
  const view = GameBoardView.getCurBoard() ?? GameBoardView.findByType(BoardType.MAIN);
  if (!view) throw new Error('No board is on the screen.');
  return view;
}

const pointOf = (grid: GameBoardGrid): Point => boardView().toScreen(grid.center);
