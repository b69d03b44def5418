import { i18nManager } from '../core/i18n-manager';
import { host } from '../engine';

/**
 * Settings that can differ between two publishers' builds for the same platform. They are
 * environment variables of the build. Never put a secret here, because all settings ship to
 * players: secrets belong on the server.
 *
 * The build replaces each mention of a setting in the code with its value, so a build contains only
 * the settings that its own platform uses. This works only if the code spells out the setting's
 * full name.
 */
export interface BuildSettings {
  /** The game's id on the build's platform. */
  readonly BUILD_SDK_APP_ID?: string;
  /** App id of another mini-game that may send its players to this game. */
  readonly BUILD_SDK_PARTNER_APP_ID?: string;
  /** Address of the page on which players join the players' group. */
  readonly BUILD_SDK_GROUP_URL?: string;
  /**
   * Address from which chats load the pictures of shared cards. It must offer the files of
   * `build/content`. If it is missing, the pictures come from the game's own server.
   */
  readonly BUILD_SDK_PICTURE_URL?: string;
  /** Name of the company that runs the game, as its terms print it. */
  readonly BUILD_SDK_COMPANY?: string;
  readonly BUILD_SDK_COMPANY_SHORT?: string;
  readonly BUILD_SDK_PRIVACY_URL?: string;
  readonly BUILD_SDK_AGREEMENT_URL?: string;
  /** Address of the customer service, for players whose host offers no chat with it. */
  readonly BUILD_SDK_CONTACT?: string;
  readonly BUILD_SDK_AD_APP_ID?: string;
  /** Ids of the ad units by spot, with one for all other spots: "SignIn=12,*=34". */
  readonly BUILD_SDK_AD_UNITS?: string;
  /**
   * Ids of the host's notification templates, by kind of notification:
   * "powerRemind=ab,boxRemind=cd".
   */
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
  /** Makes the compiler refuse settings that aren't listed above. */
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
