import { Entry } from '../core/entry';
import { PLATFORM_TYPE } from '../core/framework-enum';
import type { Scope } from '../core/port';
import { tip } from '../core/tips-manager';
import { CommonViewController } from '../ui';
import { drawerLinks, drawerPorts, hostDrawnButtons } from '../ui/drawer/ports';
import { vibrator } from '../ui/settings/vibration';
import { statusPorts } from '../ui/status/ports';
import { PrivacyDetailViewController } from './front/privacy-detail-view-controller';
import { VibrateType } from './platform-base';
import { PlatformManager } from './platform-manager';
import { SDKManager } from './sdk-manager';
import { ServerConfigManager } from './server-config-manager';

const platform = () => PlatformManager.instance.platform;
const contactAddress = () => (platform().showEmail() ? platform().emailAdress() : '');

/**
 * Adapts the main screen to the host: the status bar, vibration, and what the entries of the drawer
 * (the menu) open, such as customer service. Also lets login agents show a message and then end the
 * game.
 */
export function letMainScreenUseHost(scope: Scope): void {
  scope.provide(statusPorts, {
    scale: () => platform().statusBarScale(),
    hasStoreDot: () => platform().platformType() === PLATFORM_TYPE.QQ,
  });
  scope.provide(vibrator, {
    isThere: () => platform().canVibrate(),
    vibrate: (strength) =>
      platform().vibrate(strength === 'light' ? VibrateType.Light : VibrateType.Medium),
  });
  scope.provide(drawerPorts, {
    platformType: () => platform().platformType(),
    isInReview: () => ServerConfigManager.isInReview,
    copyText: (text) => platform().copyToClipboard(text),
    createGameClubBtn: (place) => platform().createGameClubBtn(place),
  });
  scope.add(hostDrawnButtons, {
    show: ({ gameClub }) => platform().enableGameClubBtn(gameClub),
    hide: () => platform().disableGameClubBtn(),
  });
  scope.provide(drawerLinks, {
    kefu: {
      isShown: () => platform().checkCustomerServiceEnable() || contactAddress() !== '',
      open: () => void openCustomerService(),
    },
    terms: { open: () => Entry.require(PrivacyDetailViewController).showView() },
  });

  const { Login } = SDKManager;
  Login.sdkCallMsg = (text) => {
    const exit = () => platform().exitGame();
    // The game also exits if the player closes the message without tapping its button.
    Entry.require(CommonViewController).showTip(text, exit, (wasSeen) => wasSeen && exit());
  };
  scope.defer(() => {
    Login.sdkCallMsg = null;
  });
}

/**
 * Opens the host's conversation with the customer service. If there is none, or it doesn't open,
 * the player gets an address to which they can write.
 */
async function openCustomerService(): Promise<void> {
  const hasOpened =
    platform().checkCustomerServiceEnable() &&
    (await platform().openCustomerServiceConversation(false));
  if (hasOpened) return;
  const address = platform().emailAdress();
  if (!address) tip('service_failed');
  else tip((await platform().copyToClipboard(address)) ? 'contact_copied' : address);
}
