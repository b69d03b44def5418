/*
 * Puts the names of many generated bots into the name labels of three views and lists the bots
 * whose names don't fit. The features have to be started first, because the prefabs are loaded
 * through the running harness.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { botFace } from '../../server/features/ranks/bots';
import { AssetsManager } from '../../src/core/assets/assets-manager';
import { Label, type Node, stage } from '../../src/engine';
import { MatchRoomData } from '../../src/events/candy/match-room-data';
import { showRacer } from '../../src/events/candy/views/racer-look';
import type { ViewHarness } from '../../src/ui/view-harness';
import { startAllFeatures } from '../support/content-harness';

let harness: ViewHarness;
beforeAll(async () => {
  harness = await startAllFeatures();
});
afterAll(() => harness.destroy());

/**
 * The map is keyed by name, so each name from the 3000 seeds is tried only once.
 */
const bots = [
  ...new Map(
    Array.from({ length: 3000 }, (_, seed) => botFace(seed, 16)).map((bot) => [bot.nickName, bot]),
  ).values(),
];

/** Returns the labels with the racers' names in a prefab. */
async function nameLabelsIn(path: string): Promise<Label[]> {
  const prefab = await harness.screen.runUntilSettled(AssetsManager.instance.loadPrefabAsync(path));
  const view = prefab.instantiate();
  view.parent = stage.root;
  return [...view.walk()].flatMap(
    (node) => (node.name === 'name' && node.getComponent(Label)) || [],
  );
}

/**
 * A name that was shortened before it reached the label would still be shown whole, so the string
 * is compared as well.
 */
const isCut = (label: Label, name: string) => !label.showsWholeText || label.string !== name;

test('the names of all bots fit into the labels of the candy race', async () => {
  const tags = await nameLabelsIn('remote/-candy/adventure/prefab/candy_view');
  const race = new MatchRoomData(() => '');
  const cut = bots.filter((bot) => {
    // With a single bot in the ranking, `rankList[0]` is the one under test.
    race.setRanks([bot]);
    return tags.some((tag) => {
      showRacer(tag.node.parent as Node, race.rankList[0]!);
      return isCut(tag, bot.nickName);
    });
  });
  // The number of labels is checked too: if none were found, no name could count as cut.
  expect([tags.length, cut]).toEqual([8, []]);
});

test.each([
  'remote/-spaceTravel/race/space_competition_view',
  'remote/-activity/-halloween/pinata/halloween_activity_view',
])('the names of all bots fit into the labels of %s', async (path) => {
  const tags = await nameLabelsIn(path);
  const cut = bots.filter(({ nickName }) =>
    tags.some((tag) => {
      tag.string = nickName;
      return isCut(tag, nickName);
    }),
  );
  expect([tags.length, cut]).toEqual([5, []]);
});
