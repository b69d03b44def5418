import type { BaseItem } from '../../../src/board/model/base-item';
import { ProduceItem } from '../../../src/board/model/produce-item';
import { FireflyForestLevelModel } from '../../../src/config/models';
import { ClientActivityType } from '../../../src/core/button-types';
import { Entry } from '../../../src/core/entry';
import {
  giftsLeftIn,
  isBottle,
  isEmptyBottle,
  STARTER_BOTTLE,
} from '../../../src/events/firefly/bottles';
import { FireflyController } from '../../../src/events/firefly/firefly-controller';
import { FireflyMatchController } from '../../../src/events/firefly/firefly-match-controller';
import { FireflyMatchViewController } from '../../../src/events/firefly/firefly-windows';
import { PlayerManager } from '../../../src/player/player-manager';
import { pbMsg } from '../../../src/protocol/messages';
import { ViewManager } from '../../../src/ui/view-manager';
import { mainBoard } from '../board-snapshot';
import { packTactic } from '../event-packs';
import { defineBotFeature, type Explanation, type Move } from '../feature';
import { declareMoves } from '../move-names';
import { amountsInBooks } from '../paying';
import { Pause } from '../retry-pause';
import { prizesOf } from '../settlements';
import type { Touch } from '../touch';
import { visibleNode } from '../visible-nodes';

const named = declareMoves('firefly', {
  all: ["take a firefly match's reward", 'join a firefly match'],
});

const CAUGHT = 'fireflies caught';
const SCREEN = 'firefly_match_view';
/** Seconds until the bot retries what may have failed because of the network. */
const RETRY = 10;
/** Seconds for which the bot waits until the screen has claimed a reward. */
const CLAIM_WAIT = 10;

const forest = () => FireflyController.instance;
const match = () => FireflyMatchController.instance;
const screen = () => Entry.getController(FireflyMatchViewController);
const ownBottle = (): BaseItem | undefined =>
  mainBoard().gameBoard.boardGrids.find(({ freeItem }) => freeItem && isBottle(freeItem))?.item ??
  undefined;

/**
 * The firefly event. Each item that a producer makes brings at most one firefly, there is only one
 * bottle at a time, and a match pays once.
 */
export const feature = defineBotFeature((bot) => {
  const { world, tally, settlements } = bot;
  const ended = new Set<string>();
  const buyPack = packTactic(bot, 'firefly', ClientActivityType.FIREFLY_GIFT, () =>
    forest().isActivityValid(),
  );
  const pause = new Pause(world, RETRY);
  let secondsWatched = 0;

  /**
   * If the match is over, expects its prizes. They depend on the table, the result and the player's
   * place.
   */
  function noteMatchEnd(): void {
    const { matchKey, matchData } = match();
    if (!match().getIsGameOver()) return;
    if (!ended.has(matchKey)) {
      tally.events.add(`a firefly match ${match().getIsWin() ? 'won' : 'lost'}`, 1);
    }
    ended.add(matchKey);
    const stage = FireflyForestLevelModel.modelsArray.find(
      ({ level }) => level === matchData.level,
    );
    if (!stage) return;
    const { ranking, matchValue } = forest().fireflyData;
    const prizes = match().getIsWin()
      ? [stage.winReward, ...stage.winKingReward.slice(ranking, ranking + 1)]
      : [stage.loseReward].filter(() => matchValue >= stage.loseRewardCondition);
    settlements.expectChange(
      pbMsg.NsReceiveFireflyForestReward,
      `firefly match ${matchKey}`,
      prizesOf(...prizes),
    );
    settlements.expectMailAfterRun(`firefly match ${matchKey}`, forest().activityId);
  }

  async function claim(): Promise<void> {
    await PlayerManager.flush();
    if (!(await match().refreshOrRejoinMatch(true)) || !match().getIsGameOver()) return;
    noteMatchEnd();
    await match().receiveReward();
  }

  /**
   * Taps once on the match screen. At the end of a match, the screen claims the reward itself, so
   * the bot first waits for that.
   */
  function tapOnScreen(touch: Touch): void {
    touch.wait(1);
    noteMatchEnd();
    if (match().getIsGameOver() && ++secondsWatched < CLAIM_WAIT) return;
    secondsWatched = 0;
    touch.tapNow(visibleNode('join_btn'));
    touch.tapNow(visibleNode(`${SCREEN}/panel/close_btn`));
  }

  function nextMatch(): Move | false {
    const isOver = match().getIsGameOver();
    const canJoin = forest().canJoinMatch && forest().fireflyData.isMatchWaiting();
    if (!forest().isActivityValid() || !pause.isOver || !(isOver || canJoin)) return false;
    return pause.beginWhenMade({
      name: named(isOver ? "take a firefly match's reward" : 'join a firefly match'),
      page: 'home',
      byRules: () => (isOver ? claim() : match().matchBegin()),
      async byTouch(touch) {
        await touch.tapEntrance(ClientActivityType.FIREFLY_MATCH);
        // Without a network, the match screen doesn't open. If it does, it is handled like any
        // other window.
        await touch.handleWindowsUntil(() => !Entry.require(ViewManager).isAnyViewPending);
        await touch.handlePopups();
      },
    });
  }

  function explainBottle(): Explanation {
    const { activityId, catchCount, hadSendBottle } = forest().fireflyData;
    const bottle = ownBottle();
    const { itemId = '', customValue = 0 } = bottle ?? {};
    const { useResnum = 0, vanishMatrix: next = '' } = bottle?.itemConfig ?? {};
    const isLastGift = bottle instanceof ProduceItem && bottle.produceCount === 1;
    const giftsLeft = bottle ? amountsInBooks(giftsLeftIn(bottle)) : [];
    return (open, move) => {
      const isGone = forest().activityId !== activityId;
      if (isGone) open.explain([[CAUGHT, -catchCount]]);
      // The game notices the end of the event a moment after it was due.
      const isClosed = !forest().isActivityOpen && !ownBottle();
      if (bottle && (isGone || isClosed)) open.explain([[itemId, -1], ...giftsLeft]);
      if (isGone || isClosed) return;
      const isTapped = [...(move?.change ?? [])].some(([name]) => name === itemId);
      if (isLastGift && isTapped) open.explain([[next, 1]]);
      if (!move?.productCount || !activityId) return;
      const caught = open.explainGains([CAUGHT], move.productCount);
      if (bottle && isEmptyBottle(bottle) && customValue + caught >= useResnum) {
        open.explain([
          [itemId, -1],
          [next, 1],
        ]);
      }
      // In each run, the first bottle appears in place of the item that the move expects from the
      // producer.
      if (!hadSendBottle && open.explainGains([STARTER_BOTTLE], 1)) {
        const [forced] = [...(move.change ?? [])].find(([, amount]) => amount > 0) ?? [];
        open.add(move.randomGains?.names[0] ?? forced ?? '', 1);
      }
    };
  }

  return {
    holdings: () => [[CAUGHT, forest().fireflyData.catchCount]],
    tactics: { collect: () => nextMatch() || buyPack() },
    explainsFirst: true,
    explainChangesFromNow() {
      // Notes the end of a match already here, because the match screen may open without a tap and
      // claim the reward before the bot has looked at that screen.
      noteMatchEnd();
      return explainBottle();
    },
    hasPopup: () => screen()?.isViewVisible ?? false,
    windows: { [SCREEN]: tapOnScreen },
  };
});
