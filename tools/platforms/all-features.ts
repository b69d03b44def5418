import { featuresWith } from '../../src/app/features';
import { platformFeatures as android } from '../../src/app/platforms/android';
import { platformFeatures as bytedance } from '../../src/app/platforms/bytedance';
import { platformFeatures as huawei } from '../../src/app/platforms/huawei';
import { platformFeatures as ios } from '../../src/app/platforms/ios';
import { platformFeatures as oppo } from '../../src/app/platforms/oppo';
import { platformFeatures as qq } from '../../src/app/platforms/qq';
import { platformFeatures as vivo } from '../../src/app/platforms/vivo';
import { platformFeatures as web } from '../../src/app/platforms/web';
import { platformFeatures as wechat } from '../../src/app/platforms/wechat';

/** The features that each build adds to the game. */
export const platformFeatures = { web, android, ios, wechat, qq, bytedance, huawei, oppo, vivo };

/**
 * The features of all builds, only for looking things up. The game can't be started with this list,
 * because several platforms fill the same slots, and a slot can have only one owner.
 */
export const featuresOfAllBuilds = featuresWith([
  ...new Set(Object.values(platformFeatures).flat()),
]);
