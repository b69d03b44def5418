import { stage } from '../engine';
import type { Feature } from './define-feature';
import { Entry } from './entry';
import { coreFeature } from './feature';

/**
 * Starts the rules of these features and none of their screens, in place of the game that runs.
 * Login and tables are the caller's; `startAll` tells them that play begins.
 */
export function startRules(features: readonly Feature[]): Entry {
  Entry.instance?.destroy();
  const parts = [...new Set([coreFeature, ...features])];
  const entry = stage.root.addComponent(Entry);
  entry.install(parts);
  entry.createServices(parts);
  return entry;
}
