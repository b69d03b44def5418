import { PLATFORM_TYPE } from '../../core/framework-enum';
import { RedDotType } from '../red-dot-type';

export interface DrawerEntry {
  /** Name of the entry's node in the drawer. */
  readonly name: string;
  readonly icon: string;
  /** Key of the text below the icon. */
  readonly text: string;
  readonly redDotType?: RedDotType;
  /** The only platform that shows this entry. If omitted, all do. */
  readonly platform?: PLATFORM_TYPE;
  /**
   * Hides the entry while an app store reviews the build, because stores refuse builds that show
   * it.
   */
  readonly isHiddenInReview?: true;
  /**
   * Keeps the drawer open, because the entry leads out of the game and the player then returns to
   * the drawer.
   */
  readonly keepsDrawerOpen?: true;
}

const { MiniWechat } = PLATFORM_TYPE;

export const drawerEntries = [
  {
    name: 'notice',
    icon: 'loudspeaker',
    text: 'drawer_notice',
    redDotType: RedDotType.Notice,
  },
  {
    name: 'mail',
    icon: 'closed-mailbox-with-raised-flag',
    text: 'drawer_mail',
    redDotType: RedDotType.Email,
  },
  {
    name: 'atlas',
    icon: 'books',
    text: 'drawer_atlas',
    redDotType: RedDotType.Atlas,
  },
  {
    name: 'theme',
    icon: 'framed-picture',
    text: 'drawer_theme',
  },
  {
    name: 'exchangeCode',
    icon: 'ticket',
    text: 'drawer_exchange_code',
    isHiddenInReview: true,
  },
  {
    name: 'wxShare',
    icon: 'speech-balloon',
    text: 'drawer_share',
    platform: MiniWechat,
  },
  {
    name: 'subscribe',
    icon: 'bell',
    text: 'drawer_subscribe',
    platform: MiniWechat,
    redDotType: RedDotType.SubscribeReward,
  },
  { name: 'kefu', icon: 'headphone', text: 'drawer_kefu', keepsDrawerOpen: true },
  {
    name: 'terms',
    icon: 'scroll',
    text: 'drawer_terms',
  },
  { name: 'logout', icon: 'door', text: 'drawer_logout' },
] as const satisfies readonly DrawerEntry[];

export type DrawerEntryName = (typeof drawerEntries)[number]['name'];

/** Toggles for the player's settings. Their names are those in `settings/settings.ts`. */
export const drawerSwitches = [
  { name: 'music', text: 'setting_music', icon: 'saxophone' },
  { name: 'sound', text: 'setting_sound', icon: 'speaker-high-volume' },
  { name: 'vibration', text: 'setting_vibration', icon: 'mobile-phone' },
  { name: 'quickBuild', text: 'setting_quickBuild', icon: 'hammer' },
] as const;
