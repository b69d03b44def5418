/*
 * Registers the login window and gives the payment code a way to renew the login through it. The
 * outcome is a boolean: any failure, including a player who declines, becomes false.
 */
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { payWindows } from '../pay/ports';
import { AuthorizeViewController } from './authorize-view-controller';

/** Renews a mini-game's login if it expires while the game is running. */
export const loginRenewalFeature = defineFeature({
  screens: {
    controllers: [AuthorizeViewController],
    views: { AuthorizeView: () => import('./authorize-view') },
    install(scope) {
      scope.provide(payWindows, {
        // If a login is already running, `login` returns that one and does not use the waiting
        // screen passed here.
        logInAgain: () =>
          Entry.require(AuthorizeViewController)
            .login(withWaitingScreen)
            .then(
              () => true,
              () => false,
            ),
      });
    },
  },
});
