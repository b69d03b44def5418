import { isContentBuilt } from '../content/inputs';
import { buildProtoIfChanged } from '../proto/build';
import { runScript } from './command';

/** Builds that must run before the game can start. Each may use the results of those before it. */
export const buildSteps = [
  { name: 'messages', script: 'tools/proto/build.ts' },
  { name: 'content', script: 'tools/content/build.ts' },
] as const;

/**
 * Returns false if the sources have faults. The builds leave out the faulty parts, and the rest of
 * the game can be played.
 */
export async function buildProtoAndContent(): Promise<boolean> {
  let isSound = true;
  for (const { name, script } of buildSteps) {
    // The script prints its progress itself.
    const { ok, output } = await runScript(script, 'inherit');
    if (!ok)
      console.error(
        `${output}\nThe build of the ${name} has found faults, so parts of the game may be missing.`.trim(),
      );
    isSound &&= ok;
  }
  return isSound;
}

/**
 * For tools that have to start quickly: updates the message classes, but builds the content only if
 * there is none. Existing content may be out of date.
 */
export async function buildProtoAndMissingContent(): Promise<void> {
  if (isContentBuilt()) await buildProtoIfChanged();
  else await buildProtoAndContent();
}
