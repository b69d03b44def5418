/*
 * Checks how the main screen and its windows show levels and rewards that the player gains. All
 * tests share one `run`, which is started once, so each of them inherits the resources and windows
 * left by the one before. Amounts are therefore compared with values read during the test, not
 * with fixed totals. The last test leaves the game blocked by a message, so a test added after it
 * would have to open the game again.
 */
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest';
import { Label, type Node, Sprite } from '../../src/engine';
import { FunctionsUtils } from '../../src/player/functions-utils';
import { PlayerManager } from '../../src/player/player-manager';
import { GetType, ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { NetworkManager } from '../../src/protocol/network-manager';
import { UNKNOWN } from '../../src/ui/reward/reward-icons';
import { RewardManager } from '../../src/ui/reward/reward-manager';
import { fileFaults } from '../support/file-faults';
import { GameRun } from './start-game';

const { Diamond } = ResourceType;

let run: GameRun;

beforeAll(async () => {
  run = await GameRun.start();
});
afterAll(() => run.close());

test('the rewards for a new level are shown with their pictures, and wait in the box of waiting items', async () => {
  const { userData, userResData } = PlayerManager.instance;
  const waiting = () => userData.unclaimedData.unclaimedItemData.count;
  const before = waiting();
  // Adds just the experience that is still needed, read at this moment, because earlier tests may
  // have changed the level.
  userResData.addResource(ResourceType.Exp, userData.getNowLevelNeedExp());
  await run.runUntil(() => run.find('up_level_view'));
  const tiles = run.find('up_level_view')?.find('reward_layout')?.children ?? [];
  expect(tiles).toHaveLength(waiting() - before);
  const pictureOf = (tile: Node) => tile.find('icon')?.getComponent(Sprite)?.frame;
  // The pictures arrive after the tiles, so comparing them at once could find empty frames. An
  // empty list would pass here, which is why the number of tiles is checked first.
  await run.runUntil(() => tiles.every(pictureOf));
  const gift = (await RewardManager.loadCommonAtlas()).frame(UNKNOWN);
  expect(tiles.map(pictureOf)).not.toContain(gift);
  run.screen.wait(1);
  run.finger.tap('take_btn');
  await run.runUntil(() => !run.find('up_level_view'));
  expect(run.logged).toEqual([]);
});

test('if the app was killed before the level-up window appeared, the next start shows it, but only once', async () => {
  const { userData, userResData } = PlayerManager.instance;
  userResData.addResource(ResourceType.Exp, userData.getNowLevelNeedExp(), {
    isNotShowAnimation: true,
  });
  PlayerManager.instance.gainLevelsAndRewards();
  // The new level must be saved before the game is opened again, because the next start knows of
  // it only through the record.
  PlayerManager.forceSync();
  await run.open();
  await run.runUntil(() => run.find('up_level_view')?.activeInHierarchy);
  run.screen.wait(1);
  run.finger.tap('take_btn');
  await run.runUntil(() => !run.find('up_level_view'));
  await run.open();
  expect(PlayerManager.instance.unannouncedLevels).toEqual([]);
});

test('the status bar counts stars from a reward window only after they have flown out of it', async () => {
  const { userResData } = PlayerManager.instance;
  const owned = () => String(userResData.getResourceByType(ResourceType.Star));
  const counted = () => run.find('note_label')?.getComponent(Label)?.string;
  const before = owned();
  const stars = { type: pbMsg.EnRewardType.REWARD_TYPE_STAR, amount: 5 };
  FunctionsUtils.takeAndShowReward([pbMsg.RewardItem.create(stars)], GetType.PassCard);
  await run.runUntilShown('reward_view');
  // The stars belong to the player at once, but the label still shows the old number while the
  // window is open.
  expect([counted(), owned()]).toEqual([before, String(Number(before) + 5)]);
  run.screen.wait(2);
  run.finger.tap('click_btn');
  await run.runUntil(() => counted() === owned());
});

test("rewards are counted after a while even if their window can't be loaded", async () => {
  fileFaults.set('gameassets_views_reward2', 'lost');
  onTestFinished(() => fileFaults.clear());
  await run.open();
  const owned = () => String(PlayerManager.instance.userResData.getResourceByType(Diamond));
  const counted = () => run.find('diamond_label')?.getComponent(Label)?.string;
  const before = owned();
  const diamonds = { type: pbMsg.EnRewardType.REWARD_TYPE_DIAMOND, amount: 5 };
  FunctionsUtils.takeAndShowReward([pbMsg.RewardItem.create(diamonds)], GetType.PassCard);
  run.screen.wait(5);
  expect(counted()).toBe(before);
  // The label is still old after 5 seconds and must be right after 12, so the limit for waiting on
  // the window lies in between.
  run.screen.wait(7);
  expect(counted()).toBe(owned());
  fileFaults.clear();
  await run.tapThroughRewards();
  // The window can load now and shows the same reward late. The label must not count the five
  // diamonds a second time.
  expect(counted()).toBe(owned());
});

test("an item that the game doesn't know is shown as a wrapped gift, and the game doesn't look for its picture", async () => {
  const type = pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM;
  const reward = pbMsg.RewardItem.create({ type, itemId: 'unheard-of', amount: 1 });
  // Empties the log in place, so that messages from earlier tests don't count and the game keeps
  // writing to the same array.
  run.logged.length = 0;
  FunctionsUtils.showFullScreenRewardViewWithPbData([reward]);
  await run.runUntilShown('reward_view');
  const gift = (await RewardManager.loadCommonAtlas()).frame(UNKNOWN);
  const icons = run.find('reward_view')?.getComponentsInChildren(Sprite) ?? [];
  expect(icons.some(({ frame }) => frame === gift)).toBe(true);
  await run.tapThroughRewards();
  expect(run.logged).toEqual([]);
});

test("a game that was opened on another device can't be played here until the player returns to it", async () => {
  // This login goes directly to the server and takes the place of one from another device. The
  // save that follows gives the game the occasion to notice it.
  await NetworkManager.session.POST(pbMsg.EnMid.MID_NC_AUTO_LOGIN).sendAsync();
  PlayerManager.forceSync();
  await run.runUntil(() => run.find('common_view/panel/green_btn'));
  run.finger.tap('drawer_btn');
  run.screen.wait(0.5);
  // The tap lands while the message is open, so the drawer must not appear behind it.
  expect(run.find('drawer_view/drawer')).toBeNull();
});
