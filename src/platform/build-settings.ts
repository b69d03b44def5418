import { i18nManager } from '../core/i18n-manager';
import { host } from '../engine';

/**
 * What differs between two publishers' builds of one platform: variables of the environment in which
 * the game is built. All of it ships to players, so none of it is a secret; those stay on the server.
 *
 * The build puts each value where the code names it. So a build carries the settings of its own
 * platform only, unless somebody computes a name: never do.
 */
export interface BuildSettings {
  /** The game's id at the build's platform. */
  readonly BUILD_SDK_APP_ID?: string;
  /** The mini-game that may hand its players over to this one. */
  readonly BUILD_SDK_PARTNER_APP_ID?: string;
  /** The page of the players' group. */
  readonly BUILD_SDK_GROUP_URL?: string;
  /** Where the folder `build/content` is offered to chats; without it, on the game's own server. */
  readonly BUILD_SDK_PICTURE_URL?: string;
  /** Who runs the game, as its terms name them. */
  readonly BUILD_SDK_COMPANY?: string;
  readonly BUILD_SDK_COMPANY_SHORT?: string;
  readonly BUILD_SDK_PRIVACY_URL?: string;
  readonly BUILD_SDK_AGREEMENT_URL?: string;
  /** How players reach the customer service where the host has no conversation. */
  readonly BUILD_SDK_CONTACT?: string;
  readonly BUILD_SDK_AD_APP_ID?: string;
  /** Ad units by spot, with one for all others: "SignIn=12,*=34". */
  readonly BUILD_SDK_AD_UNITS?: string;
  /** The host's templates by kind of notice: "powerRemind=ab,boxRemind=cd". */
  readonly BUILD_SDK_NOTICE_TEMPLATES?: string;
  readonly BUILD_SDK_TA_APP_ID?: string;
  readonly BUILD_SDK_TA_URL?: string;
  readonly BUILD_SDK_GRAVITY_APP_ID?: string;
  readonly BUILD_SDK_GRAVITY_TOKEN?: string;
  readonly BUILD_SDK_QUICK_PRODUCT_CODE?: string;
  readonly BUILD_SDK_QUICK_PRODUCT_KEY?: string;
  readonly BUILD_SDK_QH_APP_ID?: string;
  readonly BUILD_SDK_TOLV_APP_ID?: string;
  readonly BUILD_SDK_WZ_APP_ID?: string;
  readonly BUILD_SDK_WZ_AD_APP_ID?: string;
  readonly BUILD_SDK_WECHAT_APP_ID?: string;
  readonly BUILD_SDK_UNIVERSAL_LINK?: string;
  readonly BUILD_SDK_HUAWEI_PUBLIC_KEY?: string;
  readonly BUILD_SDK_CHANNEL_GAME_ID?: string;
  readonly BUILD_SDK_CHANNEL_URL?: string;
  readonly BUILD_SDK_CHANNEL_ARCHIVE_KEY?: string;
}

declare global {
  interface ImportMetaEnv extends BuildSettings {}
  /** Refuses names that are not listed. */
  interface ViteTypeOptions {
    readonly strictImportMetaEnv: unknown;
  }
}

/** Reads a setting that lists several values, such as "SignIn=12,*=34". */
export const parseListSetting = (setting = ''): Pick<URLSearchParams, 'get'> =>
  new URLSearchParams(setting.replaceAll(',', '&'));

export const companyName = (): string =>
  import.meta.env?.BUILD_SDK_COMPANY || i18nManager.getLabel('terms_maker');

export function sharePictureUrl(file: string): string {
  const url = `${import.meta.env?.BUILD_SDK_PICTURE_URL || '/content'}/kestoMerge/wxshare/${file}`;
  return host().network.resolve?.(url) ?? url;
}
