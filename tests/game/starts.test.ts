import { setImmediate } from 'node:timers/promises';
import { expect, onTestFinished, test } from 'vitest';
import type { ScheduleName } from '../../content/calendar';
import { parseEventsSetting } from '../../server/calendar';
import { PopupJudge } from '../../src/activities/popups/popup-judge';
import { occasions, type PopupName } from '../../src/activities/popups/popup-order';
import { popups } from '../../src/activities/popups/ports';
import { Entry } from '../../src/core/entry';
import { clock } from '../../src/engine';
import { PlayerManager } from '../../src/player/player-manager';
import { Session } from '../../tools/bot/session';
import { temperaments } from '../../tools/bot/temperaments';
import { TouchDriver } from '../../tools/bot/touch-driver';
import { markGuidesSeen } from '../support/guided-player';

const [HOUR, DAY] = [3600, 86_400];
/**
 * Seconds of play that are enough for the pop-ups of fifteen events, with a pause before each, and
 * for the offers after them.
 */
const SITTING = 3000;

/**
 * All live events except the kitchen, which never runs at the same time as the cups. These two
 * share a button in the row of order cards.
 */
const everyEvent = parseEventsSetting('all').filter((name) => name !== 'chef');

/** Records all pop-ups until the test ends, with the seconds at which they appeared. */
function recordPopups(): { name: PopupName; time: number }[] {
  const shown: { name: PopupName; time: number }[] = [];
  let last: PopupName | null = null;
  const look = () => {
    const showing = Entry.getController(PopupJudge)?.showing ?? null;
    if (showing && showing !== last) shown.push({ name: showing, time: clock.time });
    last = showing;
  };
  clock.on('motion', look);
  onTestFinished(() => void clock.off('motion', look));
  return shown;
}

/** Lets the player look at the room for this many seconds, and close each pop-up that appears. */
async function watchRoom({ world, driver }: Session, seconds: number): Promise<void> {
  for (let time = 0; time < seconds; time++) {
    world.stepGame(1, 0.25);
    await setImmediate();
    if (Entry.require(PopupJudge).showing) await driver.handleOpenWindows();
  }
}

const starts: readonly [string, number, readonly ScheduleName[] | undefined][] = [
  ['the next day', 1, undefined],
  ['after 12 days', 12, undefined],
  ['with every event open', 1, everyEvent],
];
const players = ['frugal', 'declining'] as const;
/** Pop-ups that open at each start until the player has claimed their gifts. */
const withGifts: readonly PopupName[] = ['BankViewTask', 'NoticeViewTask'];

test.each(starts.flatMap((start) => players.map((player) => [player, ...start] as const)))(
  'a %s player who returns %s gets each due pop-up once, unclaimed gifts again at the next start, and news and offers some time apart',
  async (player, _, days, events) => {
    const session = new Session({
      seed: 5,
      driver: TouchDriver,
      temperament: temperaments[player],
      events,
      keepsBooks: false,
    });
    onTestFinished(() => session.end());
    await session.begin();
    markGuidesSeen();
    PlayerManager.instance.userData.playerData.level = 16;
    PlayerManager.forceSync();

    const shown = recordPopups();
    await session.closeAndReopenAfter(days * DAY);
    const due = occasions.GameStart.filter((name) => popups[name]?.predicate());
    await (session.driver as TouchDriver).goToPage('home');
    await watchRoom(session, SITTING);
    const unclaimed = withGifts.filter((name) => popups[name]?.predicate());
    await session.closeAndReopenAfter(HOUR);
    await (session.driver as TouchDriver).goToPage('home');
    await watchRoom(session, 300);
    const names = shown.map(({ name }) => name);
    const once: PopupName[] = due.filter((name) => popups[name]?.window);
    expect(once.length).toBeGreaterThan(5);
    expect(names.filter((name) => once.includes(name)).sort()).toEqual(
      [...once, ...unclaimed].sort(),
    );
    const news = shown.filter(({ name }) => popups[name]?.urgency !== 'owed');
    const gaps = news.slice(1).map(({ time }, index) => time - (news[index]?.time ?? 0));
    expect(Math.min(...gaps)).toBeGreaterThan(100);
  },
);

test('a new player gets guides, and no pop-ups', async () => {
  const session = new Session({ seed: 5, driver: TouchDriver });
  onTestFinished(() => session.end());
  const shown = recordPopups();
  await session.begin();
  await session.playUntil(() => session.secondsPlayed > 600);
  expect(shown).toEqual([]);
});
