/*
 * The player wins a race while saves can't reach the server, and must still find the first prize
 * in the mail after the event is over. Each row tells how to join, how to see that the race is on,
 * and how to win; the shared body handles the failures and the clock. Saves begin to fail before
 * the win and work again only after the game has ended, so the server can't learn of the win in
 * time.
 */
import { expect, test } from 'vitest';
import { Mailbox } from '../../src/activities/mail/mailbox';
import { timers } from '../../src/engine';
import { CandyController } from '../../src/events/candy/candy-controller';
import { CandyMatchState, LAST_ROOM } from '../../src/events/candy/candy-define';
import { HalloweenController } from '../../src/events/halloween/halloween-controller';
import { SpaceTravelController } from '../../src/events/space/space-travel-controller';
import { PlayerManager } from '../../src/player/player-manager';
import { pbMsg } from '../../src/protocol/messages';
import { serverClock, startGameWithRace } from '../support/quiet-player';
import { runUntilSettled } from '../support/run-until-settled';
import { endGame } from './end-game';

const candy = () => CandyController.instance;
const halloween = () => HalloweenController.instance;
const space = () => SpaceTravelController.instance;

test.each([
  {
    name: 'candy',
    amounts: [2, 15],
    event: candy,
    join: () => candy().joinMatch(),
    isOn: () =>
      candy().matchRoomData.rankList.length === 4 && candy().state === CandyMatchState.MATCHING,
    win() {
      for (let room = 1; room <= LAST_ROOM; room++) {
        candy().candyData.addCandy(99);
        candy().forward(room);
      }
    },
  },
  {
    name: 'halloween',
    // The last two amounts are for taking part, and for the last hit.
    amounts: [2, 15, 3, 5],
    event: halloween,
    join: () => halloween().requestJoinMatching(),
    isOn: () => halloween().halloweenData.maxCount > 0,
    win() {
      halloween().addResourceCount(20);
      // This ends only when the hits have brought `remainCount` down to zero, so the resources
      // have to be added first.
      while (halloween().halloweenData.remainCount > 0) halloween().hitPumpkins();
    },
  },
  {
    name: 'spaceTravel',
    amounts: [2, 15],
    event: space,
    join: () => space().requestJoinFiveGroup(),
    isOn: () => space().group.members.length === 5,
    win: () => space().addUserScore(999),
  },
] as const)(
  '$name: a player who has won offline gets the first prize, even if the rivals have finished before the server knows',
  async ({ name, amounts, event, join, isOn, win }) => {
    const run = await startGameWithRace(name);
    await runUntilSettled<unknown>(run, join());
    serverClock.skipped += 10;
    await run.runUntil(isOn);
    const id = pbMsg.EnMid.MID_NC_USER_SAVE_DATA;
    // The high count makes repeated saves fail too, not just the first one. `cancelPlanned`
    // removes whatever is left of it.
    run.server.faults.planFault({ id, lost: 'request', times: 999 });
    win();
    PlayerManager.forceSync();
    await runUntilSettled(run, timers.sleep(20));
    // Moves the server 60 seconds past the end of the event. Without an activity, the interval
    // counts as 0.
    serverClock.skipped += (event().activity?.intervalToOffline() ?? 0) + 60;
    await endGame();
    run.server.faults.cancelPlanned();
    await run.open();
    // Skips the welcome mail, and stays undefined until another mail arrives, which is what the
    // wait below needs.
    const prize = () => Mailbox.instance.mails.find(({ id }) => !id.endsWith('welcome'));
    await run.runUntil(prize);
    expect(prize()?.rewards.map(({ amount }) => amount)).toEqual(amounts);
  },
);
