import { expect, test } from 'vitest';
import { CUP_CHALLENGE_SECONDS } from '../../content/tables/tunables';
import { ThemeController } from '../../src/board/model/theme-controller';
import { Entry } from '../../src/core/entry';
import { CupController } from '../../src/events/cup/cup-controller';
import type { CupData } from '../../src/events/cup/cup-data';
import { CupId } from '../../src/events/cup/cup-define';
import { PlayerManager } from '../../src/player/player-manager';
import type { Session } from '../../tools/bot/session';
import { TouchDriver } from '../../tools/bot/touch-driver';
import { startSessionWithEvents } from '../support/event-runs';

const cupOf = (cupId: string) => CupController.instance.userCupData.getCupData(cupId) as CupData;
const tokensIn = ({ existingBoard, resetChains }: CupData): number =>
  existingBoard?.gameBoard.freeItems.filter((item) =>
    resetChains.includes(item.itemConfig.ownchain),
  ).length ?? 0;

/**
 * Seconds of play. A cup takes about an hour. The limit is much higher because a restored server
 * can make a player who has changed devices start the cup again.
 */
const LONGEST_PLAY = 15_000;

async function playUntil(session: Session, isDone: () => boolean): Promise<void> {
  const end = session.secondsPlayed + LONGEST_PLAY;
  await session.playUntil(() => isDone() || session.secondsPlayed > end);
  expect(isDone(), String(isDone)).toBe(true);
}

/** The player is away for a whole challenge, loses it, and starts it again. */
async function loseAndRestart(session: Session, cupId: string): Promise<void> {
  await playUntil(session, () => tokensIn(cupOf(cupId)) > 0);
  await session.closeAndReopenAfter(CUP_CHALLENGE_SECONDS + 60);
  expect(cupOf(cupId).state).toBe('lost');
  await playUntil(session, () => cupOf(cupId).isChallenging());
  expect(tokensIn(cupOf(cupId))).toBe(0);
}

test('despite simulated failures, a player loses and wins the limited cup, and it starts again in its next run', async () => {
  const session = await startSessionWithEvents({ seed: 3, faults: true, events: ['cup'] }, 12);
  const summer = () => cupOf(CupId.SUMMER);
  await loseAndRestart(session, CupId.SUMMER);
  await playUntil(session, () => summer().isCupTaken);
  await playUntil(session, () => summer().allBuiltObjectIds.length >= 5);
  expect(Entry.require(ThemeController).isBoardThemeUnlocked('1560003')).toBe(true);

  await session.closeAndReopenAfter((summer().activity?.intervalToOffline() ?? 0) + 60);
  expect(summer()).toMatchObject({ state: 'new', existingBoard: null, isCupTaken: true });
  await playUntil(session, () => tokensIn(summer()) > 0);
  await session.checkMoveToNewPhone();
});

test('a player loses and wins the level cup by touch, despite simulated failures', async () => {
  const session = await startSessionWithEvents(
    { seed: 3, faults: true, events: [], driver: TouchDriver },
    12,
  );
  const winter = () => cupOf(CupId.WINTER);
  await loseAndRestart(session, CupId.WINTER);
  // Gives the player the items for the final order, because making them by touch takes a minute.
  for (const itemId of winter().finalTask?.taskItems ?? []) winter().addUnclaimedItem(itemId);
  PlayerManager.forceSync();
  session.books.open();
  await session.closeAndReopenAfter(60);
  await playUntil(session, () => winter().isCupTaken && !CupController.instance.curCupData);
});
