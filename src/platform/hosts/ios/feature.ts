/*
 * Offers a logout in the drawer that deletes the account once the player confirms, and imports the
 * Apple agents just so that they register themselves.
 */
import { defineFeature } from '../../../core/define-feature';
import { Entry } from '../../../core/entry';
import { i18nManager } from '../../../core/i18n-manager';
import { CommonViewController } from '../../../ui';
import { drawerLinks } from '../../../ui/drawer/ports';
import { deleteAccountAndRestart } from '../../login/delete-account';
import { PlatformManager } from '../../platform-manager';
import './login-agent';
import './pay-agent';

const platform = () => PlatformManager.instance.platform;

export const iosFeature = defineFeature({
  screens: {
    install(scope) {
      scope.provide(drawerLinks, {
        logout: {
          // Evaluated at each call. On iOS the second condition is always true, so the entry
          // depends on `hasLogout`, which holds only during a store review.
          isShown: () => platform().hasLogout && platform().shouldDeleteAccountWhenLogout(),
          open: confirmLogout,
        },
      });
    },
  },
});

/**
 * Confirming deletes the account and doesn't merely end the session. Declining does nothing.
 */
function confirmLogout(): void {
  Entry.require(CommonViewController).showTip(
    i18nManager.getLabel('logout_question'),
    () => void deleteAccountAndRestart(),
    () => {},
    i18nManager.getLabel('logout_confirm'),
  );
}
