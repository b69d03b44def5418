/*
 * Checks that saved cards survive when the tables change between a save and the next load. Each
 * test fills a new record under one set of tables, saves it, and loads it again after `useTables`
 * has swapped the rows. The tables are shared by all tests here and a model reads them during
 * `deserialization`, so each swap has to come before that call.
 */
import { expect, test } from 'vitest';
import {
  MainCardGroupModel,
  MaincardModel,
  SeasonCardGroupModel,
  SeasoncardModel,
} from '../../config/models';
import type { pbMsg } from '../../protocol/messages';
import { CardMatchType } from './card-define';
import { UserCardDataModel } from './user-card-data-model';

/**
 * Group "1" gets the cards "11", "12" and "13". The ids must be numeric, because albums sort them
 * as numbers.
 */
const cardsOf = (...groups: readonly string[]) =>
  groups.flatMap((groupId) => [1, 2, 3].map((place) => ({ id: groupId + place, groupId })));
const groupsOf = (groupType: CardMatchType, groups: Readonly<Record<string, string>>) =>
  Object.entries(groups).map(([id, matchId]) => ({ id, groupType, matchId }));

const tables = {
  maincards: cardsOf('1', '2', '3'),
  mainCardGroups: groupsOf(CardMatchType.MAIN, { 1: 'street', 2: 'street', 3: 'harbour' }),
  seasoncards: cardsOf('7', '8'),
  seasonCardGroups: groupsOf(CardMatchType.MATCH, { 7: 'spring', 8: 'summer' }),
};

function useTables(changes: Partial<typeof tables> = {}): void {
  const { maincards, mainCardGroups, seasoncards, seasonCardGroups } = { ...tables, ...changes };
  MaincardModel.replaceModels(maincards);
  MainCardGroupModel.replaceModels(mainCardGroups);
  SeasoncardModel.replaceModels(seasoncards);
  SeasonCardGroupModel.replaceModels(seasonCardGroups);
}

// Only the last cards of a group are dropped, because states and counts are saved by position:
// without "12", card "13" would read the values of "12".
test.each([
  [
    'the last cards of each group',
    { maincards: tables.maincards.filter(({ id }) => !id.endsWith('3')) },
  ],
  ['a group', { mainCardGroups: tables.mainCardGroups.slice(1) }],
  ['an album', { mainCardGroups: tables.mainCardGroups.slice(0, 2) }],
  ['an earlier season', { seasoncards: cardsOf('8') }],
])('no card is lost if the record is saved while the tables lack %s', (_, wrongTables) => {
  useTables();
  const begun = new UserCardDataModel().deserialization(null);
  // The 15 cards get the counts 1 to 15, all different, so that two swapped cards would be
  // noticed.
  for (const [index, card] of [...begun.cardDataMap.values()].entries()) card.addCount(1 + index);
  // A season that was neither joined nor settled isn't saved, so its cards would drop out of the
  // comparison.
  for (const season of begun.matchDataMap.values()) season.setJoin('5');
  const countsIn = (saved: pbMsg.UserCardData) => {
    const { cardDataMap, matchDataMap } = new UserCardDataModel().deserialization(saved);
    const counts = [...cardDataMap.values()].map(({ id, count }) => [id, count]);
    return [...counts, ...[...matchDataMap.values()].map((season) => season.activityId)];
  };
  const saved = begun.serialization();
  const before = countsIn(saved);

  useTables(wrongTables);
  const savedMeanwhile = new UserCardDataModel().deserialization(saved).serialization();
  useTables();
  expect(countsIn(savedMeanwhile)).toEqual(before);
});

test('cards stay in their groups when a release moves the groups to other chapters', () => {
  useTables();
  const begun = new UserCardDataModel().deserialization(null);
  for (const card of begun.cardDataMap.values()) card.addCount(2);
  const saved = begun.serialization();
  const chapters = { 1: 'harbour', 2: 'hill', 3: 'street' };
  useTables({ mainCardGroups: groupsOf(CardMatchType.MAIN, chapters) });
  const { mainDataMap } = new UserCardDataModel().deserialization(saved);
  const counts = [...mainDataMap].map(([id, album]) => [id, album.getCollectedCardCount()]);
  // Three cards with two copies make 6 for each group. A group left in its old chapter would count
  // 0. The order follows the card ids, so the chapter of group 1 comes first.
  expect(counts).toEqual([
    ['harbour', 6],
    ['hill', 6],
    ['street', 6],
  ]);
});
