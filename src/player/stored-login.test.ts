/*
 * Simulates an app that ends partway through saving or deleting a login, then checks which logins
 * can still be read. The first three tests replace storage operations on a new host with mocks
 * that cut a text in half or refuse to write. The last one uses a browser storage marked as full.
 * Each mock goes in after the initial logins are stored, so those are complete.
 */
import { expect, test, vi } from 'vitest';
import { BrowserStorage } from '../../tests/support/browser-storage';
import { host, setHost } from '../engine';
import { NodeHost } from '../engine/host/node/node-host';
import { storedLogin } from './stored-login';

test('the player is still known if the app ends at any moment while it stores a new login', () => {
  for (const killedAt of [0, 1]) {
    setHost(new NodeHost());
    const { preferences } = host();
    storedLogin.store({ uid: '1', token: 'old' });
    const write = preferences.write.bind(preferences);
    let writes = 0;
    vi.spyOn(preferences, 'write').mockImplementation((key, text) => {
      if (writes > killedAt) return false;
      return write(key, writes++ === killedAt ? text.slice(0, text.length / 2) : text);
    });
    // Writes the old login to the former key, then the new one to the main key. With `killedAt` 0,
    // the main key keeps the old login; with 1, it holds half a text and `read` falls back to the
    // former key.
    storedLogin.store({ uid: '1', token: 'new' });
    expect(storedLogin.read()).toEqual({ uid: '1', token: 'old' });
  }
});

test('other players are still known if the app ends at any moment while it deletes a login', () => {
  for (const killedAt of [0, 1, 2, 3]) {
    setHost(new NodeHost());
    for (const uid of ['1', '2', '3']) storedLogin.store({ uid, token: uid });
    const { preferences } = host();
    // Writes and removals share this counter, so `killedAt` counts through both in the order they
    // happen.
    let steps = 0;
    for (const step of ['write', 'remove'] as const) {
      const real = preferences[step].bind(preferences) as (...args: string[]) => boolean;
      vi.spyOn(preferences, step).mockImplementation((key: string, text = '') => {
        const half = text.slice(0, steps === killedAt ? text.length / 2 : undefined);
        return steps++ <= killedAt && real(key, half);
      });
    }
    storedLogin.forget('3');
    const known = storedLogin.readAll().map(({ uid }) => uid);
    // Player 3 may remain: with `killedAt` 0, only the former copy is removed.
    expect(known).toEqual(expect.arrayContaining(['1', '2']));
  }
});

test('a full device still knows the player if the app ends during several writes in a row', () => {
  for (const ends of [
    [0, 0],
    [0, 1],
    [1, 0],
    [1, 1],
  ]) {
    setHost(new NodeHost());
    const { preferences } = host();
    const known = { uid: '1', recoveryToken: 'lasting' };
    storedLogin.store({ ...known, token: 'first' });
    // Bound before the first spy, so it reaches the real storage in both rounds.
    const write = preferences.write.bind(preferences);
    for (const [start, killedAt] of ends.entries()) {
      let writes = 0;
      vi.spyOn(preferences, 'write').mockImplementation((key, text) => {
        if (writes++ === killedAt) write(key, text.slice(0, text.length / 2));
        return false;
      });
      storedLogin.store({ ...known, token: `next ${start}` });
    }
    // The token isn't compared, because the recovery token is enough to log in.
    expect(storedLogin.read()).toMatchObject(known);
  }
});

test("a full browser doesn't forget earlier players when another one logs in", () => {
  const browser = new BrowserStorage();
  const logIn = (uid: string, token: string) => {
    browser.openPage();
    storedLogin.store({ uid, token, recoveryToken: 'lasting' });
  };
  logIn('1', 'a');
  logIn('1', 'b');
  browser.isFull = true;
  // Repeated logins matter here: the second finds player 2 under the main key, and must still
  // spare player 1's login under the former key.
  for (const token of ['c', 'd', 'e']) logIn('2', token);
  browser.openPage();
  expect(storedLogin.read()?.uid).toBe('2');
  expect(storedLogin.readAll().map(({ uid }) => uid)).toContain('1');
});
