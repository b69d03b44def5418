/*
 * Adds a handler of its own to a running server, to observe what features can rely on.
 * `restartWithHandler` puts it behind a message that is otherwise unused, and devices trigger it
 * by posting `ID`. Handlers report back through variables of the test, as server and test share
 * one process. Players can register before the restart, because their accounts stay in the data
 * folder.
 */
import { expect, test } from 'vitest';
import { features } from '../../server/features';
import { type PlayerContext, playerRoute } from '../../server/messages/feature';
import { Refusal } from '../../server/messages/refusal';
import { Documents } from '../../server/store/documents';
import { pbMsg } from '../../src/protocol/messages';
import type { NetworkSession } from '../../src/protocol/network-session';
import { createSaveRequest, registerPlayer, restart, sendAndGetErrorCode } from './harness';

const { EnCode, EnMid } = pbMsg;

/** A message that no feature of the game handles. */
const ID = EnMid.MID_NC_AUTHENTICATION;

/**
 * The usual features stay in place beside the added route, so that logins and saves keep working.
 */
function restartWithHandler(handle: (context: PlayerContext) => unknown): Promise<void> {
  const route = playerRoute(ID, async (context) => {
    await handle(context);
    return [];
  });
  return restart({ features: [...features, { routes: [route] }] });
}

const uidOf = (device: NetworkSession) => String(device.configuration.getParameter('uid'));

test("a slow request delays the same player's next one, but no other player's", async () => {
  const [slow, other] = [await registerPlayer(), await registerPlayer()];
  let release = () => {};
  // Resolves only once the handler runs, so the slow request is certainly being handled when the
  // others are sent. By then, `release` is the function that lets it finish.
  const hasBegun = new Promise<void>((begin) => {
    const hold = () =>
      new Promise<void>((resolve) => {
        release = resolve;
        begin();
      });
    void restartWithHandler(hold).then(() => sendAndGetErrorCode(slow.POST(ID)));
  });
  await hasBegun;
  const next = createSaveRequest(slow, 1, {});
  const nextCode = sendAndGetErrorCode(next);
  for (const version of [1, 2, 3])
    expect(await sendAndGetErrorCode(createSaveRequest(other, version, {}))).toBe(0);
  // By now three saves of the other player have been answered, one after another, while this
  // earlier one still waits.
  expect(next.response).toBeNull();
  release();
  expect(await nextCode).toBe(0);
});

test('if many players send gifts to one player at once, each gift arrives once and a refused one changes nothing', async () => {
  const friend = uidOf(await registerPlayer());
  const crowd = await Promise.all(Array.from({ length: 30 }, registerPlayer));
  const miser = uidOf(crowd[0]!);
  const gifts = new Documents<string[]>('gifts');
  let longest: string[] = [];
  await restartWithHandler(async ({ transaction, player, findPlayer }) => {
    const { uid } = (await findPlayer(friend))!;
    // Reading the list and then writing a longer one loses gifts if two handlers overlap. Only
    // transactions that take effect one after another keep all 29.
    const received = (await gifts.get(transaction, uid)) ?? [];
    longest = received;
    gifts.put(transaction, uid, [...received, player.uid]);
    // The refusal comes after `put`, so it also checks that a write already made is undone.
    if (player.uid === miser) throw new Refusal(EnCode.CODE_FAIL);
  });

  const requests = crowd.map((device) => device.POST(ID));
  // The same request objects are sent twice, and a repeated gift must not be added again. The
  // second round also lets a handler see the complete list, since a handler reads it before adding
  // its own gift.
  for (const _ of ['first', 'repeated']) {
    const codes = await Promise.all(requests.map(sendAndGetErrorCode));
    expect(codes).toEqual(crowd.map((_, index) => (index === 0 ? EnCode.CODE_FAIL : 0)));
  }
  expect(longest.toSorted()).toEqual(crowd.slice(1).map(uidOf).sort());
});

test('features get the tables that were built, and stand-ins are off by default', async () => {
  const device = await registerPlayer();
  let seen = {};
  await restartWithHandler(({ tables, standIns }) => {
    seen = { firstLevel: tables.levels[0]?.id, standIns };
  });
  await device.POST(ID).sendAsync();
  expect(seen).toEqual({ firstLevel: '1', standIns: false });
});
