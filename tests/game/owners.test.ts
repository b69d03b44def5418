/*
 * Compares names with the tables that features fill. The features are put together with the perks,
 * their screens are installed into one scope, and then each list of names is checked against one
 * or more tables. A name passes if at least one of its tables has it as a key.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { ButtonConfig, centerKinds } from '../../src/activities/entrances/button-config';
import { createButtonData } from '../../src/activities/entrances/button-data';
import {
  activityButtons,
  centerButtons,
  featureButtons,
} from '../../src/activities/entrances/ports';
import { occasions } from '../../src/activities/popups/order';
import { popups } from '../../src/activities/popups/ports';
import { closeViewTriggers } from '../../src/activities/popups/view-auto-popup-flow';
import { featuresWith } from '../../src/app/features';
import { Scope } from '../../src/core/port';
import { hostButtonsFeature } from '../../src/perks/buttons';
import { clubFeature } from '../../src/perks/club/feature';
import { pluginActivityFeature } from '../../src/perks/plugin/feature';
import { qqPerksFeature } from '../../src/perks/qq/feature';
import { sidebarFeature } from '../../src/perks/sidebar/feature';
import { subscribeFeature } from '../../src/perks/subscribe/feature';

// What the tables name and no feature brings is left out without a word, so it is looked for here.

const perks = [
  clubFeature,
  hostButtonsFeature,
  pluginActivityFeature,
  qqPerksFeature,
  sidebarFeature,
  subscribeFeature,
];
const game = featuresWith(perks);
const scope = new Scope();

beforeAll(() => {
  for (const { screens } of game) screens?.install?.(scope);
});
afterAll(() => scope.dispose());

const buttons = Object.values(ButtonConfig).flatMap((rows) => rows.map(createButtonData));

// These rows are built while the tests are being collected, before beforeAll has run. They hold
// the tables themselves and not copies of their keys, so entries that are installed later are
// still found.
test.each<[string, readonly (string | number)[], readonly object[]]>([
  ['pop-up of an occasion', Object.values(occasions).flat(), [popups]],
  ['button of a column', buttons.map(({ id }) => id), [featureButtons, activityButtons]],
  ['kind of the centre button', centerKinds, [centerButtons]],
  [
    'window whose closing is an occasion',
    [...closeViewTriggers],
    game.map(({ screens }) => screens?.views ?? {}),
  ],
])('a feature brings every %s', (_, named, tables) => {
  // Comparing the leftovers with an empty list makes a failure print the names that nobody brings.
  expect(named.filter((name) => !tables.some((table) => name in table))).toEqual([]);
});
