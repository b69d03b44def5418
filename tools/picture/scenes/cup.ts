/*
 * Shows a cup's board, its room or one of its windows. The scene first opens the activities,
 * starts the cup and changes its data: items, end time, built objects and task progress. Then it
 * switches to the cup's tab, and only after that opens a window from `windows`, so that the window
 * lies over the finished tab.
 */
import { setTestActivities } from '../../../src/activities/set-test-activities';
import { ItemFactory } from '../../../src/board/model/item-factory';
import { putItemInBoard } from '../../../src/board/model/move-items';
import { Entry } from '../../../src/core/entry';
import { GameModule } from '../../../src/core/game-enum';
import { TickManager } from '../../../src/core/tick-manager';
import { CupAchieveTaskController } from '../../../src/events/cup/cup-achieve-task-controller';
import { CupController } from '../../../src/events/cup/cup-controller';
import type { CupData } from '../../../src/events/cup/cup-data';
import { CupAchieveTaskType, CupId, CupIntroSelectType } from '../../../src/events/cup/cup-define';
import { cupRoom } from '../../../src/events/cup/cup-pages';
import {
  CupIntroViewController,
  CupListViewController,
  GetCupViewController,
  RestartTipsViewController,
} from '../../../src/events/cup/cup-windows';
import { pbMsg } from '../../../src/protocol/messages';
import { TabBarManager } from '../../../src/ui/tabs/tab-bar-manager';
import { TabStage } from '../../../src/ui/tabs/tab-stage';
import { allowPurchases, openGameWithStatusBar, playSeconds, waitForWindow } from '../open-game';
import type { Scene } from '../scene';

const intro = () => Entry.require(CupIntroViewController);

/**
 * Each entry opens one window for the given cup. The scene does not wait for the results, so an
 * entry may start something that ends only when the player answers.
 */
const windows: Readonly<Record<string, (cup: CupData) => unknown>> = {
  list: () => Entry.require(CupListViewController).showView(),
  rules: () => intro().showViewWithType(CupIntroSelectType.LEVEL),
  tasks: () => intro().showViewWithType(CupIntroSelectType.TASK),
  restart: (cup) => void Entry.require(RestartTipsViewController).ask(cup),
  won: (cup) => Entry.require(GetCupViewController).showView(cup),
};

/**
 * The cups. `--state`: board, lost, bare, room, or a key of `windows`. Add "-winter" to show the
 * winter cup in place of the summer cup.
 */
export const scene: Scene = async (context) => {
  // "board-winter" gives the state `board` and the season `winter`. An empty state becomes `list`.
  const [state = '', season] = (context.state || 'list').split('-');
  await openGameWithStatusBar(context);
  allowPurchases();
  const type = pbMsg.EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP;
  setTestActivities(
    { type, activityParam: CupId.SUMMER },
    { type: pbMsg.EnActivityType.ACTIVITY_TYPE_PET },
  );

  const cups = CupController.instance;
  const cupId = season === 'winter' ? CupId.WINTER : CupId.SUMMER;
  const cup = cups.userCupData.getCupData(cupId) as CupData;
  cups.startCupActivity(cupId);
  cups.switchCupAndSettle(cupId);
  cup.hadShowRule = true;
  // False for the winter cup, so nothing is put on its board.
  const juicer = cupId === CupId.SUMMER && ItemFactory.createItem('1610071');
  if (juicer) putItemInBoard(cup.boardData, juicer, { x: 0, y: 0 });
  // An end time one second in the past makes the cup count as over. It is set before the tab
  // opens, so the tab never shows the cup as running.
  if (state === 'lost' || state === 'restart') cup.endTime = TickManager.timestamp - 1;
  // The number of objects to build: all for `room`, none for `bare`, and four for other states. It
  // has to be `??`, because `||` would turn the 0 of `bare` into 4.
  const built = { room: cupRoom.objects.length, bare: 0 }[state] ?? 4;
  for (const { id } of cupRoom.objects.slice(0, built)) cup.buildObject(id);
  CupAchieveTaskController.instance.tryAddValue(CupAchieveTaskType.COMPLETE_TASK, 8);
  CupAchieveTaskController.instance.tryAddValue(CupAchieveTaskType.CONSUME_POWER, 130);

  // `board` and `lost` show the board, and other states show the room, also behind the windows.
  const stage = state === 'board' || state === 'lost' ? TabStage.Board : TabStage.Room;
  const modules = Entry.require(TabBarManager);
  await context.screen.runUntilSettled(
    modules.switchBetween(modules.currentGameModule, GameModule.Cup, cupId, stage),
  );
  await waitForWindow(context);
  // States such as `board` and `room` have no entry, so no window opens for them.
  windows[state]?.(cup);
  // Waits in three rounds, because a window may open during the play time of one round and is then
  // waited for in the next.
  for (let step = 0; step < 3; step++) {
    await waitForWindow(context);
    await playSeconds(context, 0.2);
  }
};

// The keys of `windows` are added here, so a new window gets its picture without a change to this
// list.
scene.shots = ['board', 'board-winter', 'lost', 'room', 'room-winter', ...Object.keys(windows)];
