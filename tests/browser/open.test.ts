import type { Request } from 'playwright-core';
import sharp from 'sharp';
import { afterAll, afterEach, beforeAll, describe, expect, test } from 'vitest';
import { fromBase64, toBase64 } from '../../src/protocol/base64';
import { pbMsg } from '../../src/protocol/messages';
import { findChromium } from './chromium';
import { GamePage } from './game-page';
import { GameServer } from './game-server';

/** What a server says that nobody may enter now. */
function refusal(request: Request): string {
  const form = new URLSearchParams(request.postData() ?? '');
  const { head, body } = pbMsg.NcMessage.decode(fromBase64(form.get('data') ?? ''));
  const closed = pbMsg.NsBody.create({ mid: body?.mid, code: pbMsg.EnCode.CODE_SERVER_CLOSED });
  const reply = pbMsg.NsMessage.create({ msgId: head?.msgId, bodies: [closed] });
  return toBase64(pbMsg.NsMessage.encode(reply));
}

describe.skipIf(!findChromium())('the game in a browser', () => {
  let server: GameServer;
  let game: GamePage;

  beforeAll(async () => {
    server = await GameServer.start();
  });
  afterAll(() => server?.stop());
  afterEach(() => game?.close());

  const playerId = () => game.page.evaluate(() => window.game?.playerId?.());

  test('opens for a new player, who is the same one after a reload', async () => {
    game = await GamePage.launch({ isNew: true, isSmall: true });
    await game.page.goto(server.address);
    await game.tapOn('agree_btn');
    await game.ready();
    const { channels } = await sharp(await game.picture('browser-open')).stats();
    expect(channels.some(({ stdev }) => stdev > 2)).toBe(true);
    await game.tapOn('skip_btn');
    await game.find('room_view');

    const player = await playerId();
    expect(player).toMatch(/^\d+$/);
    await game.page.reload();
    await game.ready();
    await game.find('room_view');
    expect(await playerId()).toBe(player);
    expect(game.errors).toEqual([]);
  });

  test('closes itself behind its first picture while the server is being cleaned', async () => {
    game = await GamePage.launch({ isSmall: true });
    const messages = '**/kesto/api/msg';
    await game.page.route(messages, (route) => route.fulfill({ body: refusal(route.request()) }));
    await game.page.goto(server.address);
    await game.tapOn('green_btn');
    await game.page.unroute(messages);
    await game.page.getByRole('button', { name: '回到小巷' }).tap();
    await game.ready();
  });

  test('offers to try again when nothing arrives, and then opens', async () => {
    game = await GamePage.launch({ isSmall: true });
    const lost = '**/app/**';
    await game.page.route(lost, (route) => route.abort());
    await game.page.goto(server.address);
    const again = game.page.getByRole('button', { name: '再试一次' });
    await again.waitFor();
    await game.page.unroute(lost);
    await again.tap();
    await game.ready();
  });
});
