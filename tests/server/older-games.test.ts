/*
 * Checks what the server gives to games of different releases. Two sessions of the same player,
 * which differ only in their `vCode`, look at the same mailbox or open the same box, and the tests
 * compare what each is shown. Some tests add a route of their own to the server's features, so
 * that an ordinary message from the game triggers a mail or a prize with contents that an older
 * game lacks.
 */
import { expect, test } from 'vitest';
import type { Run } from '../../server/calendar';
import { features } from '../../server/features';
import { storeSaveAndGive } from '../../server/features/give';
import { sendMail } from '../../server/features/mailboxes';
import { gameKnowsRun } from '../../server/features/older-games';
import { type Context, playerRoute } from '../../server/messages/feature';
import { readBuiltTables } from '../../server/tables';
import { type MessageClass, pbMsg } from '../../src/protocol/messages';
import type { NetworkRequest } from '../../src/protocol/network-request';
import type { NetworkSession } from '../../src/protocol/network-session';
import { release } from '../../src/protocol/release';
import {
  createSaveRequest,
  openSession,
  registerPlayer,
  restart,
  sendAndGetErrorCode,
} from './harness';

const { EnActivityType, EnCode, EnMid, EnRewardType } = pbMsg;
/**
 * Times are in seconds here. The clock that is passed to `restart` multiplies them by 1000, as it
 * has to return milliseconds.
 */
const DAY = 86_400;
const START = 1_700_000_000;

/** A kind of reward and an item that no release has added yet. */
const laterKind = { type: 99, itemId: '', amount: 1 };
const laterItem = { type: EnRewardType.REWARD_TYPE_MERGE_ITEM, itemId: '99999', amount: 1 };
const power = { type: EnRewardType.REWARD_TYPE_POWER, itemId: '', amount: 5 };

async function partOf<T extends object>(request: NetworkRequest, type: MessageClass<T>) {
  // Despite the cast, this is undefined if the reply lacks the part. A caller that reads a field
  // of it then throws, which fails the test.
  return (await request.sendAsync()).response?.takeResponsePart(type)?.content as T;
}
/**
 * Opens a session for the player of `device`, with a game of the release `vCode`. 0 stands for
 * games that are so old that they don't name their release.
 */
function openSessionOfRelease(vCode: number, device: NetworkSession): NetworkSession {
  const other = openSession(device);
  other.configuration.addParamerter('vCode', vCode);
  return other;
}
/**
 * Lists each mail as its title and its number of rewards, so 'laterItem 0' is a mail that is still
 * shown but has nothing left to claim.
 */
const titles = async (device: NetworkSession) => {
  const request = device.POST(EnMid.MID_NC_EMAIL_LIST);
  const { emails } = await partOf(request, pbMsg.NsEmailList);
  return emails.map(({ title, rewards }) => `${title} ${rewards.length}`);
};
const take = (device: NetworkSession, emailId: string) =>
  sendAndGetErrorCode(device.POST(EnMid.MID_NC_TAKE_EMAIL, pbMsg.NcTakeEmail.create({ emailId })));

test('a server accepts a game that is newer than itself', async () => {
  const device = openSessionOfRelease(release + 1, await registerPlayer());
  device.configuration.addParamerter('vPb', 501);
  expect(await sendAndGetErrorCode(device.POST(EnMid.MID_NC_AUTO_LOGIN))).toBe(EnCode.CODE_SUCCESS);
});

test('a mail with rewards that an older game lacks waits for a newer one, and is paid once', async () => {
  let now = START;
  const sender = playerRoute(EnMid.MID_NC_GET_NORMAL_RANK, async (context) => {
    // The names of the two constants become the ids and titles of the letters. Each letter also
    // holds `power`, which an older game knows, to show that one unknown reward holds back the
    // whole mail.
    for (const [id, reward] of Object.entries({ laterKind, laterItem })) {
      const letter = { id, title: id, content: '', rewards: [power, reward], days: 3 };
      await sendMail(context, context.player.uid, letter);
    }
    return [];
  });
  await restart({ clock: () => now * 1000, features: [...features, { routes: [sender] }] });
  const device = await registerPlayer();
  // The id of a mail is made of the player's uid and the id of the letter.
  const mailId = `${device.configuration.getParameter('uid')}-laterItem`;
  await device.POST(EnMid.MID_NC_GET_NORMAL_RANK).sendAsync();
  const [older, newer] = [openSessionOfRelease(0, device), openSessionOfRelease(release, device)];

  expect(await titles(older)).toEqual(['mail_welcome_title 2']);
  // This is far beyond the letter's 3 days, so a mail whose time ran from the day it was sent
  // would be lost by now.
  now += 50 * DAY;
  expect(await titles(older)).toEqual(['mail_welcome_title 2']);
  expect(await take(older, mailId)).toBe(EnCode.CODE_EMAIL_NOT_FOUND);
  const all = await partOf(older.POST(EnMid.MID_NC_TAKE_ALL_EMAIL), pbMsg.NsTakeAllEmail);
  expect(all.takeEmails).toEqual([]);

  expect(await titles(newer)).toContain('laterItem 2');
  now += 2 * DAY;
  // The claim comes 52 days after the mail was sent, but only 2 days after the newer game first
  // listed it, which is within its 3 days.
  expect(await take(newer, mailId)).toBe(EnCode.CODE_SUCCESS);
  // The game confirms the gift by saving the mail's id in its record.
  await createSaveRequest(newer, 1, {
    resourceData: { orderData: { mailId: [mailId] } },
  }).sendAsync();
  // The mail must stay in the list. Otherwise the older game would delete its note that the player
  // has already received the gift.
  expect(await titles(older)).toContain('laterItem 0');
});

/** Gives a prize to each player who sends this message. */
const prize = playerRoute(pbMsg.NcOpenCardBox, async (context) => {
  const rewards = [power, laterItem].map((reward) => pbMsg.RewardItem.create(reward));
  const saveData = pbMsg.NcUserSaveData.create({ version: 1 });
  // The prize is given together with a save of version 1, the number that matters for
  // `giftsNotedSince` below.
  const change = await storeSaveAndGive(context, saveData, rewards, { cause: 'prize' });
  return [pbMsg.NsGetStoreCardReward.create({ change })];
});
/**
 * Leaves out the whole feature that handles the same message, so that `prize` is the one to answer
 * it. A feature without routes stays, because `!undefined` is true.
 */
const others = features.filter(({ routes }) => !routes?.some(({ id }) => id === prize.id));

test('an older game gets the part of a prize that it knows, and a newer one gets the rest by mail', async () => {
  await restart({ features: [...others, { routes: [prize] }] });
  const device = await registerPlayer();
  const request = openSessionOfRelease(0, device).POST(
    EnMid.MID_NC_OPEN_CARD_BOX,
    pbMsg.NcOpenCardBox.create(),
  );
  const { change } = await partOf(request, pbMsg.NsGetStoreCardReward);
  // Only the 5 power are paid at once. The older game isn't told about the item, which waits in a
  // mail that the newer game can see.
  expect(change?.changes.map(({ amount }) => amount)).toEqual([5]);
  expect(await titles(openSessionOfRelease(0, device))).toEqual(['mail_welcome_title 2']);
  expect(await titles(openSessionOfRelease(release, device))).toContain('mail_later_title 1');
});

// The prize belongs to version 1, and the save of version 5 doesn't mention it. A game that has
// noted gifts since version 1 would have listed it, so it was lost and both rewards are mailed.
// With no number, or with 3, the missing note proves nothing, and null stands for no mail.
test.each([
  ['a game that records gifts, but not this one', { giftsNotedSince: 1 }, 'mail_lost_title 2'],
  ['a game that records no gifts', {}, null],
  ['a game that has recorded gifts only since then', { giftsNotedSince: 3 }, null],
])('after a save of %s (%o), the mail about the lost gift is %s', async (_, orderData, title) => {
  await restart({ features: [...others, { routes: [prize] }] });
  const device = await registerPlayer();
  await device.POST(EnMid.MID_NC_OPEN_CARD_BOX, pbMsg.NcOpenCardBox.create()).sendAsync();
  await createSaveRequest(device, 5, { xyzData: {}, resourceData: { orderData } }).sendAsync();
  expect(await titles(device)).toEqual([title, 'mail_welcome_title 2'].filter(Boolean));
});

test('a card box gives an older game only cards that it knows', async () => {
  const tables = readBuiltTables();
  const known = tables.maincards[0]!;
  // The copy differs only in its id, so both cards are in the same box, and the tables hold no
  // others that could be drawn.
  const later = pbMsg.Maincard.create({ ...known, id: 'later' });
  await restart({ tables: pbMsg.ClientConfig.create({ ...tables, maincards: [known, later] }) });
  const device = await registerPlayer();
  async function drawnBy(vCode: number) {
    const drawn = new Set<string>();
    // Sixteen seeds give both cards a chance to turn up, and the set drops the repeats.
    for (let randSeed = 0; randSeed < 16; randSeed++) {
      const box = pbMsg.NcOpenCardBox.create({ boxId: known.boxId, randSeed });
      const request = openSessionOfRelease(vCode, device).POST(EnMid.MID_NC_OPEN_CARD_BOX, box);
      drawn.add((await partOf(request, pbMsg.NsOpenCardBox)).cardId);
    }
    return [...drawn].sort();
  }
  expect(await drawnBy(0)).toEqual([known.id]);
  expect(await drawnBy(release)).toEqual([known.id, later.id]);
});

test.each([
  ['an event of a later release', { type: 99 }, false],
  [
    'a season of a later release',
    { type: EnActivityType.ACTIVITY_TYPE_MATCH_CARD, activityParam: 's9' },
    false,
  ],
  [
    'a cup of a later release',
    { type: EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP, activityParam: '9' },
    false,
  ],
  ['a season', { type: EnActivityType.ACTIVITY_TYPE_MATCH_CARD, activityParam: 's0002' }, true],
  ['a cup', { type: EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP, activityParam: '1450001' }, true],
  ['a race', { type: EnActivityType.ACTIVITY_TYPE_CANDY, activityParam: '' }, true],
])('%s (%o) is listed for an older game: %s', (_, run, isListed) => {
  const tables = readBuiltTables();
  // The season and the cup are added to the server's tables, where the runs find them by `matchId`
  // 's9' and by `id` '9'. If an older game isn't shown them, the reason is its release and not a
  // missing row.
  tables.seasonCardGroups.push(pbMsg.SeasonCardGroup.create({ id: '9', matchId: 's9' }));
  tables.levelChallengePasss.push(pbMsg.LevelChallengePass.create({ id: '9' }));
  const listFor = (vCode: number) =>
    gameKnowsRun({ head: pbMsg.NcHead.create({ vCode }), tables } as Context, run as Run);
  // A game of the server's own release is shown every one of these runs, even the one of the
  // unknown type 99.
  expect([listFor(0), listFor(release)]).toEqual([isListed, true]);
});
