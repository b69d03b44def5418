/*
 * Backs up the server, lets a player earn something, puts the backup back, and checks that the
 * phone's record survives and reaches the server again. The two cases differ in whether the backup
 * already contains the account, which decides the label on the restart button. A shared run is
 * prepared before each test and closed after it.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { i18nManager } from '../../src/core/i18n-manager';
import { Label } from '../../src/engine';
import { purchase } from '../../src/platform/pay/purchase';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { GameRun } from './start-game';

const { EnPayPointType } = pbMsg;

let run: GameRun;

beforeEach(async () => {
  run = await GameRun.prepare();
});
afterEach(() => run.close());

const player = () => PlayerManager.instance.userData;

/** Waits until the server has saved everything. */
async function upload(): Promise<void> {
  let isSaved = false;
  // The promise isn't awaited directly: the game has to keep running while it saves, and runUntil
  // does that.
  void PlayerManager.flush().then(() => {
    isSaved = true;
  });
  await run.runUntil(() => isSaved);
}

test.each([
  ['from before', 'play_here'],
  ['who came later', 'account_unknown_ok'],
])(
  'after the server was restored from a backup, a player %s still has everything',
  async (who, beginAnew) => {
    // This backup is made before the first start, so it lacks the account. For the player from
    // before, it is replaced by one made after the start.
    let restore = await run.backUpServer();
    await run.openAndSkipStory();
    if (who === 'from before') restore = await run.backUpServer();
    const { userId } = player();
    player().resData.addResource(ResourceType.Diamond, 500);
    player().playerData.level = 9;
    await upload();
    for (let starts = 0; starts < 3; starts++) await run.open();
    const diamonds = player().resData.getResourceByType(ResourceType.Diamond);
    expect(diamonds).toBeGreaterThan(500);
    expect(run.logged).toEqual([]);

    await restore();
    // The game that is still running must ask the player to restart, even if the first request is
    // for a purchase.
    void purchase(EnPayPointType.POINT_SHOP, { id: '1090201', price: 6 }, { details: '' });
    await run.runUntilShown('common_view/panel/green_btn');
    const button = run.find('common_view/panel/green_btn')!.getComponentsInChildren(Label)[0];
    expect(button?.string).toBe(i18nManager.getLabel(beginAnew));
    await run.open();
    expect([player().userId, player().level]).toEqual([userId, 9]);
    // The diamonds were counted after three further starts, so this compares with a settled
    // amount.
    expect(player().resData.getResourceByType(ResourceType.Diamond)).toBe(diamonds);
    await upload();
    await run.open();
    // The login data comes from the server, so level 9 here shows that the upload has filled the
    // restored server again.
    expect(run.game.login?.userData?.data?.playerData?.level).toBe(9);
  },
);
