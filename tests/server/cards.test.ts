/*
 * Tests the server's card requests: opening boxes, giving a card away and claiming the gift, plus
 * the weighted draw on its own. The players made here send their card record inside each give or
 * take request, and a fresh login shows what the server has kept. A gift and its claim are linked
 * by the record id in the reply to the giver, so giving has to come first. Some tests restart the
 * server with other tables or another clock.
 */
import { expect, test } from 'vitest';
import { cards as tables } from '../../content/tables/cards';
import { drawCard } from '../../server/features/cards/draw';
import { readBuiltTables } from '../../server/tables';
import { areaNumbersIn } from '../../src/player/record-areas';
import { pbMsg } from '../../src/protocol/messages';
import { release } from '../../src/protocol/release';
import { logIn, openSession, registerPlayer, restart, sendAndGetErrorCode } from './harness';

const { EnCode, EnMid } = pbMsg;
const { id: groupId = '', matchId } = tables.mainCardGroups[0] ?? {};
const cardId = `${groupId}10`;

/** Registers a player in whose record `data` describes the cards of the first group. */
async function registerPlayerWithCards(data: string, counters = {}) {
  const device = await registerPlayer();
  const cardData = { mainDatas: [{ matchId, cardGroupDatas: [{ groupId, data }] }], ...counters };
  const areas = { cardData };
  let version = 0;
  const saveData = () => {
    // Versions rise by two with each request (2, 4, 6), while the areas stay as they were at
    // registration. A later request therefore reports the original card counts again.
    version += 2;
    return pbMsg.NcUserSaveData.fromObject({
      data: areas,
      validData: areaNumbersIn(areas),
      version,
    });
  };
  return {
    device,
    give: (id = cardId) =>
      device.POST(
        EnMid.MID_NC_GIVE_CARD,
        pbMsg.NcGiveCard.create({ cardId: id, saveData: saveData() }),
      ),
    take: (recordId: string) =>
      device.POST(
        EnMid.MID_NC_RECEIVE_CARD,
        pbMsg.NcReceiveCard.create({ recordId, saveData: saveData() }),
      ),
    async stored() {
      const copy = await logIn(openSession(device), EnMid.MID_NC_AUTO_LOGIN);
      return copy.data?.cardData?.mainDatas[0]?.cardGroupDatas[0]?.data;
    },
  };
}

test("the chef's cards only come from the kitchen's boxes, even before their group is unlocked", async () => {
  const { device } = await registerPlayerWithCards('0|0');
  async function groupsIn(boxId: string) {
    const groups = new Set<string | undefined>();
    for (let randSeed = 0; randSeed < 8; randSeed++) {
      const box = pbMsg.NcOpenCardBox.create({ boxId, randSeed });
      const { response } = await device.POST(EnMid.MID_NC_OPEN_CARD_BOX, box).sendAsync();
      const drawn = response?.takeResponsePart(pbMsg.NsOpenCardBox)?.content.cardId;
      // A reply without a card puts undefined into the set, so a failed draw also breaks the
      // comparison with a single group.
      groups.add(tables.maincards.find(({ id }) => id === drawn)?.groupId);
    }
    return [...groups];
  }
  const chef = tables.mainCardGroups.find(({ groupLevel }) => groupLevel === 11);
  expect(await groupsIn(tables.mainCardGroups[0]?.boxId ?? '')).toEqual([groupId]);
  expect(await groupsIn(chef?.boxId ?? '')).toEqual([chef?.id]);
});

test("a gift changes both records once, and its giver can't claim it", async () => {
  // The number after the bar counts copies of the card. The giver needs two, because the last copy
  // can't be given away.
  const giver = await registerPlayerWithCards('2|2');
  const { response } = await giver.give().sendAsync();
  const recordId = response?.takeResponsePart(pbMsg.NsGiveCard)?.content.recordId ?? '';
  expect(recordId).toMatch(/^\w{16}\|0$/);
  expect(await sendAndGetErrorCode(giver.take(recordId))).toBe(EnCode.CODE_INVALID_REWARD);
  // These players are refused, and the gift stays available.
  expect(await sendAndGetErrorCode((await registerPlayerWithCards('')).take(recordId))).toBe(
    EnCode.CODE_ACTIVITY_NOT_JOIN,
  );
  // The friends below have the same '0|0' and may claim, so only the ten cards already received
  // can cause this refusal.
  const sated = await registerPlayerWithCards('0|0', { receiveNumber: 10 });
  expect(await sendAndGetErrorCode(sated.take(recordId))).toBe(EnCode.CODE_FAIL);

  const friends = [await registerPlayerWithCards('0|0'), await registerPlayerWithCards('0|0')];
  const codes = await Promise.all(
    friends.map((friend) => sendAndGetErrorCode(friend.take(recordId))),
  );
  // Both friends claim at the same time, and either may win. So the checks count the refusals, and
  // accept any numeric uid in the giver's history.
  expect(codes.filter((code) => code === EnCode.CODE_GOT_REWARD)).toHaveLength(1);

  const asked = pbMsg.NcGetCardExchangeRecord.create({ exchangeType: 1 });
  const history = await giver.device.POST(EnMid.MID_NC_GET_CARD_EXCHANGE_RECORD, asked).sendAsync();
  expect(
    history.response?.takeResponsePart(pbMsg.NsGetCardExchangeRecord)?.content.list,
  ).toMatchObject([{ recordId, cardId, uid: expect.stringMatching(/^\d+$/) }]);
  // One of two copies is left; a gift that was subtracted twice would leave 0. The server writes
  // the short '2|2' back with one entry for each of nine cards.
  expect(await giver.stored()).toBe('200000000|1,0,0,0,0,0,0,0,0');
  expect(await Promise.all(friends.map((friend) => friend.stored()))).toContain(
    '100000000|1,0,0,0,0,0,0,0,0',
  );
});

test('a given card that an older game lacks can be taken after an update', async () => {
  const built = readBuiltTables();
  // The added card copies the first one except for its group and id. The giver's data has a tenth
  // entry for it, with two copies.
  const later = pbMsg.Maincard.create({ ...built.maincards[0], groupId, id: `${groupId}99` });
  const maincards = [...built.maincards, later];
  await restart({ tables: pbMsg.ClientConfig.create({ ...built, maincards }) });
  const giver = await registerPlayerWithCards('0000000002|0,0,0,0,0,0,0,0,0,2');
  const { response } = await giver.give(later.id).sendAsync();
  const recordId = response?.takeResponsePart(pbMsg.NsGiveCard)?.content.recordId ?? '';
  const friend = await registerPlayerWithCards('0|0');
  // The server judges by vCode which release the device runs. This refusal must not use up the
  // gift, because the same record id is claimed again below.
  friend.device.configuration.addParamerter('vCode', 0);
  expect(await sendAndGetErrorCode(friend.take(recordId))).toBe(EnCode.CODE_ACTIVITY_NOT_OPEN);
  friend.device.configuration.addParamerter('vCode', release);
  expect(await sendAndGetErrorCode(friend.take(recordId))).toBe(EnCode.CODE_SUCCESS);
});

// Each row holds a name, the card data, the record's counters and the expected code. Nine copies
// would be enough in the last row, so its refusal comes from the counter of 99.
test.each([
  ['the last copy', '2|1', {}, EnCode.CODE_RESOURCE_NOT_ENOUGH],
  ['a card that they have never had', '0|0', {}, EnCode.CODE_RESOURCE_NOT_ENOUGH],
  ['more cards than a day allows', '2|9', { shareNumber: 99 }, EnCode.CODE_FAIL],
])("a player can't give away %s", async (_, text, counters, code) => {
  expect(await sendAndGetErrorCode((await registerPlayerWithCards(text, counters)).give())).toBe(
    code,
  );
});

test("a player whose record doesn't count gifts can give at most fifty a day", async () => {
  const giver = await registerPlayerWithCards('2|9');
  // Nine copies last for fifty gifts because each request sends the unchanged record again. That
  // record has no shareNumber, so the limit has to come from the server's own count.
  for (let count = 0; count < 50; count++) await giver.give().sendAsync();
  expect(await sendAndGetErrorCode(giver.give())).toBe(EnCode.CODE_FAIL);
  await restart({ clock: () => 1_700_086_401_000 });
  await giver.give().sendAsync();
});

test('cards of the same level share the probability of that level', () => {
  const cards = [{ level: 1 }, { level: 1 }, { level: 3 }];
  // Two cards share the 80 of level 1, so each weighs 40, and the card of level 3 weighs 20. The
  // 50 of level 2 drops out because no card has that level. Of the total of 100, the borders lie
  // at 0.4 and 0.8: a chance of 0.39 draws the first card, 0.41 the second and 0.81 the third.
  const drawn = [0, 0.39, 0.41, 0.79, 0.81].map((chance) => drawCard(cards, [80, 50, 20], chance));
  expect(drawn.map((card) => card && cards.indexOf(card))).toEqual([0, 0, 1, 1, 2]);
});
