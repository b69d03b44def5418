import { readdirSync } from 'node:fs';
import type { BotFeatureFactory } from './feature';

const folder = new URL('./features/', import.meta.url);

/** The export `feature` of each file in `features/`, in the order of the files' names. */
export const featureFactories: readonly BotFeatureFactory[] = await Promise.all(
  readdirSync(folder)
    .filter((file) => file.endsWith('.ts'))
    .sort()
    .map(async (file) => {
      const { feature } = await import(new URL(file, folder).href);
      if (!feature) throw new Error(`tools/bot/features/${file} does not export "feature".`);
      return feature;
    }),
);
