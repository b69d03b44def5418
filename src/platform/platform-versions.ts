import { PLATFORM_TYPE } from '../core/framework-enum';

/**
 * The version name of the build for each platform. Raise it before you submit a build to the
 * platform's store.
 */
export const platformVersions: Readonly<Record<PLATFORM_TYPE, string>> = {
  [PLATFORM_TYPE.ANDROID]: '2.2.1',
  [PLATFORM_TYPE.IOS]: '2.2.1',
  [PLATFORM_TYPE.WEB]: '2.1.7',
  [PLATFORM_TYPE.MiniWechat]: '2.2.1',
  [PLATFORM_TYPE.QQ]: '2.1.9.1',
  [PLATFORM_TYPE.BYTEDANCE]: '2.1.10',
  [PLATFORM_TYPE.MiniVivo]: '2.1.3',
  [PLATFORM_TYPE.OPPO_MINI]: '2.1.3',
  [PLATFORM_TYPE.HUAWEI_MINI]: '2.1.6',
};
