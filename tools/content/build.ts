import { spawn } from 'node:child_process';
import { watch } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { buildProto } from '../proto/build';
import { withLock } from '../run/lock.mjs';
import { inputFolders, inputsChanged, rememberInputs } from './inputs';
import { showProgress } from './progress';

/**
 * npm run build:content [-- --watch]
 *
 * Makes the bundles and boot files from content/. What is wrong is said and left out, all else is
 * written; the exit status tells whether anything was wrong.
 */
if (process.argv.includes('--watch')) watchContent();
else process.exitCode = await build();

async function build(): Promise<number> {
  await buildProto();
  // Nothing heavy is imported before it is clear that there is something to do.
  if (!inputsChanged()) {
    console.log('Content: nothing changed.');
    return 0;
  }
  return withLock(async () => {
    // Another build may have done the work while this one waited.
    if (!inputsChanged()) return 0;
    const { buildContent } = await import('./build-content');
    const { faults, summary } = await showProgress('Building the content', buildContent);
    for (const fault of faults) console.error(fault);
    console.log(summary);
    if (faults.length > 0) return 1;
    rememberInputs();
    return 0;
  });
}

/** Modules can't be imported anew in one process, so each build is a process of its own. */
function watchContent(): void {
  let running = false;
  let again = false;
  const start = () => {
    again = running;
    if (running) return;
    running = true;
    const args = ['--import', 'tsx', fileURLToPath(import.meta.url)];
    spawn(process.execPath, args, { stdio: 'inherit' }).once('close', () => {
      running = false;
      if (again) start();
    });
  };
  let wait: NodeJS.Timeout | undefined;
  for (const folder of inputFolders) {
    watch(folder, { recursive: true }, () => {
      clearTimeout(wait);
      wait = setTimeout(start, 50);
    });
  }
  start();
}
