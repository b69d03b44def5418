/*
 * Turns the running process into the build for one platform: it registers that platform's adapter
 * on the shared `PlatformManager`, then works out the features from the entry for the same target.
 * Both lookups use the same `target`, so adapter and features belong together.
 */
import { featuresWith } from '../../src/app/features';
import type { Feature } from '../../src/core/define-feature';
import { AndroidPlatform } from '../../src/platform/hosts/android/android-platform';
import { DYPlatform } from '../../src/platform/hosts/bytedance/dy-platform';
import { HuaweiMiniPlatform } from '../../src/platform/hosts/huawei/huawei-mini-platform';
import { iOSPlatform } from '../../src/platform/hosts/ios/ios-platform';
import { OppoPlatform } from '../../src/platform/hosts/oppo/oppo-platform';
import { QQPlatform } from '../../src/platform/hosts/qq/qq-platform';
import { VivoPlatform } from '../../src/platform/hosts/vivo/vivo-platform';
import { WebPlatform } from '../../src/platform/hosts/web/web-platform';
import { WXPlatform } from '../../src/platform/hosts/wechat/wx-platform';
import { PlatformManager } from '../../src/platform/platform-manager';
import { platformFeatures } from './all-features';
import type { Target } from './targets';

/**
 * A target without an entry here would pass `undefined` to `useAdapter`. All the adapters are
 * imported, whichever target is chosen later.
 */
const adapters = {
  web: WebPlatform,
  android: AndroidPlatform,
  ios: iOSPlatform,
  wechat: WXPlatform,
  qq: QQPlatform,
  bytedance: DYPlatform,
  huawei: HuaweiMiniPlatform,
  oppo: OppoPlatform,
  vivo: VivoPlatform,
};

/**
 * Makes this process the build for a platform, and returns the features of that build. The
 * platform's host, or its stand-in, must already be present.
 */
export function usePlatform(target: Target): readonly Feature[] {
  // The manager is a single shared instance, so the choice holds for the whole process and not
  // just for the caller.
  PlatformManager.instance.useAdapter(adapters[target]);
  return featuresWith(platformFeatures[target]);
}
