/*
 * Checks that order-to-NPC assignments survive a new roster built from the same saved string, and
 * that they give way when the invited NPCs change. Each pick leaves one candidate, so the random
 * choice can't vary the result.
 */
import { expect, test, vi } from 'vitest';
import { player } from '../../board/model/ports';
import { ThemeController } from '../../board/model/theme-controller';
import { PrefUtils } from '../../core/pref-utils';
import { setupFreshRules } from '../../core/setup-rules';
import { stubSlot } from '../../core/stub-port';
import { setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { NpcRoster } from './npc-roster';

test('a new order gets an NPC without an order, and a restart keeps the NPC of each order', () => {
  setHost(new NodeHost());
  const entry = setupFreshRules([{ controllers: [ThemeController] }]);
  vi.spyOn(ThemeController.prototype, 'chosenNPCNames').mockReturnValue(['NPC3', 'NPC5']);
  stubSlot(player, { level: () => 4 });
  PrefUtils.setString('npcs', '1_7=NPC5 1_8=NPC3');
  const roster = new NpcRoster('npcs');
  roster.forgetOrdersExcept(['1_7', '1_9']);
  // Forgetting 1_8 freed NPC3, while 1_7 still holds NPC5, so 1_9 can only get NPC3.
  expect([roster.findOrAssignNpc('1_9'), roster.findOrAssignNpc('1_7')]).toEqual(['NPC3', 'NPC5']);

  const restarted = new NpcRoster('npcs');
  expect(['1_7', '1_9'].map((order) => restarted.findOrAssignNpc(order))).toEqual(['NPC5', 'NPC3']);

  // At this level the roster ignores the chosen names and invites only the first NPC.
  stubSlot(player, { level: () => 3 });
  expect(restarted.findOrAssignNpc('1_10')).toBe('NPC1');
  entry.destroy();
});

test('an NPC that the player has sent away gives no orders', () => {
  setHost(new NodeHost());
  const entry = setupFreshRules([{ controllers: [ThemeController] }]);
  vi.spyOn(ThemeController.prototype, 'chosenNPCNames').mockReturnValue(['NPC3']);
  stubSlot(player, { level: () => 4 });
  PrefUtils.setString('npcs', '1_7=NPC5 1_8=NPC3');
  const roster = new NpcRoster('npcs');
  // NPC5 is no longer invited, so 1_7 needs another NPC. NPC3 is busy with 1_8, but with nobody
  // free, the pick falls back to all invited NPCs.
  expect(['1_7', '1_8'].map((order) => roster.findOrAssignNpc(order))).toEqual(['NPC3', 'NPC3']);
  entry.destroy();
});
