import { join, resolve } from 'node:path';

/**
 * The platforms for which the game is built. Each is also a condition of `imports` in package.json.
 */
export const targets = [
  'web',
  'android',
  'ios',
  'wechat',
  'qq',
  'bytedance',
  'huawei',
  'oppo',
  'vivo',
] as const;

export type Target = (typeof targets)[number];

export function parseTarget(name = 'web'): Target {
  const target = targets.find((one) => one === name);
  if (target) return target;
  throw new Error(`There is no platform "${name}". Choose one of ${targets.join(', ')}.`);
}

/**
 * Returns the folder of a platform's build. Builds for the stand-ins have a separate folder, so
 * that their settings never reach players.
 */
export function pageFolder(target: Target, isForStandIn = false): string {
  const root = resolve(import.meta.dirname, '../..');
  if (target === 'web') return join(root, 'dist');
  return join(root, isForStandIn ? 'build/stand-in' : 'build/platforms', target);
}
