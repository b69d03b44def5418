import { buildSteps } from '../run/builds';
import { runScript } from '../run/command';
import { installMissingBrowsers, type MissingBrowser } from './browsers';
import { runLayerCheck, runLint, runTypeCheck } from './source-steps';
import { type Outcome, Steps } from './steps';
import { runTests } from './vitest';

/**
 * With this option, a missing browser is a failure. Without it, the tests in that browser are
 * skipped.
 */
const browserNeeded = process.argv.includes('--need-browser');

const steps = new Steps();

// Every step runs, even if an earlier one has failed, so that one run shows all faults.
await Promise.all([
  steps.run('format, lint', runLint),
  steps.run('layers', runLayerCheck),
  buildAndTest(),
]);
steps.printSummary();
process.exitCode = steps.hasSucceeded ? 0 : 1;

async function buildAndTest(): Promise<void> {
  // The browsers are downloaded while the next steps keep the processor busy.
  const missingBrowsers = installMissingBrowsers();
  for (const { name, script } of buildSteps) await steps.run(name, () => runScript(script));
  await Promise.all([
    steps.run('types', runTypeCheck),
    steps.run('unit tests', () => runTests('!browser')),
    steps.run('pages', () => runScript('tools/check/build-pages.ts')),
  ]);
  // Browser tests play in real time, so they start only when no other test is running.
  await steps.run('browser tests', async () => testInBrowser(await missingBrowsers));
}

async function testInBrowser(missing: readonly MissingBrowser[]): Promise<Outcome> {
  const note = missing.map(({ reason }) => reason).join('; ');
  if (note && browserNeeded) return { ok: false, output: `${note}\n${missing[0]?.output}` };
  return { ...(await runTests('browser')), note };
}
