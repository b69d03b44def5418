import { afterAll, expect, test } from 'vitest';
import { GuideModel } from '../../src/config/models';
import { i18nManager } from '../../src/core/i18n-manager';
import { checkerGuides, checkerNames } from '../../src/guide/guide-defines';
import { requireControllerOf } from '../../src/guide/locations/screen-locations';
import { guideActions, guideCheckers, guideLocations } from '../../src/guide/ports';
import { GameRun } from '../game/start-game';
import { readGameSources } from '../support/game-sources';

// The game silently skips parts of a guide that it doesn't know, so only these tests notice a
// misspelt name in its table.

const run = await GameRun.start();
afterAll(() => run.close());

const rows = GuideModel.modelsArray;
const texts = (column: 'locations' | 'action') =>
  rows.flatMap((row) => row[column]).map((text) => text.split('_'));

/**
 * Returns the ids of this step and all steps that follow it in the guide. The last id may have no
 * row in the table.
 */
function stepsFrom(id: string): string[] {
  const row = GuideModel.getModelById(id);
  const followers = [row?.next, row?.childGuide].filter((next) => Number(next) > 0);
  return [id, ...followers.flatMap((next = '') => stepsFrom(next))];
}

test('every guide checker belongs to a feature', () => {
  expect(checkerNames.filter((name) => !guideCheckers[name])).toEqual([]);
});

test('every step of a guide has exactly one row, and every row belongs to a guide', () => {
  const reached = new Set(Object.values(checkerGuides).flatMap(stepsFrom));
  expect(rows.map(({ id }) => id).toSorted()).toEqual([...reached].toSorted());
});

test('the locations, actions and texts of every row exist', () => {
  expect([
    ...texts('locations').filter(([kind]) => !guideLocations[`${kind}Location`]),
    ...texts('action').filter(([kind]) => !guideActions[`${kind}Action`]),
    ...rows.map(({ npcLang }) => npcLang).filter((key) => key && !i18nManager.has(key)),
  ]).toEqual([]);
});

test('the views and nodes that the rows name exist', () => {
  const words = new Set(readGameSources().flatMap((file) => file.match(/\w+/g) ?? []));
  const nodes = texts('locations').filter(([kind]) => kind === 'Node');
  const windows = texts('action').filter(([kind]) => kind === 'OpenView' || kind === 'HideView');
  for (const [, view = ''] of [...nodes, ...windows]) requireControllerOf(view);
  const names = nodes.flatMap(([, , ...path]) => path.join('_').split('/'));
  expect(names.filter((name) => !words.has(name))).toEqual([]);
});
