import { stage } from '../engine';
import type { Feature } from './define-feature';
import { Entry } from './entry';
import { coreFeature } from './feature';
import { TickManager } from './tick-manager';

/**
 * Starts the rules of these features and none of their screens, in place of the game that runs.
 * Login and tables are the caller's; `startAll` tells them that play begins. `now` is in seconds.
 */
export function startRules(features: readonly Feature[], now = 0): Entry {
  Entry.instance?.destroy();
  const parts = [...new Set([coreFeature, ...features])];
  const entry = stage.root.addComponent(Entry);
  entry.install(parts);
  TickManager.syncTimestamp(now);
  entry.createServices(parts);
  return entry;
}
