import { clock } from '../../engine';
import { PrefUtils } from '../pref-utils';
import { BundleBuildInfo } from './boot-files';

const GOOD_KEY = 'com.framework.assetbundle.build.info.pref';
const TRIAL_KEY = 'com.framework.assetbundle.build.trial.pref';

/** Milliseconds until a build gets another try: it may have been the line that failed. */
const REST = 24 * 3_600_000;

/**
 * Newer content may be more than an installed app can read. So a build counts only once the game has
 * started with it, and until then the next start does without it.
 */
export const buildTrial = {
  /** The last build of the content server with which the game has started. */
  get lastGood(): BundleBuildInfo {
    return new BundleBuildInfo(PrefUtils.getString(GOOD_KEY, ''));
  },

  begin({ timestamp }: BundleBuildInfo): void {
    PrefUtils.setString(TRIAL_KEY, `${timestamp}|${clock.wallTime()}`);
  },

  pass(build: BundleBuildInfo): void {
    PrefUtils.setString(GOOD_KEY, String(build));
    PrefUtils.clearData(TRIAL_KEY);
  },

  reject(build: BundleBuildInfo): void {
    if (buildTrial.lastGood.timestamp === build.timestamp) PrefUtils.clearData(GOOD_KEY);
    buildTrial.begin(build);
  },

  hasFailed({ timestamp }: BundleBuildInfo): boolean {
    const [build, began] = PrefUtils.getString(TRIAL_KEY, '').split('|').map(Number);
    return build === timestamp && Math.abs(clock.wallTime() - (began ?? 0)) < REST;
  },
};
