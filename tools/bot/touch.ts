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
import { forcedStep } from './follow-finger';
import type { AppHost } from './phone';
import { findPathOnTop, visibleNode, visibleNodes } from './visible-nodes';

export const FRAME = 1 / 30;
/** Seconds of the game in which what the player expects has to happen, also without a network. */
const TIMEOUT = 60;
/** For what needs the network, which may be gone for ten minutes. */
export const NETWORK_TIMEOUT = 1200;
/** Seconds between two looks at the screen. */
const GLANCE = 0.5;

/** Seconds for which a player looks at a price before the tap. */
const A_LOOK = 0.8;
/** Seconds from one tap to the next of a thumb that drums. */
const DRUMMING = { taps: 40, pause: [0.17, 0.45] } as const;
const PARTS = Array.from({ length: 40 }, (_, index) => index);

/** Buttons that get a player past any window; the better ones first. */
const usualButtons = [
  ...['agree_btn', 'again_btn', 'skip_btn', 'take_btn', 'go_btn', 'get_btn', 'green_btn'],
  ...['click_btn', 'ok_btn', 'close_btn', 'cancel_btn'],
];

/** With these a player turns down whatever comes. */
const refusals = ['close_btn', 'closeButton', 'cancel_btn', 'leave_btn'];

/** A path of node names, or a function that looks for the node. */
type Target = string | (() => Node | undefined);

/** What the bot wanted to tap never came. */
export class NotShownError extends Error {}

/** A guide has taken the screen: whatever the finger was about to do has to wait. */
export class InterruptedError extends Error {}

/** The bot's hand and eyes, for one run of the app. */
export class Touch {
  readonly finger: Finger;
  popupsPassed = 0;
  private readonly windows: ReadonlyMap<string, (touch: Touch) => unknown>;
  /** Windows being dealt with: a tap on a pop-up must not wait for that pop-up to go. */
  private depth = 0;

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

  /** Taps a node as soon as it is there and has come to rest. */
  async tap(target: Target, name = String(target)): Promise<void> {
    const look = typeof target === 'string' ? () => visibleNode(target) : target;
    const find = () => {
      // A lesson points at something, which must not scroll away under it.
      this.stopForGuide();
      return look() ?? searchStrip(look);
    };
    for (let time = 0; !find() && !this.isDead; time += GLANCE) {
      if (time > TIMEOUT) throw new NotShownError(`Nothing to tap: ${name}`);
      await this.glance();
      await this.handlePopups();
    }
    await this.awaitRequests();
    // A finger aims at what it has seen, and so at a strip that stands still.
    let node = scrollIntoSight(find());
    for (let offset = Number.NaN; offset !== stripOffset() && !this.isDead; ) {
      offset = stripOffset();
      this.wait(0.35);
      // What leaves in these frames lets the next begin only now.
      await this.awaitRequests();
      await this.handlePopups();
      node = scrollIntoSight(find());
    }
    // A window that is dealt with may close by itself; a card that changes its place is back at once.
    if (node || this.depth > 0 || this.isDead) this.tapNow(node);
    else await this.tap(target, name);
  }

  /** An entrance button of the columns, which may have to be unfolded first. */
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
    // The columns come a moment after the room, and a pop-up folds them again.
    await this.tap(() => visibleNode(name) ?? unfoldTo('left') ?? unfoldTo('right'), name);
  }

  /** An event before the orders; a tap on the pile of them spreads it out. */
  async tapEvent(path: string): Promise<void> {
    await this.handlePopups();
    const pile = visibleNode('event_pile');
    if (pile) {
      this.tapNow(pile);
      this.wait(0.5);
    }
    await this.tap(path);
  }

  /** Its button closes it where a thumb that drummed has left it open. */
  async openDrawer(): Promise<void> {
    await this.handlePopups();
    if (!visibleNode('drawer_close')) await this.tap('drawer_btn');
  }

  /** Uses or closes the windows that have opened by themselves, also in the middle of a move. */
  async handlePopups(): Promise<void> {
    while (this.depth === 0 && this.hasPopup() && !this.isDead) {
      this.popupsPassed++;
      await this.waitUntil(() => !this.hasPopup(), NETWORK_TIMEOUT);
      // The next one may follow after a breath.
      await this.glance();
    }
  }

  tapNow(place: Place | null | undefined): void {
    this.stopForGuide();
    if (place instanceof Node && isDeliberate(place)) this.wait(A_LOOK);
    if (place) this.finger.tap(place);
  }

  /**
   * Taps on where the finger is, or anywhere, for some seconds and as quickly as a bored player. The
   * first tap is meant, so it costs nothing.
   */
  async tapRapidly(): Promise<void> {
    const { width, height } = stage.size;
    const part = () => (this.bot.pick(PARTS) ?? 0) / PARTS.length;
    const anywhere = () => ({ x: width * part(), y: height * part() });
    let place = this.bot.pick([anywhere(), this.finger.lastPoint]) ?? anywhere();
    while (isDeliberate(listenersAt(stage.root, place)[0])) place = anywhere();
    for (let taps = 0; taps < DRUMMING.taps && !this.isDead; taps++) {
      this.finger.tap(place);
      const [shortest, longest] = DRUMMING.pause;
      // Down and up have taken a frame together.
      this.wait(shortest + (longest - shortest) * part() - FRAME);
      await this.awaitRequests();
    }
  }

  wait(seconds: number): void {
    for (let time = 0; time < seconds; time += FRAME) clock.step(FRAME);
  }

  /** Waits, and deals with each window that comes up meanwhile. */
  async waitUntil(condition: () => unknown, patience = TIMEOUT): Promise<void> {
    for (let time = 0; !this.isDead && !condition(); time += GLANCE) {
      if (time > patience) throw new Error(`The bot waits for ever: ${condition}`);
      // Right after the condition was asked: the window that comes next may be the one that is waited for.
      if (time > 0) await this.dealWithWindow();
      if (!this.isDead) await this.glance();
    }
  }

  private async dealWithWindow(): Promise<void> {
    if (this.bot.temperament.isContrary) this.tapOutsideWindow();
    const first = this.bot.temperament.declines && isPopupShowing() ? refusals : [];
    const path = findPathOnTop([...first, ...this.windows.keys(), ...usualButtons]);
    if (!path) return;
    const handle = this.windows.get(path);
    if (handle) await this.atWindow(handle);
    else if (!isHarmless(visibleNode(path))) this.tapNow(visibleNode(path));
  }

  /** Waits for a window that was asked for, which a bad network may keep from coming. */
  async waitForWindow(path: string): Promise<void> {
    const end = this.bot.world.now + TIMEOUT * 1000;
    await this.waitUntil(() => visibleNode(path) || this.bot.world.now > end, NETWORK_TIMEOUT);
    if (!visibleNode(path) && !this.isDead) throw new NotShownError(`No window: ${path}`);
  }

  // ---- the board in front ----

  select(grid: GameBoardGrid): void {
    const place = this.uncover(grid);
    if (boardView().selectItem !== grid) this.finger.tap(place);
  }

  /** Selects the cell, and taps it once more. */
  useItem(grid: GameBoardGrid): void {
    const { item } = grid;
    this.select(grid);
    // The first tap can have used the item already.
    if (grid.item === item) this.finger.tap(this.uncover(grid));
  }

  /** To another cell, or to the node of that name. */
  drag(grid: GameBoardGrid, to: GameBoardGrid | string): void {
    this.finger.drag(this.uncover(grid), typeof to === 'string' ? to : pointOf(to), 0.1);
  }

  /** Pushes the bubbles aside that float over a cell. */
  private uncover(grid: GameBoardGrid): Point {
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

  private async atWindow(work: (touch: Touch) => unknown): Promise<void> {
    this.depth++;
    try {
      await work(this);
    } finally {
      this.depth--;
    }
  }

  /**
   * Beside a window is its mask, which may close it but lets nothing through. Beside the collection is
   * nothing.
   */
  private tapOutsideWindow(): void {
    if (!hasWindow() || visibleNode('atlas_view')) return;
    this.tapNow(this.bot.pick([undefined, { x: 8, y: 700 }, { x: 375, y: 30 }]));
  }

  private stopForGuide(): void {
    if (forcedStep()) throw new InterruptedError();
  }

  /** Lets files and replies arrive. */
  private async awaitRequests(): Promise<void> {
    do await new Promise((resolve) => setImmediate(resolve));
    while (this.host.isBusy);
  }

  /** Half a second, in which the game can also go on with what it waits for. */
  async glance(): Promise<void> {
    await this.awaitRequests();
    this.wait(GLANCE);
    this.stopForGuide();
  }
}

/** News of the session or of a payment, which never waits for a good moment. */
export const isAtDialog = (): boolean => visibleNode('common_view') !== undefined;
/** What the player sees has come by itself. */
const isPopupShowing = (): boolean => Boolean(Entry.getController(PopupJudge)?.showing);
const isDeliberate = (node: Node | undefined): boolean =>
  node?.getComponent(Button)?.deliberate ?? false;

const isWithin = (node: Node | null | undefined, ...views: readonly string[]): boolean =>
  !!node && (views.includes(node.name) || isWithin(node.parent, ...views));

const isInStrip = (node: Node | undefined): boolean => isWithin(node, 'task_view');

/** There a button may have a usual name, but it is in nobody's way. */
const isHarmless = (node: Node | undefined): boolean =>
  isWithin(node, 'task_view', 'main_bp_achieve_task_view');

/** With many events the strip is several screens long, and shows only the cards that are near. */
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

/** For a window's files or for the server: the loading indicator takes all touches meanwhile. */
export const isGameWaiting = (): boolean =>
  !!Entry.getManager(ViewManager)?.hadViewOpening ||
  visibleNodes('waiting').some((node) => node.getComponent(TouchBlocker));

/** The curtain has come and gone, wherever the player stands now: the way can fail. */
export async function waitForBoardChange(touch: Touch): Promise<void> {
  touch.wait(0.1);
  await touch.waitUntil(() => !Entry.getController(AnimationViewController)?.curtainAnimating());
  touch.wait(1);
  await touch.waitUntil(() => !hasWindow());
}

export function boardView(): GameBoardView {
  const view = GameBoardView.getCurBoard() ?? GameBoardView.findByType(BoardType.MAIN);
  if (!view) throw new Error('No board is on the screen.');
  return view;
}

const pointOf = (grid: GameBoardGrid): Point => boardView().toScreen(grid.center);
