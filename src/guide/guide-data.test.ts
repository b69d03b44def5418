/*
 * Checks how a step measures its targets, with stubbed locations and a single table row.
 */
import { expect, test } from 'vitest';
import { GuideModel } from '../config/models';
import { stubSlot } from '../core/stub-port';
import { GuideData, type GuideRow } from './guide-data';
import { guideLocations } from './ports';

// The empty result becomes null, so the oven keeps index 1. Only index 0 decides whether the
// target is ready.
test('a step whose item is gone has no target, even if the place for the item is still there', () => {
  const oven = { x: 1, y: 2, width: 3, height: 4 };
  stubSlot(guideLocations, { ItemLocation: () => [], OvenLocation: () => oven });
  GuideModel.replaceModels([{ id: 'cook', locations: ['Item', 'Oven'] }]);
  const step = new GuideData(GuideModel.getModelById('cook') as GuideRow, () => {});
  step.measureTargets();
  expect([step.isTargetReady, step.shapes]).toEqual([false, [null, oven]]);
});
