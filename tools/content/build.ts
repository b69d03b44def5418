import { buildProto } from '../proto/build';
import { withLock } from '../run/lock.mjs';
import { watchProgram } from '../run/watch';
import { haveInputsChanged, inputFolders, rememberInputs } from './inputs';
import { relativeToProject } from './paths';
import { showProgress } from './progress';

/**
 * npm run build:content [-- --watch]
 *
 * Makes the bundles and boot files from content/. What is wrong is said and left out, all else is
 * written; the exit status tells whether anything was wrong.
 */
if (process.argv.includes('--watch')) {
  await watchProgram('tools/content/build.ts', [
    'tools/proto',
    'index.html',
    ...inputFolders.map(relativeToProject),
  ]);
} else process.exitCode = await build();

async function build(): Promise<number> {
  await buildProto();
  // Nothing heavy is imported before it is clear that there is something to do.
  if (!haveInputsChanged()) {
    console.log('Content: nothing changed.');
    return 0;
  }
  return withLock(async () => {
    // Another build may have done the work while this one waited.
    if (!haveInputsChanged()) return 0;
    const { buildContent } = await import('./build-content');
    const { faults, summary } = await showProgress('Building the content', buildContent);
    for (const fault of faults) console.error(fault);
    console.log(summary);
    if (faults.length > 0) return 1;
    rememberInputs();
    return 0;
  });
}
