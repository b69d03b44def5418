/*
 * Checks that `Faults` merges repeated errors, first by message alone and then by the source line
 * found in the stack trace.
 */
import { expect, test } from 'vitest';
import { glazedPlate } from '../../content/art/light';
import { box } from '../../content/art/svg';
import { Faults } from './faults';

test('an error is reported once, even if several steps of the build fail because of it', () => {
  const faults = new Faults();
  faults.addErrorOnce('content/assets/game_config.bytes.ts', new Error('tea is not defined'));
  // These stacks name no line in content/ or src/, so the message alone decides: this error is
  // dropped, though its file differs.
  faults.addErrorOnce('content/tables', new Error('tea is not defined'));
  faults.addErrorOnce('content/tables', new Error('navigator is not defined'));
  expect(faults.lines).toEqual([
    'content/assets/game_config.bytes.ts: tea is not defined.',
    'content/tables: navigator is not defined.',
  ]);
});

test('a mistake in a drawing function is reported once, with its place, however many assets it breaks', () => {
  const faults = new Faults();
  for (const file of ['content/assets/one.atlas.ts', 'content/assets/two.prefab.ts']) {
    try {
      // The cast hides the misspelling from the type checker, so the call throws at run time.
      glazedPlate(box(0, 0, 9, 9), 4, 'jadee' as 'jade', 1);
    } catch (error) {
      faults.addErrorOnce(file, error);
    }
  }
  expect(faults.lines).toEqual([
    expect.stringMatching(/^content\/art\/light\.ts:\d+: Cannot destructure property/),
  ]);
});
