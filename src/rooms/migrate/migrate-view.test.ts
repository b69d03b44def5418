/*
 * Runs the refund through its real dialog in a started game: it sets up a small price table and a
 * saved room, opens the dialog, taps the button twice, then checks the saved mark and the star
 * count.
 */
import { expect, it } from 'vitest';
import { startAllFeatures, waitUntilSeen } from '../../../tests/support/content-harness';
import { BuildModel } from '../../config/models';
import { Entry } from '../../core/entry';
import { Label, stage } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { MigrateViewController } from './migrate-view-controller';

it('refunds the price of everything built in the old rooms, only once however often the player taps', async () => {
  const harness = await startAllFeatures();
  const rooms = Entry.require(MigrateViewController);
  BuildModel.replaceModels([
    { id: '1', belongArea: 100, unlockMagicnum: 30 },
    { id: '2', belongArea: 101, unlockMagicnum: 12 },
    { id: '3', belongArea: 101, unlockMagicnum: 20 },
    { id: '4', belongArea: 102, unlockMagicnum: 40 },
  ]);
  const { userData, userResData } = PlayerManager.instance;
  expect(rooms.calculateCostBuildCoins()).toBe(0);
  // Object 1 counts because its area 100 is below 101, and object 2 because it is listed as built:
  // 30 + 12 = 42. Object 3 isn't listed, and area 102 comes later.
  Object.assign(userData.roomData, { id: '101', unlockObjects: ['2'] });

  let isOver = false;
  const over = rooms.migrate().then(() => (isOver = true));
  await waitUntilSeen(harness, 'migrate_view');
  const count = [...stage.root.walk()].find(({ name }) => name === 'count');
  expect(count?.component(Label).string).toBe('×42');
  harness.finger.tap('ok_btn');
  harness.screen.wait(0.1);
  // If the second tap runs the handler again, `migrated` is already set and adds 0 stars.
  expect(isOver).toBe(false);
  harness.finger.tap('ok_btn');
  harness.screen.wait(0.5);
  await over;
  expect(userData.roomData.migrated).toBe(true);
  expect(userResData.getResourceByType(ResourceType.Star)).toBe(42);
  harness.destroy();
});
