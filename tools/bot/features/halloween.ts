/*
 * Plays the pinata event and accounts for its hammers and hits. `nextMove` prefers hitting, then
 * claiming, then joining, and a pack is considered only when none of these applies. `playScreen`
 * serves both the bot's own moves and a window that opened without one. Around each change,
 * `explainHammers` compares the state before with the state after, while `noteOutcome` registers
 * the prizes before they are requested.
 */
import { ClientButtonType } from '../../../src/core/button-types';
import { Entry } from '../../../src/core/entry';
import { HalloweenController } from '../../../src/events/halloween/halloween-controller';
import { HalloweenActivityViewController } from '../../../src/events/halloween/halloween-windows';
import { ResourceType } from '../../../src/player/resource-type';
import { pbMsg } from '../../../src/protocol/messages';
import { BestScores } from '../best-scores';
import { packTactic } from '../event-packs';
import { defineBotFeature, type Explanation, type Move } from '../feature';
import { resourceName } from '../ledger';
import { declareMoves, type MoveName } from '../move-names';
import { Pause } from '../retry-pause';
import { prizesOf } from '../settlements';
import type { Touch } from '../touch';
import { visibleNode } from '../visible-nodes';

const named = declareMoves('halloween', {
  all: ['hit the pinata', "take a pinata's prizes", 'join a pinata'],
});

/**
 * `holdings` and `explainHammers` must use the same two names, or the explanations wouldn't match
 * the amounts held.
 */
const HAMMERS = 'hammers';
const HITS = 'hits on the pinata';
const SCREEN = 'halloween_activity_view';

/**
 * Explained as a gain when a new run appears and the state before had neither an activity id nor
 * `endViewOpen` set.
 */
const WELCOME_HAMMERS = 6;
/** Seconds until the bot retries what may have failed because of the network. */
const RETRY = 10;

/**
 * Looks up the controller at each call, so a later call sees the current instance and not an
 * earlier one.
 */
const halloween = () => HalloweenController.instance;
const screen = () => Entry.getController(HalloweenActivityViewController);

/**
 * Plays the pinata event, and checks that a move earns at most one hammer, that each hit costs
 * exactly one hammer, and that each pinata pays its prizes once.
 */
export const feature = defineBotFeature((bot) => {
  const { world, tally, settlements } = bot;
  const buyPack = packTactic(
    bot,
    'halloween',
    ClientButtonType.HALLOWEEN_GIFTPACK,
    () => halloween().isActivityOpen,
  );
  // Keeps hit counts by contest, so that `explainHammers` can recognise hits it has seen before.
  const mostHits = new BestScores();
  const pause = new Pause(world, RETRY);

  // May run several times for one contest. Only the first registration counts as new, so the tally
  // gets one win or loss per contest.
  function noteOutcome(): void {
    const { contestKey, ownOutcomeSoFar } = halloween();
    const prizes = prizesOf(...ownOutcomeSoFar.prizes);
    const isNew = settlements.expectChange(
      pbMsg.NsReceiveHalloweenReward,
      `pinata ${contestKey}`,
      prizes,
    );
    settlements.expectMailAfterRun(`pinata ${contestKey}`, halloween().activityId);
    if (!isNew) return;
    tally.events.add(ownOutcomeSoFar.rank === 1 ? 'a pinata won' : 'a pinata lost', 1);
  }

  async function claim(): Promise<void> {
    // The hits go out first, because the reward depends on them. If the check fails, nothing is
    // noted or requested.
    if (!(await halloween().sendHitsAndCheckReward())) return;
    noteOutcome();
    await halloween().requestGetReward();
  }

  /** Taps once on the pinata screen, then closes it. */
  async function playScreen(touch: Touch): Promise<void> {
    // The window is open and a reward exists, but its claim button hasn't appeared yet.
    const isReplaying = () =>
      visibleNode(SCREEN) && halloween().hasReward() && !visibleNode('claim_btn');
    touch.wait(1);
    await touch.handleWindowsUntil(
      () => !isReplaying() && !(visibleNode('claim_btn') && isUnsettled()),
    );
    if (visibleNode('claim_btn')) noteOutcome();
    // Makes a single tap. A claim button comes before a join button, and both come before the
    // pinata itself.
    touch.tapNow(visibleNode('claim_btn') ?? visibleNode('join_btn') ?? visibleNode('pinata_btn'));
    await touch.handleWindowsUntil(() => !screen()?.view?.isBusy);
    touch.tapNow(visibleNode(`${SCREEN}/panel/close_btn`));
  }

  function nextMove(): Move | false {
    const event = halloween();
    if (!event.isActivityOpen) return false;
    // The moves differ only in `byRules`. With a screen, all of them open the same window, and
    // `playScreen` picks the button that is visible.
    const onScreen = (name: MoveName, byRules: () => unknown): Move => ({
      name,
      byRules,
      async byTouch(touch) {
        await touch.tapLiveEvent('halloween_entrance/clickButton/stage/disc');
        await touch.waitForWindow(SCREEN);
        await playScreen(touch);
      },
    });
    // Stands before the pause check, so a recent claim or join doesn't delay hits.
    if (event.canHitPumpkins()) return onScreen(named('hit the pinata'), () => event.hitPumpkins());
    if (!pause.isOver) return false;
    if (event.hasReward())
      return pause.beginWhenMade(onScreen(named("take a pinata's prizes"), claim));
    const join = () => event.requestJoinMatching();
    return !event.isInContest && pause.beginWhenMade(onScreen(named('join a pinata'), join));
  }

  function explainHammers(): Explanation {
    const { activityId, contestKey, halloweenData } = halloween();
    const { hitCount } = halloweenData;
    // Tells a finished run without an activity id from a state before the first run.
    const hadRun = halloweenData.record.endViewOpen;
    const hammers = halloween().getResourceCount();
    mostHits.note(contestKey, hitCount);
    return (open, move) => {
      const now = halloween();
      // If a run with 4 hammers left ends, this explains 4 hammers less and 4 more of `Power`.
      // After a finished run without an id, the hammers just go.
      if (now.activityId !== activityId) {
        open.explain([
          [HAMMERS, activityId || hadRun ? -hammers : WELCOME_HAMMERS],
          [resourceName(ResourceType.Power), activityId ? hammers : 0],
        ]);
      }
      // The old contest's hits leave the books in full, so the new contest counts from zero.
      const isOther = now.contestKey !== contestKey || !now.isInContest;
      if (isOther) open.explain([[HITS, -hitCount]]);
      // Hits that were noted earlier may return without costing hammers. If the best count is 7
      // and the count before was 5, up to 2 hits are explained here.
      if (open.amount(HAMMERS) >= 0) {
        open.explainGains([HITS], mostHits.bestIn(now.contestKey) - (isOther ? 0 : hitCount));
      }
      // With a screen, the bot also hits the pinata when the pinata's window has opened without a
      // tap, and so without a move.
      const hits = open.explainGains([HITS], hammers);
      // Each hit explained just above costs one hammer. With 3 hits and 1 hammer earned, the total
      // falls by 2: this line explains the 3 spent, and the next one the 1 gained.
      open.explain([[HAMMERS, -hits]]);
      if (move && now.isActivityOpen) open.explainGains([HAMMERS], 1);
    };
  }

  return {
    holdings: () => [
      [HAMMERS, halloween().getResourceCount()],
      [HITS, halloween().halloweenData.hitCount],
    ],
    tactics: { collect: () => nextMove() || buyPack() },
    explainsFirst: true,
    explainChangesFromNow: explainHammers,
    hasPopup: () => screen()?.isViewVisible ?? false,
    windows: { [SCREEN]: playScreen },
  };
});

/** Whether the server hasn't said yet who made the last hit. */
const isUnsettled = (): boolean => !halloween().halloweenData.breaker;
