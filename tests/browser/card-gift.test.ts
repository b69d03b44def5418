/*
 * Plays a gift between two phones that share one server. The giver's link carries the gift to the
 * friend, and afterwards both albums have to show the gift and the new count. The steps alternate
 * between the phones, because the giver sees the gift as taken only after the friend has claimed
 * it.
 */
import { expect } from 'vitest';
import { cards as tables } from '../../content/tables/cards';
import type { GamePage } from './game-page';
import { LONGEST_WAIT } from './played-page';
import { startPhone, startServer, test } from './set-up';

/**
 * Both records and the album steps rely on the first group of the table, so its ids are read from
 * there.
 */
const { id: groupId, matchId } = tables.mainCardGroups[0] ?? {};

/** Returns a record in which `data` describes the cards of the first group. */
const recordWithGroup = (data: string) => ({
  cardData: { mainDatas: [{ matchId, cardGroupDatas: [{ groupId, data }] }], hadGuide: true },
});

/**
 * The function runs inside the page and can't see variables of the test, so the path is passed as
 * an argument.
 */
const textOf = (game: GamePage, path: string) =>
  game.page.evaluate((name) => window.game?.text?.(name), path);

async function openAlbum(game: GamePage): Promise<void> {
  await game.closePopUps();
  await game.goTo('group_0/click_btn', ['main_select', 'items/card']);
}

/** Opens the first card of the first group, and returns the text below it. */
async function openFirstCard(game: GamePage) {
  await game.goTo('card_list/slot_0', ['group_0/click_btn']);
  await game.goTo('large_face', ['card_list/slot_0']);
  return textOf(game, 'note');
}

test('a player gives away a spare card, and a friend gets it by opening the link', async () => {
  const server = await startServer();
  const giver = await startPhone({ level: 18 });
  const friend = await startPhone({ level: 18 });
  // The giver starts with "2|3" and the friend with "2|1". One card changes hands, so both end
  // with a text that contains 2: 3 - 1 and 1 + 1.
  await giver.open(server.address, recordWithGroup('2|3'));
  await giver.tapOn('skip_btn');
  await openAlbum(giver);
  expect(await openFirstCard(giver)).toContain('3');
  // This browser has no share sheet, so the game copies the link to the clipboard.
  await giver.page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  // Reads the clipboard anew on each call, so that the poll below can wait until the game has
  // copied the link.
  const copied = () => giver.page.evaluate(() => navigator.clipboard.readText());
  await giver.tapOn('give_btn');
  await expect.poll(copied, { timeout: LONGEST_WAIT }).toContain('recordId=');
  // Takes the part from "http" to the next white space, in case the copied text has words around
  // the link.
  const [link = ''] = /http\S+/.exec(await copied()) ?? [];

  // The friend enters through the link instead of the server's plain address, since the link
  // identifies the gift.
  await friend.open(link, recordWithGroup('2|1'));
  await friend.tapOn('skip_btn');
  await friend.goTo('get_card_view/panel/claim_btn');
  await friend.tapOn('get_card_view/panel/claim_btn');

  await giver.tapOn('group_detail_view/panel/close_btn');
  await giver.goTo('tabs/taken', ['entrance_2017']);
  await giver.waitFor('sended');
  await openAlbum(friend);
  await friend.goTo('tabs/taken', ['entrance_2017']);
  await friend.tapOn('tabs/taken');
  await friend.waitFor('received');

  for (const game of [giver, friend]) {
    // The list covers the album and has to be closed before the card can be opened again.
    await game.tapOn('change_list_view/panel/close_btn');
    expect(await openFirstCard(game)).toContain('2');
    expect(game.errors).toEqual([]);
  }
});
