import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { cards as tables } from '../../content/tables/cards';
import { findChromium } from './chromium';
import { GamePage } from './game-page';
import { GameServer } from './game-server';

const { id: groupId, matchId } = tables.mainCardGroups[0] ?? {};
const PATIENT = { timeout: 30_000 };

/** A record whose first group has this text. */
const withGroup = (data: string) => ({
  cardData: { mainDatas: [{ matchId, cardGroupDatas: [{ groupId, data }] }], hadGuide: true },
});

const textOf = (game: GamePage, path: string) =>
  game.page.evaluate((name) => window.game?.text?.(name), path);

async function openAlbum(game: GamePage): Promise<void> {
  await game.closePopUps();
  await game.tapOn('items/card');
  await game.closePopUps();
  await game.tapOn('main_select');
}

/** Leaves the first card of the first group open, and returns what is said below it. */
async function showCard(game: GamePage) {
  await game.tapOn('group_0/click_btn');
  await game.tapOn('card_list/slot_0');
  await game.find('large_face');
  return textOf(game, 'note');
}

describe.skipIf(!findChromium())('a card gift between two browsers', () => {
  let server: GameServer;
  let giver: GamePage;
  let friend: GamePage;

  beforeAll(async () => {
    server = await GameServer.start({ STAND_INS: '1' });
    giver = await GamePage.launch({ isSmall: true, level: 18 });
    friend = await GamePage.launch({ isSmall: true, level: 18 });
  });
  afterAll(async () => {
    await Promise.all([giver?.close(), friend?.close()]);
    await server?.stop();
  });

  test('one player gives a spare card, and the other takes it from its link', async () => {
    await giver.open(server.address, withGroup('2|3'));
    await giver.tapOn('skip_btn');
    // The first window of the start.
    await giver.find('close_btn');
    await openAlbum(giver);
    expect(await showCard(giver)).toContain('3');
    // This browser has no share sheet, so the link is copied.
    await giver.page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
    const copied = () => giver.page.evaluate(() => navigator.clipboard.readText());
    await giver.tapOn('give_btn');
    await expect.poll(copied, PATIENT).toContain('recordId=');
    const [link = ''] = /http\S+/.exec(await copied()) ?? [];

    await friend.open(link, withGroup('2|1'));
    await friend.tapOn('skip_btn');
    await friend.closePopUps('get_card_view');
    await friend.tapOn('get_card_view/panel/claim_btn');

    await giver.tapOn('group_detail_view/panel/close_btn');
    await giver.tapOn('entrance_2017');
    await giver.find('sended');
    await openAlbum(friend);
    await friend.tapOn('entrance_2017');
    await friend.tapOn('tabs/taken');
    await friend.find('received');

    for (const game of [giver, friend]) {
      await game.tapOn('change_list_view/panel/close_btn');
      expect(await showCard(game)).toContain('2');
      expect(game.errors).toEqual([]);
    }
  });
});
