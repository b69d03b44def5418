import { expect, test } from 'vitest';
import { PrefUtils } from '../core/pref-utils';
import { setHost } from '../engine';
import { NodeHost } from '../engine/host/node/node-host';
import { PlayerPrefs, rememberFirstPlayer } from './player-prefs';
import { storedLogin } from './stored-login';

test('each player finds only their own preferences on a shared device', () => {
  setHost(new NodeHost());
  // An earlier version of the game stored preferences like this, without the player's id.
  PrefUtils.setInt('offers', 1);
  const logIn = (uid: string) => {
    storedLogin.store({ uid, token: uid });
    rememberFirstPlayer(uid);
    return PlayerPrefs.getInt('offers', 3);
  };
  expect(logIn('7')).toBe(1);
  expect(logIn('8')).toBe(3);
  PlayerPrefs.setInt('offers', 2);
  expect([logIn('7'), logIn('8')]).toEqual([1, 2]);
});
