/*
 * Plays the space race for the bot: it queues for a stage, takes the gifts of a finished one and
 * moves on to the next. Both the direct route and the touch route record a stage's result before
 * they ask for anything that could replace the stage. A snapshot taken before each move then lets
 * the ledger tell expected changes of points and gifts from unexpected ones. The set of ended
 * stages, the best scores and the retry pause live as long as the feature does.
 */
import { ClientActivityType } from '../../../src/core/button-types';
import { Entry } from '../../../src/core/entry';
import { SpaceStatus } from '../../../src/events/space/space-define';
import { SpaceTravelController } from '../../../src/events/space/space-travel-controller';
import { SpaceCompetitionViewController } from '../../../src/events/space/space-windows';
import { pbMsg } from '../../../src/protocol/messages';
import { BestScores } from '../best-scores';
import { defineBotFeature, type Explanation, type Move } from '../feature';
import { declareMoves } from '../move-names';
import { amountsInBooks } from '../paying';
import { Pause } from '../retry-pause';
import { prizesOf } from '../settlements';
import type { Touch } from '../touch';
import { visibleNode } from '../visible-nodes';

const named = declareMoves('space', {
  all: ["take a space stage's gifts", 'queue for a space stage'],
});

const POINTS = 'space points';
const SCREEN = 'space_competition_view';
/** Seconds until the bot retries what may have failed because of the network. */
const RETRY = 10;

const space = () => SpaceTravelController.instance;

/**
 * The space race. A move brings at most one point. The gifts of a stage and the gift for the
 * player's place are paid only once.
 */
export const feature = defineBotFeature(({ world, tally, settlements }) => {
  // Keys of stages whose result is already in the tally. `noteStageEnd` can run several times for
  // one stage, but must count it once.
  const ended = new Set<string>();
  const bestScores = new BestScores();
  const pause = new Pause(world, RETRY);

  // Reads the stage that the controller holds at this moment, so it must run before the game goes
  // on to the next one. Ranks start at 0, which is the winner.
  function noteStageEnd(): void {
    const { stageKey, stageRow, rank, isComplete } = space();
    if (!isComplete) return;
    if (space().hasRankReward()) {
      const gift = prizesOf(stageRow?.rankGift[rank]);
      settlements.expectChange(pbMsg.NsReceiveFiveGroupRankReward, `space stage ${stageKey}`, gift);
      settlements.expectMailAfterRun(`space stage ${stageKey}`, space().activityId);
    }
    if (!ended.has(stageKey)) tally.events.add(rank === 0 ? 'a stage won' : 'a stage lost', 1);
    ended.add(stageKey);
  }

  async function claim(): Promise<void> {
    space().claimStageGifts();
    // Without fresh data, the rank can't be relied on, so the claim stops here and a later move
    // tries again.
    if (!(await space().requestCompetitionData())) return;
    // The expected prize is registered before the request that brings it.
    noteStageEnd();
    await space().requestGetRankReward();
  }

  /** Taps once on the race screen, then closes it. */
  async function tapOnScreen(touch: Touch): Promise<void> {
    touch.wait(1);
    noteStageEnd();
    // At most one button is tapped: claiming comes before going on, and going on before joining.
    touch.tapNow(visibleNode('claim_btn') ?? visibleNode('next_btn') ?? visibleNode('join_btn'));
    const screen = Entry.require(SpaceCompetitionViewController);
    await touch.handleWindowsUntil(() => !screen.view?.isBusy);
    touch.tapNow(visibleNode(`${SCREEN}/panel/close_btn`));
  }

  function nextMove(): Move | false {
    const race = space();
    if (!race.canPlay() || !pause.isOver || race.checkGameOverTenMinit(false)) return false;
    // A race that is under way needs nothing from this move; its points come from other moves.
    if (!race.hasNotQueued && !race.isComplete) return false;
    if (race.spaceStatus === SpaceStatus.MATCHING) return false;
    const hasGifts = race.hasRewardReceive();
    return pause.beginWhenMade({
      name: named(hasGifts ? "take a space stage's gifts" : 'queue for a space stage'),
      page: 'home',
      byRules() {
        if (hasGifts) return claim();
        noteStageEnd();
        return race.gotoNextStage();
      },
      async byTouch(touch) {
        await touch.tapEntrance(ClientActivityType.SPACE_TRAVEL);
        await touch.waitForWindow(SCREEN);
        await tapOnScreen(touch);
      },
    });
  }

  // Takes a snapshot before the move and returns the function that compares it with the state
  // afterwards.
  function explainStage(): Explanation {
    const { stageKey, activityId, currentScore, target, stageGifts, isComplete } = space();
    const taken = space().userSpaceTravelData.stageGift;
    bestScores.note(stageKey, currentScore);
    return (open, move) => {
      const now = space();
      if (now.stageKey === stageKey) {
        // If the score was 4 and the best noted is 6, a gain of up to 2 points is explained, or 3
        // if a move was made.
        const known = bestScores.bestIn(stageKey) - currentScore;
        open.explainGains([POINTS], known + Number(move !== null));
        // `taken` is a count, so if it rises from 1 to 3, the gifts at indexes 1 and 2 are
        // explained.
        open.explain(amountsInBooks(stageGifts.slice(taken, now.userSpaceTravelData.stageGift)));
        return;
      }
      open.explain([[POINTS, -currentScore]]);
      open.explainGains([POINTS], bestScores.bestIn(now.stageKey));
      const gifts = [...amountsInBooks(stageGifts.slice(taken))];
      // If only one point was missing, the player may have earned it since. The server has then
      // started the next stage, and the game may already show it.
      const isNearlyFlown = now.activityId === activityId && currentScore + 1 === target;
      // With a target of 10 and a score of 9, the gifts are explained only if the ledger shows the
      // full amount of each.
      const arePaid = gifts.every(([name, amount]) => open.amount(name) >= amount);
      if (isComplete || (isNearlyFlown && arePaid)) open.explain(gifts);
    };
  }

  return {
    holdings: () => [[POINTS, space().currentScore]],
    tactics: { collect: nextMove },
    explainsFirst: true,
    explainChangesFromNow: explainStage,
    hasPopup: () => Entry.getController(SpaceCompetitionViewController)?.isViewVisible ?? false,
    windows: { [SCREEN]: tapOnScreen },
  };
});
