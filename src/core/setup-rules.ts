import { stage } from '../engine';
import type { Feature } from './define-feature';
import { Entry } from './entry';
import { coreFeature } from './feature';
import { TickManager } from './tick-manager';

/**
 * Starts the rules of these features without their screens. Any game that is running ends first.
 * The caller provides the login and the tables, and calls `startServices` when play begins. `now`
 * is in seconds.
 */
export function setupFreshRules(features: readonly Feature[], now = 0): Entry {
  Entry.instance?.destroy();
  const parts = [...new Set([coreFeature, ...features])];
  const entry = stage.root.addComponent(Entry);
  entry.installAndCreateFramework(parts);
  TickManager.syncTimestamp(now);
  entry.createServices(parts);
  return entry;
}
