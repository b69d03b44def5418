/*
 * Each case sends a request whose reply is held back, makes a change in the meantime, and checks
 * that the late reply doesn't bring back the earlier state. The table supplies the requests and
 * changes as functions, while the shared test body starts the session, delays one reply and fixes
 * the order. That order matters: the delay is set up after `prepare`, so preparation can't use it
 * up, and `change` begins while the first reply is still on its way.
 */
import { expect, test } from 'vitest';
import { decodeMessage } from '../../server/messages/endpoint';
import { Invitations, type InviteStep } from '../../src/activities/invite/invitations';
import { InviteStatus } from '../../src/activities/invite/invite-status';
import { CandyController } from '../../src/events/candy/candy-controller';
import { League } from '../../src/passcard/league/league';
import { rankingOf } from '../../src/passcard/rank/ranking-controller';
import { PlayerManager } from '../../src/player/player-manager';
import { pbMsg } from '../../src/protocol/messages';
import { Friend } from '../../tools/bot/friend';
import type { Session } from '../../tools/bot/session';
import { startSessionWithEvents } from '../support/event-runs';
import { passSeconds } from '../support/shopper';

const { EnMid } = pbMsg;

interface Case {
  readonly prepare?: (session: Session) => Promise<unknown>;
  /** A request that is sent before the change, and whose reply arrives after it. */
  readonly list: pbMsg.EnMid;
  readonly ask: () => Promise<unknown>;
  readonly change: () => Promise<unknown>;
  readonly isChanged: () => boolean;
}

/**
 * The controllers are looked up at each call, because the table below is built when the module
 * loads, before a session has begun.
 */
const invitations = () => Invitations.instance;
const candy = () => CandyController.instance;
const ranking = () => rankingOf('rose');
/**
 * Only `ask` writes this, when its reply arrives. `changeGroup(7)` leaves it alone, so the case
 * passes only if the late request itself ends with group 7.
 */
let groupShown: number | null = 0;

const cases: Readonly<Record<string, Case>> = {
  'a reward for friends': {
    async prepare({ phone }) {
      await Friend.invitedBy(PlayerManager.instance.userData.userId, phone.server);
      await invitations().tryRefresh();
    },
    list: EnMid.MID_NC_FRIEND_INVITE_DATA,
    ask: () => invitations().tryRefresh(),
    change: () => invitations().claimStep(invitations().steps[0] as InviteStep),
    isChanged: () => invitations().steps[0]?.status === InviteStatus.Taken,
  },
  'a region': {
    list: EnMid.MID_NC_GET_ACTIVITY_RANK_GROUP,
    ask: () => League.instance.requestRegionInfo(),
    change: () => League.instance.requestChangeRegionInfo(330_000, 330_100),
    isChanged: () => League.instance.ProvinceId === 330_000,
  },
  'a group': {
    list: EnMid.MID_NC_GET_ACTIVITY_RANK_GROUP,
    ask: async () => {
      groupShown = await ranking().requestRankGroup();
    },
    change: () => ranking().changeGroup(7),
    isChanged: () => groupShown === 7,
  },
  'a room of candy': {
    async prepare(session) {
      for (let count = 0; count < 3; count++) candy().addCandy();
      await passSeconds(session, 60);
      candy().forward(1);
      candy().candyData.addCandy(99);
    },
    list: EnMid.MID_NC_SEARCH_CANDY_ADVENTURE_DATA,
    ask: () => candy().refreshRace(),
    change: () => candy().occupyRoom(1),
    isChanged: () => candy().matchRoomData.heldRooms.length === 1,
  },
};

test.each(Object.entries(cases))(
  '%s that the player has just got is not undone by the late reply to an earlier request',
  async (_, { prepare, list, ask, change, isChanged }) => {
    const events = ['rose', 'league', 'candy'] as const;
    const session = await startSessionWithEvents({ seed: 3, events, keepsBooks: false }, 16);
    await prepare?.(session);
    // Only requests for the list count down: the first sees 1 and is slow, the second sees 0 and
    // is answered normally, even if the change itself causes it.
    let slow = 1;
    session.phone.fateOf = ({ form }) => {
      const isList = decodeMessage(form?.data ?? '')?.body?.mid === list;
      return isList && slow-- > 0 ? 'slow' : 'fine';
    };
    // Awaiting this would put the change after the reply, and the two would no longer overlap.
    void ask();
    await passSeconds(session, 1);
    void change();
    await passSeconds(session, 7);
    expect(isChanged()).toBe(true);
  },
);
