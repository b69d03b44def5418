import { buildProtoIfChanged } from '../proto/build';
import { withLock } from '../run/lock.mjs';
import { watchProgram } from '../run/watch';
import { inputFolders, isBuildNeeded, rememberInputs } from './inputs';
import { relativeToProject } from './paths';
import { showProgress } from './progress';

/**
 * npm run build:content [-- --watch]
 *
 * Builds the bundles and boot files from content/. Prints all faults of the content, and leaves out
 * only the assets that can't be built. The exit status is 1 if there were faults.
 */
if (process.argv.includes('--watch')) {
  await watchProgram('tools/content/build.ts', [
    'tools/proto',
    'index.html',
    ...inputFolders.map(relativeToProject),
  ]);
} else process.exitCode = await build();

async function build(): Promise<number> {
  await buildProtoIfChanged();
  // Heavy modules are imported only when it is clear that there is something to build.
  if (!isBuildNeeded()) {
    console.log('Content: nothing changed.');
    return 0;
  }
  return withLock(async () => {
    // Another build may have done the work while this one waited for the lock.
    if (!isBuildNeeded()) return 0;
    const { buildContent } = await import('./build-content');
    const { faults, summary } = await showProgress('Building the content', buildContent);
    for (const fault of faults) console.error(fault);
    console.log(summary);
    if (faults.length > 0) return 1;
    rememberInputs();
    return 0;
  });
}
