/*
 * Checks which page a list loads next, which settlements become titles, and how provinces and
 * cities are read from the region table. The data are built in place, without a server.
 */
import { expect, test } from 'vitest';
import { RankRegionModel } from '../../config/models';
import { pbMsg } from '../../protocol/messages';
import { nextPage } from './league-list';
import { citiesOf, provinces } from './regions';
import { titlesIn } from './settlements';

// Each row holds the list, the places loaded, the player's place, and the expected start and
// length. For place 500, the page starts after 496 and covers 497 to 503. For place 103, the start
// would be 99, so it is raised to 100 and 6 places remain.
test.each([
  ['week', 12, 5, [12, 20]],
  ['peak', 80, 500, [80, 20]],
  ['peak', 98, 500, [98, 2]],
  ['peak', 100, 50, null],
  ['peak', 100, 0, null],
  ['peak', 100, 103, [100, 6]],
  ['peak', 100, 104, [100, 7]],
  ['peak', 100, 500, [496, 7]],
  ['peak', 503, 500, null],
  ['city', 100, 500, null],
] as const)(
  'the %s list, loaded up to place %i for a player on place %i, continues with %j',
  (kind, held, own, page) => {
    expect(nextPage(kind, held, own)).toEqual(page && { pageRankId: page[0], pageCount: page[1] });
  },
);

test('settlements without an sRecordId are titles, each with its region', () => {
  const records = [
    { sRecordId: '7', activityParam: '3', rank: 1 },
    { activityParam: '1_99', rank: 2 },
    { activityParam: '2_330000', rank: 3 },
    { activityParam: '3_330100', rank: 4 },
    { activityParam: '', rank: 5 },
  ].map((record) => pbMsg.ActivityRankSettleRecord.create(record));
  expect(
    titlesIn(records).map(({ info }) => [info.title, info.rankId, info.provinceId, info.cityId]),
  ).toEqual([
    [1, 2, 0, 0],
    [2, 3, 330000, 0],
    [3, 4, 0, 330100],
  ]);
});

test('the first row of a province decides its name and whether it has cities', () => {
  const row = (provinceNumber: number, provinceName: string, cityNumber: number) =>
    pbMsg.RankRegion.create({ provinceNumber, provinceName, cityNumber, cityName: 'city' });
  // This replaces the shared rows, so a test added below would see them too. The first row of
  // `south` has city number 0, so its later city 21 isn't listed.
  RankRegionModel.replaceModels([
    row(1, 'north', 11),
    row(2, 'south', 0),
    row(1, 'former north', 12),
    row(2, 'south', 21),
  ]);
  expect(provinces().map(({ name }) => name)).toEqual(['north', 'south']);
  expect([citiesOf(1).map(({ id }) => id), citiesOf(2)]).toEqual([[11, 12], []]);
});
