import { launch } from '../../src/app/launch';
import { BoardController } from '../../src/board/model/board-controller';
import { BoardType } from '../../src/board/model/game-board-define';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import { GameBoardView } from '../../src/board/view/game-board-view';
import { Entry } from '../../src/core/entry';
import { clock, type Node, type Point, stage } from '../../src/engine';
import { Finger, type Place } from '../../src/engine/host/node/finger';
import { Screen } from '../../src/engine/host/node/open-screen';
import { PlayerManager } from '../../src/player/player-manager';
import { RoomInfoProvider } from '../../src/rooms/model/room-info-provider';
import { roomPuzzles } from '../../src/rooms/puzzle/room-puzzles';
import { RoomViewController } from '../../src/rooms/room-view-controller';
import { TaskView } from '../../src/tasks/task-view';
import { MainUI, ViewManager } from '../../src/ui';
import { difference, owned } from './books';
import { allSeen, seen, seenOnTop } from './eyes';
import { dispatch, type Move, type MoveTable } from './moves';
import { AppHost, type Phone } from './phone';
import type { PlayedGame } from './played-game';

const FRAME = 1 / 30;
/** Seconds of the game in which what the player expects has to happen, also without a network. */
const PATIENCE = 60;
const LONG_PATIENCE = 1200;

/** Buttons by which a player gets on, whatever comes up; the better ones first. */
const waysOn = [
  ...['agree_btn', 'again_btn', 'skip_btn'],
  ...[
    'take_btn',
    'go_btn',
    'get_btn',
    'green_btn',
    'ok_btn',
    'wait_btn',
    'close_btn',
    'cancel_btn',
  ],
];

/** The whole game on a screen, played by touch alone. */
export class ScreenGame implements PlayedGame {
  readonly frame = FRAME;
  private host!: AppHost;
  private finger!: Finger;
  private tries = 0;

  constructor(private readonly phone: Phone) {}

  get isDead(): boolean {
    return this.host?.isDead ?? true;
  }
  get isWaiting(): boolean {
    return this.host?.isBusy ?? false;
  }

  async open(): Promise<void> {
    this.kill();
    // What was waiting for the end of a motion or a view still hears of it.
    clock.step(0);
    await new Promise((resolve) => setImmediate(resolve));
    const host = new AppHost(this.phone);
    this.host = host;
    this.finger = new Finger(new Screen(host));
    let failure: unknown = null;
    launch(host).catch((error) => {
      failure = error;
    });
    await this.until(() => {
      if (failure) throw failure;
      return seen('tab_bar') && !seen('story_view');
    }, LONG_PATIENCE);
    // Orders come when there is somebody to see them.
    await this.goToBoard();
  }

  kill(): void {
    this.host?.kill();
    Entry.instance?.destroy();
    stage.root.getComponent(MainUI)?.destroy();
    stage.root.destroyAllChildren();
  }

  sleep(): void {
    this.host.events.emit('hide');
  }
  wake(): void {
    this.host.events.emit('show');
  }

  async ready(): Promise<void> {
    // Puzzles that were cut short by a bad line come again with the next start.
    const isReady = () => !hasWindow() && (!roomPuzzles.hasUnfinishedPuzzle || seen('tab_bar'));
    if (isReady()) return;
    await this.until(isReady);
    // A window takes a moment to go.
    this.wait(0.5);
  }

  async perform(move: Move): Promise<boolean> {
    if (move.kind === 'build' || move.kind === 'nextRoom') await this.goHome();
    else await this.goToBoard();
    // A page may have something to say when it opens.
    await this.ready();
    const before = owned();
    await dispatch(this.acts, move);
    return !hasWindow() || difference(owned(), before).size > 0;
  }

  /** What the player sees now, for those who wonder what went wrong. */
  async savePicture(path: string): Promise<void> {
    this.host.isWatched = true;
    stage.measure();
    await new Screen(this.host).savePicture(path);
    this.host.isWatched = false;
  }

  // ---- what a finger does for each move ----

  private readonly acts: MoveTable<Promise<void>> = {
    tap: async ({ grid }) => {
      const { item } = grid;
      this.choose(grid);
      // A tap can open something that asks first.
      if (grid.item === item) this.finger.tap(this.reach(grid));
    },
    openBox: async ({ grid }) => {
      this.choose(grid);
      this.finger.tap(this.reach(grid));
    },
    drag: async ({ grid, to }) => void this.finger.drag(this.reach(grid), pointOf(to), 0.1),
    store: async ({ grid }) => void this.finger.drag(this.reach(grid), 'ware_house_entry', 0.1),
    sell: async ({ grid }) => {
      const { item } = grid;
      this.choose(grid);
      await this.tap(() => seen('sale') ?? seen('sale_small') ?? seen('drop'));
      this.wait(0.5);
      if (grid.item === item) await this.tap(() => seen('sell_btn'));
    },
    takeBack: async ({ slot }) => {
      await this.tap(() => seen('ware_house_entry'));
      const index = PlayerManager.instance.userData.unclaimedData.wareHouseDatas.indexOf(slot);
      await this.tap(() => seen('shelf')?.children[index]);
      await this.tap(() => seen('close_btn'));
      await this.until(() => !slot.itemData);
    },
    claim: async ({ itemId }) => {
      const { unclaimedItemData: box } = PlayerManager.instance.userData.unclaimedData;
      const count = box.countOf(itemId);
      await this.tap(() => seen('unclaimed_item_btn'));
      this.wait(0.5);
      const { datas } = box;
      const row = datas.findIndex((one) => one.itemId === itemId);
      if (box.countOf(itemId) === count) await this.tap(() => allSeen('unclaimed_item')[row]);
      await this.until(() => {
        if (!seen('unclaimed_item_list_view')) return true;
        this.finger.tap({ x: 375, y: 40 });
        return false;
      });
      if (!this.isDead && box.countOf(itemId) === count)
        throw new Error(`Thing ${itemId} stays in its box.`);
    },
    freeBubble: async ({ bubble }) => {
      // It may still be on its way there.
      this.wait(1);
      this.finger.tap(GameBoardView.of(BoardType.MAIN)!.toScreen(bubble.position));
      await this.tap(() => seen('unlock_free'));
    },
    deliver: async ({ task }) => {
      // Stalls that have just become ready still change their places.
      this.wait(0.6);
      const stall = () => TaskView.seen?.stallOf(task)?.node;
      await this.tap(() => (stall()?.activeInHierarchy ? stall() : undefined));
    },
    build: async ({ objectId }) => {
      const { length } = RoomInfoProvider.mainRoom.builtObjectIds;
      await this.until(() => {
        const view = Entry.getController(RoomViewController)?.view;
        const { x, y } = view?.getRoomObjectAnchorPosition(objectId) ?? { x: 0, y: 0 };
        this.finger.tap({ x, y: y + 52 });
        return RoomInfoProvider.mainRoom.builtObjectIds.length > length;
      });
    },
    refill: async () => {
      await this.tap(() => seen('power_layer'));
      await this.tap(() => seen('free_btn') ?? seen('diamond_btn'));
    },
    nextRoom: async () => {
      const { roomId } = RoomInfoProvider.mainRoom;
      // Its pictures may have to come over a bad line.
      const isThere = () => RoomInfoProvider.mainRoom.roomId !== roomId;
      await this.until(isThere, LONG_PATIENCE);
    },
  };

  // ---- ways ----

  private goToBoard(): Promise<void> {
    return this.go('items/board', () => BoardController.inBoard && !seen('tab_bar'));
  }

  private goHome(): Promise<void> {
    return this.go('back_btn', () => seen('tab_bar') && seen('room_view'));
  }

  private async go(door: string, isThere: () => unknown): Promise<void> {
    if (isThere()) return;
    await this.until(() => {
      if (isThere()) return true;
      this.touch(seen(door));
      return false;
    });
    // The page still comes to rest.
    this.wait(0.6);
  }

  private choose(grid: GameBoardGrid): void {
    const place = this.reach(grid);
    if (GameBoardView.of(BoardType.MAIN)?.selectItem !== grid) this.finger.tap(place);
  }

  /** Bubbles that float over a cell are pushed aside first. */
  private reach(grid: GameBoardGrid): Point {
    const view = GameBoardView.of(BoardType.MAIN)!;
    const { boardGrids } = view.boardData.gameBoard;
    const isCovered = ({ center }: GameBoardGrid) => view.bubbleLayer.hitTest(center) !== null;
    while (isCovered(grid)) {
      const aside = boardGrids.find((one) => !one.freeItem && !isCovered(one));
      if (!aside) break;
      this.finger.drag(pointOf(grid), pointOf(aside), 0.1);
    }
    return pointOf(grid);
  }

  /** Taps something as soon as it is there. */
  private async tap(find: () => Node | undefined): Promise<void> {
    for (let time = 0; !find() && time < PATIENCE; time += 0.5) await this.look();
    this.wait(0.35);
    this.touch(find());
  }

  private touch(place: Place | null | undefined): void {
    if (place) this.finger.tap(place);
  }

  private wait(seconds: number): void {
    for (let time = 0; time < seconds; time += FRAME) clock.step(FRAME);
  }

  /** Looks on, and answers whatever comes up meanwhile. */
  private async until(condition: () => unknown, patience = PATIENCE): Promise<void> {
    for (let time = 0; !condition(); time += 0.5) {
      if (time > patience) throw new Error(`The player waits for ever: ${condition}`);
      await this.look();
      if (this.isDead) return;
      this.touch(seenOnTop(waysOn) ?? this.choice());
    }
  }

  private async look(): Promise<void> {
    do await new Promise((resolve) => setImmediate(resolve));
    while (this.isWaiting);
    this.wait(0.5);
  }

  /** Of two answers to a puzzle one is right. */
  private choice(): Node | undefined {
    this.tries++;
    return seen(`choice_item_${1 + (this.tries % 2)}/target`);
  }
}

const hasWindow = (): boolean => (Entry.getManager(ViewManager)?.showingMaskCount ?? 0) > 0;

const pointOf = (grid: GameBoardGrid): Point =>
  GameBoardView.of(BoardType.MAIN)!.toScreen(grid.center);
