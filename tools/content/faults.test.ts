import { expect, test } from 'vitest';
import { Faults } from './faults';

test('an error is reported once, even if several steps of the build fail because of it', () => {
  const faults = new Faults();
  faults.addErrorOnce('content/assets/game_config.bytes.ts', new Error('tea is not defined'));
  faults.addErrorOnce('content/tables', new Error('tea is not defined'));
  faults.addErrorOnce('content/tables', new Error('navigator is not defined'));
  expect(faults.lines).toEqual([
    'content/assets/game_config.bytes.ts: tea is not defined.',
    'content/tables: navigator is not defined.',
  ]);
});
