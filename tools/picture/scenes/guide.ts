/*
 * Starts a game as a new player and either follows the guide's hand for a number of steps or jumps
 * to a later guide. For a later guide, one step is played, the first guides are marked as
 * finished, the player's level is raised and the board is prepared. The board change is then
 * announced, which comes last because it has to see the finished preparation.
 */
import { placeViewsAroundRoom } from '../../../src/app/enter-tasks';
import type { BaseItem } from '../../../src/board/model/base-item';
import { announceChangeAndDiscoveries } from '../../../src/board/model/board-change';
import { GameBoardBubble } from '../../../src/board/model/game-board-bubble';
import { ItemFactory } from '../../../src/board/model/item-factory';
import { GameBoardView } from '../../../src/board/view/game-board-view';
import { Entry } from '../../../src/core/entry';
import { fitScreen } from '../../../src/core/start-up';
import { Finger } from '../../../src/engine/host/node/finger';
import { GuideManager } from '../../../src/guide/guide-manager';
import { GuideTrigger } from '../../../src/guide/guide-trigger';
import { PlayerManager } from '../../../src/player/player-manager';
import { MainViewController } from '../../../src/ui/main/main-view-controller';
import { TabBarManager } from '../../../src/ui/tabs/tab-bar-manager';
import { followGuideHand } from '../../bot/follow-guide';
import { gridAt, itemIdNamed } from '../bare-board';
import { playSeconds, startGame, waitForWindow } from '../open-game';
import type { Scene } from '../scene';

/**
 * The guide through the first minute. `--state` is the number of steps that are done, from 0 to 11,
 * or a key of `laterGuides`.
 */
export const scene: Scene = async (context) => {
  context.root.destroy();
  fitScreen();
  await startGame(context, { isRookie: true });
  Entry.require(TabBarManager).chooseModule();
  await context.screen.runUntilSettled(placeViewsAroundRoom());
  GuideTrigger.checkRookieGuide();
  Entry.require(MainViewController).hideWorldMask();
  // A name that is not a key gives undefined, and then the state is read as a number of steps.
  const later = laterGuides[context.state];
  const finger = new Finger(context.screen);
  // State 4 follows the hand four times, with 2.2 seconds of play before each step. A later guide
  // takes one step whatever its name, and an empty state takes none.
  for (let steps = later ? 1 : Number(context.state); steps > 0; steps--) {
    await playSeconds(context, 2.2);
    followGuideHand(finger);
  }
  // After the player has built the first object, the room waits for a while before it gives a hint.
  await playSeconds(context, context.state === '11' ? 10 : 2);
  if (!later) return;
  const guides = GuideManager.instance;
  // The early guides are run and finished by hand before the level and the board change, so that
  // they do not stand in the way of the later one.
  guides.executeGuideById('0');
  guides.finishGuide('FirstCompleteTaskChecker');
  guides.finishGuide('FirstBuildRoomChecker');
  PlayerManager.instance.userData.playerData.level = 5;
  const board = GameBoardView.getCurBoard() as GameBoardView;
  // Changes the board's data or starts a guide directly. It must run before the announcement
  // below.
  later(board);
  announceChangeAndDiscoveries(board.boardData);
  await playSeconds(context, 4);
  // The states way-to-store and store share the same preparation. Store goes one step further: it
  // follows the hand and waits for the window that opens.
  if (context.state !== 'store') return;
  followGuideHand(finger);
  await waitForWindow(context);
  await playSeconds(context, 2);
};

const item = (name: string) => ItemFactory.createItem(itemIdNamed(name)) as BaseItem;

const toStore = () => GuideManager.instance.executeGuideById('210022');

const laterGuides: Readonly<Record<string, (board: GameBoardView) => unknown>> = {
  bubble(board) {
    const bubble = new GameBoardBubble(item('flower5'));
    bubble.position = gridAt(board, 2, 7).center;
    board.boardData.addBubble(bubble);
  },
  warehouse({ boardData }) {
    // Fills the cells that hold nothing and leaves existing items in place, so the board ends up
    // full.
    for (const grid of boardData.gameBoard.boardGrids) grid.item ??= item('fruit4');
  },
  energy: () => GuideManager.instance.executeGuideById('210020'),
  'way-to-store': toStore,
  store: toStore,
  // Needs no preparation: the raised level and the announcement are enough to get here. The key
  // must stay, because the scene looks it up.
  hint: () => {},
};

scene.shots = ['0', '4', ...Object.keys(laterGuides)];
