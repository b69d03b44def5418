import { projectFolder } from '../content/paths';
import { runPackage } from '../run/command';
import { checkLayers } from './layers';
import type { Outcome } from './steps';

/** Runs the linter. With `--write`, it also corrects faults where it can. */
export async function runLint(...options: readonly '--write'[]): Promise<Outcome> {
  const args = ['check', '--error-on-warnings', '--colors=off', ...options];
  const { ok, output } = await runPackage('@biomejs/biome/bin/biome', args);
  return { ok, output, note: /Fixed \d+ files?/.exec(output)?.[0] };
}

export async function runLayerCheck(): Promise<Outcome> {
  const faults = await checkLayers(projectFolder);
  return { ok: faults.length === 0, output: faults.join('\n') };
}

/**
 * Checks the types. `buildProtoIfChanged` must be called first, because it generates the message
 * classes.
 */
export const runTypeCheck = (): Promise<Outcome> => runPackage('typescript/bin/tsc', ['--noEmit']);
