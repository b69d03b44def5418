/*
 * Checks two developer actions: the reset of a player's progress, and the reading of a date and
 * time for the clock.
 */
import { expect, it } from 'vitest';
import { setupFreshRules } from '../../core/setup-rules';
import { setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { playerFeature } from '../../player/feature';
import { PlayerManager } from '../../player/player-manager';
import { storedLogin } from '../../player/stored-login';
import { parseLocalTime, testActions } from './test-actions';
import { TestFun } from './test-fun';

it("a reset clears the progress, but the login and the player's id stay the same", () => {
  setHost(new NodeHost());
  setupFreshRules([playerFeature]);
  storedLogin.store({ uid: '7', token: 'secret' });
  Object.assign(PlayerManager.instance.userData.playerData, { userId: '7', level: 9 });
  PlayerManager.forceSync();
  testActions[TestFun.ResetData]?.run({ x: 0, y: 0 }, '');
  // Sets up the rules again after the reset, so that the expectations don't rest on the objects
  // changed above.
  const entry = setupFreshRules([playerFeature]);
  const { userId, level } = PlayerManager.instance.userData;
  expect([storedLogin.read()?.uid, userId, level]).toEqual(['7', '7', 1]);
  entry.destroy();
});

// Dates that don't exist roll over, and the comparison with the text notices it: 2023.2.29 becomes
// March 1, and 8.75 becomes 9:15. A missing hour and minute count as 0, but then the text lacks
// the ".0.0" that is read back.
it.each([
  ['2024.2.29.8.30', new Date(2024, 1, 29, 8, 30).getTime() / 1000],
  ['2024.2.29.8.30.15', new Date(2024, 1, 29, 8, 30).getTime() / 1000],
  ['2024.2.29', null],
  ['2023.2.29.8.30', null],
  ['2024.2.29.8.75', null],
  ['2024.2.29.8.soon', null],
])(
  'parseLocalTime reads %s only if it begins with a complete date and time that exists',
  (text, seconds) => {
    expect(parseLocalTime(text)).toBe(seconds);
  },
);
