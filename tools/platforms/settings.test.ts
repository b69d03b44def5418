/*
 * Builds the game's main script in memory for a platform and searches the output for keys. Each
 * key is stubbed with a text that contains its own name, so a match tells which key got in.
 */
import { build, type Rolldown } from 'vite';
import { expect, onTestFinished, test, vi } from 'vitest';
import type { BuildSettings } from '../../src/platform/build-settings';

const keys: readonly (keyof BuildSettings)[] = [
  'BUILD_SDK_CHANNEL_ARCHIVE_KEY',
  'BUILD_SDK_GRAVITY_TOKEN',
  'BUILD_SDK_HUAWEI_PUBLIC_KEY',
  'BUILD_SDK_QUICK_PRODUCT_KEY',
];

test.each([
  ['web', []],
  ['huawei', ['BUILD_SDK_HUAWEI_PUBLIC_KEY']],
])('the build for %s contains no keys of other platforms', async (target, own) => {
  for (const key of keys) vi.stubEnv(key, `value of ${key}`);
  onTestFinished(() => void vi.unstubAllEnvs());
  const bundles = await build({
    configFile: false,
    logLevel: 'error',
    envPrefix: 'BUILD_SDK_',
    resolve: { conditions: [`target-${target}`, 'module', 'browser'] },
    build: { write: false, minify: false, lib: { entry: 'src/app/main.ts', formats: ['es'] } },
  });
  const code = (bundles as Rolldown.RolldownOutput[])
    .flatMap(({ output }) => output)
    .map((part) => (part.type === 'chunk' ? part.code : ''))
    .join();
  // `filter` keeps the order of `keys`, so `own` must list its keys in that order too.
  expect(keys.filter((key) => code.includes(`value of ${key}`))).toEqual(own);
});
