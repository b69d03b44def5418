/*
 * Takes one `MatchRoomData` through a sequence in which each step needs the racers or the saved
 * data of the step before. Each letter is a user id, and its position is the place.
 */
import { expect, test } from 'vitest';
import { setHost } from '../../engine';
import { NodeHost } from '../../engine/host/node/node-host';
import { pbMsg } from '../../protocol/messages';
import { MatchRoomData } from './match-room-data';

test('racers keep their colours until the opponents change, and only data of the same race is restored', () => {
  setHost(new NodeHost());
  let race = 'first';
  const data = new MatchRoomData(() => race);
  const colorsOf = (userIds: string) => {
    const ranks = [...userIds].map((userId, index) => ({ userId, rankId: index + 1 }));
    data.setRanks(ranks.map((rank) => pbMsg.Rank.create(rank)));
    return data.rankList.map(({ color }) => color);
  };
  // Racer p moves from place 4 to place 1 but keeps colour 4.
  expect([colorsOf('abcp'), colorsOf('pabc')]).toEqual([
    [1, 2, 3, 4],
    [4, 1, 2, 3],
  ]);
  data.saveLastShown();
  // The server was restored from a backup, so the player has other opponents.
  expect(colorsOf('pxyz')).toEqual([1, 2, 3, 4]);

  // The race is still 'first', as when the data was saved.
  data.restoreLastShown();
  expect(data.rankList.length).toBe(4);
  race = 'second';
  data.restoreLastShown();
  expect(data.rankList).toEqual([]);
});
