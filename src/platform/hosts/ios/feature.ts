import { defineFeature } from '../../../core/define-feature';
import { Entry } from '../../../core/entry';
import { i18nManager } from '../../../core/i18n-manager';
import { PrefUtils } from '../../../core/pref-utils';
import { PlayerManager } from '../../../player/player-manager';
import { pbMsg } from '../../../protocol/messages';
import { CommonViewController } from '../../../ui';
import { drawerLinks } from '../../../ui/drawer/ports';
import { ask, whileWaiting } from '../../pay/place-order';
import { PlatformManager } from '../../platform-manager';
import { tip } from '../../tip';
import './login-agent';
import './pay-agent';

const platform = () => PlatformManager.instance.platform;

export const iosFeature = defineFeature({
  screens: {
    install(scope) {
      scope.provide(drawerLinks, {
        logout: {
          isShown: () => platform().hasLogout && platform().shouldDeleteAccountWhenLogout(),
          open: confirmLogout,
        },
      });
    },
  },
});

function confirmLogout(): void {
  Entry.require(CommonViewController).showTip(
    i18nManager.getLabel('logout_question'),
    () => void deleteAccount(),
    () => {},
    i18nManager.getLabel('logout_confirm'),
  );
}

/** The device forgets the player only when the server has. */
async function deleteAccount(): Promise<void> {
  const reply = await whileWaiting(ask(pbMsg.EnMid.MID_NC_ACCOUNT_UNREGISTER));
  if (!reply?.isSuccess) return tip('logout_failed');
  PlayerManager.instance.stopSaving();
  PrefUtils.clearAll();
  platform().restartGame();
}
