import { PLATFORM_TYPE } from '../../core/framework-enum';
import { RedDotType } from '../red-dot-type';

export interface DrawerEntry {
  /** Of its node in the drawer. */
  readonly name: string;
  /** An icon of the common atlas. */
  readonly icon: string;
  /** Key of the words below it. */
  readonly text: string;
  /** Name of the controller whose view it opens; the entry is hidden while there is none. */
  readonly controller: string;
  readonly redDot?: RedDotType;
  /** Only there. */
  readonly platform?: PLATFORM_TYPE;
}

const { MiniWechat } = PLATFORM_TYPE;

/** All that the drawer leads to, in its order. */
export const drawerEntries = [
  {
    name: 'notice',
    icon: 'loudspeaker',
    text: 'drawer_notice',
    controller: 'NoticeViewController',
    redDot: RedDotType.Notice,
  },
  {
    name: 'mail',
    icon: 'envelope',
    text: 'drawer_mail',
    controller: 'MailViewController',
    redDot: RedDotType.Email,
  },
  {
    name: 'atlas',
    icon: 'books',
    text: 'drawer_atlas',
    controller: 'AtlasViewController',
    redDot: RedDotType.Atlas,
  },
  {
    name: 'theme',
    icon: 'framed-picture',
    text: 'drawer_theme',
    controller: 'ThemeViewController',
  },
  {
    name: 'exchangeCode',
    icon: 'ticket',
    text: 'drawer_exchange_code',
    controller: 'ExchangeCodeViewController',
  },
  {
    name: 'wxShare',
    icon: 'speech-balloon',
    text: 'drawer_share',
    controller: 'WxShareViewController',
    platform: MiniWechat,
  },
  {
    name: 'subscribe',
    icon: 'bell',
    text: 'drawer_subscribe',
    controller: 'SubscribeViewController',
    platform: MiniWechat,
    redDot: RedDotType.SubscribeReward,
  },
  {
    name: 'terms',
    icon: 'scroll',
    text: 'drawer_terms',
    controller: 'PrivacyDetailViewController',
  },
] as const satisfies readonly DrawerEntry[];

/** Toggles of the player's settings, by the names of `settings/switches.ts`. */
export const drawerSwitches = [
  { name: 'music', text: 'setting_music', icon: 'saxophone' },
  { name: 'sound', text: 'setting_sound', icon: 'speaker-high-volume' },
  { name: 'vibration', text: 'setting_vibration', icon: 'mobile-phone' },
  { name: 'quickBuild', text: 'setting_quickBuild', icon: 'hammer' },
] as const;
