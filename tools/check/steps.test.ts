import { expect, test, vi } from 'vitest';
import { Steps } from './steps';
import { countTests } from './vitest';

test('the last line counts the tests, and one failure for each file or step that failed without a failed test', async () => {
  const log = vi.spyOn(console, 'log').mockImplementation(() => {});
  const tests = (...statuses: string[]) => statuses.map((status) => ({ status }));
  const count = countTests({
    testResults: [
      { status: 'passed', assertionResults: tests('passed', 'passed', 'pending') },
      { status: 'failed', assertionResults: tests('passed', 'failed') },
      { status: 'failed', assertionResults: [] },
    ],
  });
  const steps = new Steps();
  await steps.run('tests', async () => ({ ok: false, output: 'a test failed', count }));
  await steps.run('types', async () => ({ ok: false, output: 'a type is wrong' }));
  await steps.run('layers', () => Promise.reject(new Error('no such folder')));

  steps.printSummary();
  expect(log.mock.lastCall?.[0]).toBe('\n3 passed, 4 failed, 1 skipped');
  expect(steps.hasSucceeded).toBe(false);
  log.mockRestore();
});
