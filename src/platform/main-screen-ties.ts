import { Entry } from '../core/entry';
import { PLATFORM_TYPE } from '../core/framework-enum';
import type { Scope } from '../core/port';
import { CommonViewController } from '../ui';
import { drawerLinks, drawerPorts, nativeButtons } from '../ui/drawer/ports';
import { statusPorts } from '../ui/status/ports';
import { PrivacyDetailViewController } from './front/privacy-detail-view-controller';
import { SDKManager } from './sdk-manager';
import { ServerConfigManager } from './server-config-manager';

const platform = () => SDKManager.Platform.platform;

/** What the host adds to the status bar and the drawer, and what its channel has to say. */
export function tieToMainScreen(scope: Scope): void {
  scope.provide(statusPorts, {
    scale: () => platform().statusBarScale(),
    hasStoreDot: () => platform().platformType() === PLATFORM_TYPE.QQ,
  });
  scope.provide(drawerPorts, {
    platformType: () => platform().platformType(),
    isInReview: () => ServerConfigManager.isInReview,
    createGameClubBtn: (place) => platform().createGameClubBtn(place),
  });
  scope.add(nativeButtons, {
    show: ({ gameClub }) => platform().enableGameClubBtn(gameClub),
    hide: () => platform().disableGameClubBtn(),
  });
  scope.provide(drawerLinks, {
    kefu: {
      isShown: () => platform().checkCustomerServiceEnable(),
      open: () => platform().openCustomerServiceConversation(false),
    },
    terms: { open: () => Entry.require(PrivacyDetailViewController).showView(undefined) },
  });

  const { Login } = SDKManager;
  Login.sdkCallMsg = (text) =>
    Entry.require(CommonViewController).showTip(text, () => platform().exitGame());
  scope.defer(() => {
    Login.sdkCallMsg = null;
  });
}
