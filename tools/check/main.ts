import { builds } from '../run/builds';
import { projectFolder, runPackage, runScript } from '../run/command';
import { provideChromium } from './chromium';
import { checkFloors } from './floors';
import { type Outcome, Steps } from './steps';
import { runTests } from './vitest';

/** Without it, the browser tests are skipped where no browser is to be had. */
const browserNeeded = process.argv.includes('--need-browser');

const steps = new Steps();

// Every step runs, whatever failed before, so that one run shows all faults.
await Promise.all([
  steps.run('format, lint', () =>
    runPackage('@biomejs/biome/bin/biome', ['check', '--error-on-warnings', '--colors=off']),
  ),
  steps.run('floors', async () => {
    const faults = await checkFloors(projectFolder);
    return { ok: faults.length === 0, output: faults.join('\n') };
  }),
  buildAndTest(),
]);
process.exitCode = steps.report() ? 0 : 1;

async function buildAndTest(): Promise<void> {
  for (const { name, script } of builds) await steps.run(name, () => runScript(script));
  await Promise.all([
    steps.run('types', () => runPackage('typescript/bin/tsc', ['--noEmit'])),
    steps.run('unit tests', () => runTests('unit*')),
  ]);
  // They play in real time, so they get the machine for themselves.
  await steps.run('browser tests', testInBrowser);
}

async function testInBrowser(): Promise<Outcome> {
  const problem = await provideChromium();
  if (problem && browserNeeded) return { ok: false, output: problem };
  const outcome = await runTests('browser');
  return problem ? { ...outcome, note: problem.split('\n', 1)[0] } : outcome;
}
