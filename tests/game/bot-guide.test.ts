import { expect, onTestFinished, test } from 'vitest';
import { GuideManager } from '../../src/guide/guide-manager';
import { roomsDone } from '../../tools/bot/features/rooms';
import { Session } from '../../tools/bot/session';
import { temperaments } from '../../tools/bot/temperaments';
import { TouchDriver } from '../../tools/bot/touch-driver';

/**
 * Seconds of game time after which the test gives up: twice as many as the first room needs. Game
 * time doesn't depend on how busy the machine is.
 */
const LONGEST_PLAY = 3000;
const TIME_LIMIT = 20 * 60_000;

test(
  'a player who often does something else than the guide shows, and whose app is killed at random, still finishes the first room',
  async () => {
    const temperament = temperaments.contrary;
    const session = new Session({ seed: 7, driver: TouchDriver, faults: true, temperament });
    onTestFinished(() => session.end());
    await session.begin();
    await session.playUntil(() => roomsDone() > 0 || session.secondsPlayed > LONGEST_PLAY);
    expect(roomsDone()).toBe(1);
    expect(GuideManager.instance.isGuideCheckerExecuted('FirstBuildRoomChecker')).toBe(true);
  },
  TIME_LIMIT,
);
