import { i18nManager } from '../core/i18n-manager';
import { host } from '../engine';

/**
 * What differs between two publishers' builds of one platform. All of it ships to players, so none of
 * it is a secret; those stay on the server.
 */
export type BuildSetting =
  /** The game's id at the build's platform. */
  | 'APP_ID'
  /** The mini-game that may hand its players over to this one. */
  | 'PARTNER_APP_ID'
  /** The page of the players' group. */
  | 'GROUP_URL'
  /** Where the folder `build/content` is offered to chats; without it, on the game's own server. */
  | 'PICTURE_URL'
  /** Who runs the game, as its terms name them. */
  | 'COMPANY'
  | 'COMPANY_SHORT'
  | 'PRIVACY_URL'
  | 'AGREEMENT_URL'
  /** How players reach the customer service where the host has no conversation. */
  | 'CONTACT'
  | 'AD_APP_ID'
  /** Ad units by spot, with one for all others: "SignIn=12,*=34". */
  | 'AD_UNITS'
  /** The host's templates by kind of notice: "powerRemind=ab,boxRemind=cd". */
  | 'NOTICE_TEMPLATES'
  | 'TA_APP_ID'
  | 'TA_URL'
  | 'GRAVITY_APP_ID'
  | 'GRAVITY_TOKEN'
  | 'QUICK_PRODUCT_CODE'
  | 'QUICK_PRODUCT_KEY'
  | 'QH_APP_ID'
  | 'TOLV_APP_ID'
  | 'WZ_APP_ID'
  | 'WZ_AD_APP_ID'
  | 'WECHAT_APP_ID'
  | 'UNIVERSAL_LINK'
  | 'HUAWEI_PUBLIC_KEY'
  | 'CHANNEL_GAME_ID'
  | 'CHANNEL_URL'
  | 'CHANNEL_ARCHIVE_KEY';

/** What the variable `BUILD_SDK_<name>` held when the game was built; empty when it was unset. */
export const buildSetting = (name: BuildSetting): string =>
  import.meta.env?.[`BUILD_SDK_${name}`] ?? '';

export const companyName = (): string =>
  buildSetting('COMPANY') || i18nManager.getLabel('terms_maker');

export function sharePicture(file: string): string {
  const url = `${buildSetting('PICTURE_URL') || '/content'}/kestoMerge/wxshare/${file}`;
  return host().network.resolve?.(url) ?? url;
}
