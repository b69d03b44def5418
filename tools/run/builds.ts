import { isContentBuilt } from '../content/inputs';
import { buildProto } from '../proto/build';
import { runScript } from './command';

/** What is made from sources before the game can run. Each may read what those before it made. */
export const buildSteps = [
  { name: 'messages', script: 'tools/proto/build.ts' },
  { name: 'content', script: 'tools/content/build.ts' },
] as const;

/** Returns false when they have faults. What has one is left out, and the rest can be played. */
export async function buildProtoAndContent(): Promise<boolean> {
  let isSound = true;
  for (const { name, script } of buildSteps) {
    // It tells by itself how it gets on.
    const { ok, output } = await runScript(script, 'inherit');
    if (!ok) console.error(`${output}\nFaults in the ${name} may show in the game.`.trim());
    isSound &&= ok;
  }
  return isSound;
}

/** For tools, which start at once: they take the content as it was built last. */
export async function buildMissing(): Promise<void> {
  if (isContentBuilt()) await buildProto();
  else await buildProtoAndContent();
}
