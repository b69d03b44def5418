/*
 * Shows the firefly event: its match window, its board and its result windows. `match` writes a
 * sample match into the controllers and tells the game about it; `screen` and `board` call it
 * before they show anything. The result windows get their data as arguments, apart from
 * `prizeByMail`, which needs a match that is already won. Changes to controllers stay in place
 * after `match`, so the server is not asked again while the picture is made.
 */
import { announceChangeAndDiscoveries } from '../../../src/board/model/board-change';
import { BoardController } from '../../../src/board/model/board-controller';
import type { BoardData } from '../../../src/board/model/board-data';
import type { GameBoardGrid } from '../../../src/board/model/game-board-grid';
import { ItemFactory } from '../../../src/board/model/item-factory';
import { FireflyForestLevelModel } from '../../../src/config/models';
import { Entry } from '../../../src/core/entry';
import { EventManager } from '../../../src/core/event-manager';
import { EventName } from '../../../src/core/event-name';
import { FireflyController } from '../../../src/events/firefly/firefly-controller';
import {
  FireflyMatchStatus,
  FireflyReceiveViewType,
} from '../../../src/events/firefly/firefly-define';
import { FireflyMatchController } from '../../../src/events/firefly/firefly-match-controller';
import {
  FireflyCloseViewController,
  FireflyEndViewController,
  FireflyEventAnimViewController,
  FireflyGiftPackViewController,
  FireflyMatchViewController,
  FireflyReceiveViewController,
  FireflyRuleViewController,
} from '../../../src/events/firefly/firefly-windows';
import { fireflyHooks } from '../../../src/events/firefly/ports';
import { GuideManager } from '../../../src/guide/guide-manager';
import { pbMsg } from '../../../src/protocol/messages';
import { eventScene } from '../event-pictures';
import { openWindow, playSeconds } from '../open-game';
import { createRacers } from '../racers';
import type { SceneContext } from '../scene';

const { WAITING, SEARCHING, MATCHING } = FireflyMatchStatus;

/**
 * Takes the rewards from the third level of the table. Without such a row both rewards are empty.
 */
function prizes() {
  const stage = FireflyForestLevelModel.modelsArray[2];
  return { groupReward: stage?.winReward ?? '', rankReward: stage?.winKingReward[0] ?? '' };
}

/**
 * Starts a match to 600 points. `scores` contains ten scores: first those of the player and the
 * player's team, then those of the rivals. Requests to the server and guides are switched off.
 */
function match(status: FireflyMatchStatus, ...scores: number[]): void {
  const controller = FireflyMatchController.instance;
  // Replaces the methods on this one instance. Real answers could otherwise overwrite the sample
  // match.
  controller.refreshOrRejoinMatch = controller.checkSearchStatus = async () => false;
  // This promise never settles, so code that awaits the reward stays where it is.
  controller.receiveReward = () => new Promise(() => {});
  Entry.require(GuideManager).checkGuideAndExecute = () => false;
  // The order of the scores matters: the first five racers become the player's team, and the other
  // five the rivals.
  const ranks = createRacers(scores);
  controller.matchData.update(
    pbMsg.NsSearchFireflyForestData.create({
      selfRank: pbMsg.FireflyForestRank.create({ list: ranks.slice(0, 5) }),
      enemyRank: pbMsg.FireflyForestRank.create({ list: ranks.slice(5) }),
      targetScore: 600,
      ...prizes(),
    }),
  );
  const { fireflyData } = FireflyController.instance;
  fireflyData.catchCount = 30;
  fireflyData.updateMatchStatus(status);
  // Sent last, when the match data and the status are both in place, so that listeners do not see
  // a half-filled match.
  EventManager.dispatch(EventName.FIREFLY_MATCH_VALID);
}

/**
 * A match in progress: the player's team has 92 + 104 + 71 + 60 + 43 = 370 points and the rivals
 * have 222, both below the target of 600.
 */
const running = [92, 104, 71, 60, 43, 66, 58, 41, 37, 20];

/**
 * Makes a state from a status and its scores. The match is only set up when the returned function
 * runs, so defining the states changes nothing.
 */
const screen =
  (status: FireflyMatchStatus, ...scores: number[]) =>
  async (context: SceneContext, detail: string) => {
    match(status, ...scores);
    const window = Entry.require(FireflyMatchViewController);
    await openWindow(context, window);
    await playSeconds(context, 3.6);
    // `detail` is the part of the state after the name, such as "prizes" in "race-prizes". The
    // prizes are shown only once the opening time has passed.
    if (detail === 'prizes') window.view?.setPrizesVisible(true);
  };

/**
 * The board with a bottle that is being filled, a full bottle, and a swarm that flies to the
 * producer.
 */
async function board(context: SceneContext, detail: string): Promise<void> {
  match(detail === 'wait' ? WAITING : MATCHING, ...running);
  const data = BoardController.getCurBoardData() as BoardData;
  // Needs at least two empty cells on the board; the first two are taken.
  const [bottle, full] = data.gameBoard.boardGrids.filter(({ isEmpty }) => isEmpty) as [
    GameBoardGrid,
    GameBoardGrid,
  ];
  bottle.item = ItemFactory.createItem('10281');
  // Sets how far the bottle is filled. `createItem` can return nothing, hence the check.
  if (bottle.item) bottle.item.customValue = 13;
  full.item = ItemFactory.createItem('10287');
  // The items were put straight into the cells, so the change has to be announced afterwards.
  announceChangeAndDiscoveries(data);
  await playSeconds(context, 2);
  FireflyController.instance.swarm.triggerEvent();
  // Stops 0.3 seconds after the swarm starts, while it is still on its way. The other states let
  // it play for 4 seconds.
  if (detail === 'swarm') return playSeconds(context, 0.3);
  await playSeconds(context, 4);
  // The swarm should have left a firefly on an item by now. If no item has one, the catch starts
  // from the full bottle.
  const from = data.gameBoard.boardGrids.find(({ item }) => item?.payload.hasFirefly) ?? full;
  // Reports a catch directly, without a tap, so that the picture shows the firefly on its way to
  // the bottle that is not full yet.
  fireflyHooks.caught.emit({ from, bottle, hasFilled: false });
}

/**
 * Maps each state to the steps that prepare it. In `won` the player's team has 170 + 140 + 120 +
 * 100 + 70 = 600 points, exactly the target, and the rivals have 560.
 */
export const scene = eventScene(pbMsg.EnActivityType.ACTIVITY_TYPE_FIREFLY, {
  /** The state "race-prizes" also shows the prizes. */
  race: screen(MATCHING, ...running),
  join: screen(WAITING),
  search: screen(SEARCHING),
  start: screen(MATCHING, 0, 2, 1, 0, 0, 1, 0, 0, 3, 0),
  won: screen(MATCHING, 170, 140, 120, 100, 70, 150, 130, 110, 90, 80),
  /**
   * "board-swarm" shows the start of the swarm, and "board-wait" the board before the player joins
   * a match.
   */
  board,
  swarm: () => void Entry.require(FireflyEventAnimViewController).showStarAnimation(),
  rule: (context) => openWindow(context, Entry.require(FireflyRuleViewController)),
  pack: (context) =>
    openWindow(context, Entry.require(FireflyGiftPackViewController), { triggerType: 1 }),
  wonPrizes(context) {
    const viewType = FireflyReceiveViewType.WinView;
    // This promise lasts until the window is closed, and nothing closes it here. Awaiting it would
    // block the scene, so a fixed play time is used in its place.
    void Entry.require(FireflyReceiveViewController).showResultUntilClosed({
      viewType,
      ...prizes(),
    });
    return playSeconds(context, 2);
  },
  prizeByMail(context) {
    // The status is given directly and is not worked out from the scores.
    match(FireflyMatchStatus.WIN, ...running);
    return openWindow(context, Entry.require(FireflyCloseViewController));
  },
  matchEnd(context) {
    void Entry.require(FireflyEndViewController).showResultUntilClosed({
      isFail: false,
      isTop: false,
    });
    return playSeconds(context, 2);
  },
});
