import { projectFolder } from '../content/paths';
import { runPackage } from '../run/command';
import { checkLayers } from './layers';
import type { Outcome } from './steps';

/** With `--write`, it also corrects what it can. */
export async function runLint(...options: readonly '--write'[]): Promise<Outcome> {
  const args = ['check', '--error-on-warnings', '--colors=off', ...options];
  const { ok, output } = await runPackage('@biomejs/biome/bin/biome', args);
  return { ok, output, note: /Fixed \d+ files?/.exec(output)?.[0] };
}

export async function runLayerCheck(): Promise<Outcome> {
  const faults = await checkLayers(projectFolder);
  return { ok: faults.length === 0, output: faults.join('\n') };
}

/** Needs the message classes, which `buildProtoIfChanged` generates. */
export const runTypeCheck = (): Promise<Outcome> => runPackage('typescript/bin/tsc', ['--noEmit']);
