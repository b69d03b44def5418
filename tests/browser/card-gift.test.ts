import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { cards as tables } from '../../content/tables/cards';
import { DataKeys } from '../../src/player/record-areas';
import { pbMsg, pbVersion } from '../../src/protocol/messages';
import { findChromium } from './chromium';
import { GamePage } from './game-page';
import { GameServer } from './game-server';

const { EnMid } = pbMsg;

describe.skipIf(!findChromium())('a card gift in a browser', () => {
  let server: GameServer;
  let game: GamePage;

  beforeAll(async () => {
    server = await GameServer.start({ STAND_INS: '1' });
    game = await GamePage.launch({ isSmall: true, level: 18 });
  });
  afterAll(async () => {
    await game?.close();
    await server?.stop();
  });

  /** Another player, who has two copies of a card and gives one. */
  async function giveCard() {
    const { NetworkConfiguration } = await import('../../src/protocol/network-configuration');
    const { DefaultBaseURL } = await import('../../src/protocol/network-defines');
    const { NetworkSession } = await import('../../src/protocol/network-session');
    const configuration = new NetworkConfiguration(new URL(server.address).origin + DefaultBaseURL);
    configuration.addParamerter('vPb', pbVersion);
    const session = new NetworkSession(configuration);
    const post = async (id: pbMsg.EnMid, body?: object) =>
      (await session.POST(id, body).sendAsync()).response;
    const login = (await post(EnMid.MID_NC_VISITOR_LOGIN))?.takeResponsePart(pbMsg.NsUserLogin);
    configuration.addParamerter('uid', login?.content.uid);
    configuration.addParamerter('token', login?.content.token);

    const { id: groupId, matchId } = tables.mainCardGroups[0] ?? {};
    const cardId = `${groupId}10`;
    const saveData = pbMsg.NcUserSaveData.fromObject({
      data: { cardData: { mainDatas: [{ matchId, cardGroupDatas: [{ groupId, data: '2|2' }] }] } },
      version: 1,
      validData: [DataKeys.indexOf('cardData') + 1],
    });
    const given = await post(EnMid.MID_NC_GIVE_CARD, pbMsg.NcGiveCard.create({ cardId, saveData }));
    const recordId = given?.takeResponsePart(pbMsg.NsGiveCard)?.content.recordId ?? '';
    return {
      link: new URL(`?recordId=${recordId}&activity=card&cardId=${cardId}`, server.address).href,
      async isTaken() {
        const state = await post(
          EnMid.MID_NC_SEARCH_RECEIVE_CARD,
          pbMsg.NcSearchReceiveCard.create({ recordId }),
        );
        return state?.takeResponsePart(pbMsg.NsSearchReceiveCard)?.content.status;
      },
    };
  }

  test("a friend opens a gift's link and gets its card", async () => {
    await game.open(server.address);
    await game.tapOn('skip_btn');
    const gift = await giveCard();
    expect(await gift.isTaken()).toBe(false);

    await game.page.goto(gift.link);
    await game.ready();
    // Other windows of the start may come first.
    const where = (path: string) => game.page.evaluate((name) => window.game?.where?.(name), path);
    await expect
      .poll(
        async () => {
          if (await where('get_card_view/panel/claim_btn')) return true;
          const other =
            (await where('skip_btn')) ?? (await where('close_btn')) ?? (await where('ok_btn'));
          if (other && !(await gift.isTaken())) await game.tap(other);
          return false;
        },
        { timeout: 40_000, interval: 700 },
      )
      .toBe(true);
    expect(await gift.isTaken()).toBe(true);
    expect(game.errors).toEqual([]);
  }, 90_000);
});
