import { expect, onTestFinished, test } from 'vitest';
import { findChromium } from './chromium';
import { GamePage } from './game-page';
import { GameServer } from './game-server';

test.skipIf(!findChromium())(
  'a window whose code was cut off opens when the network is back',
  async () => {
    const server = await GameServer.start();
    const game = await GamePage.launch({ isSmall: true });
    onTestFinished(async () => {
      await game.close();
      await server.stop();
    });
    await game.open(server.address);
    await game.tapOn('skip_btn');
    await game.openBoard();

    const code = /ware-house-view-[\w-]+\.js$/;
    await game.page.route(code, (route) => route.abort());
    const cutOff = game.page.waitForEvent('requestfailed');
    await game.tapOn('ware_house_entry');
    expect((await cutOff).url()).toMatch(code);

    await game.page.unroute(code);
    await game.tapOn('ware_house_entry');
    await game.find('ware_house_view/panel');
  },
);
