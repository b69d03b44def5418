/*
 * Brings the invitation state from the login reply into `Invitations`, and registers the window,
 * its button and its red dot. The button and the red dot ask the window's controller, which reads
 * that state, so they need no copy of their own.
 */
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { loginReplied, replyListener } from '../../platform/ports';
import { playerHooks } from '../../player/ports';
import { pbMsg } from '../../protocol/messages';
import { RedDotType, redDots } from '../../ui/red-dot-manager';
import { featureButtons } from '../entrances/ports';
import { Invitations } from './invitations';
import { InviteViewController } from './invite-view-controller';

const inviteWindow = () => Entry.require(InviteViewController);

/** Rewards for inviting friends to the game. */
export const inviteFeature = defineFeature({
  forLogin: [Invitations],
  install(scope) {
    scope.add(
      loginReplied,
      replyListener(pbMsg.NsFriendInviteData, (state) => Invitations.instance.updateState(state)),
    );
  },
  screens: {
    controllers: [InviteViewController],
    views: { InviteView: () => import('./invite-view') },
    install(scope) {
      // The saved mark outlives a restart, so it has to be cleared for the red dot to return on a
      // new day.
      scope.add(playerHooks.dayBeganOnDevice, () => inviteWindow().clearFirstClick());
      scope.provide(featureButtons, {
        [ClientButtonType.INVITE]: {
          canShow: () => inviteWindow().canShow(),
          // The argument chooses the page: undefined opens the friends page, 'club' the club page.
          onClickHandle: () => inviteWindow().showView(undefined),
          redDotType: RedDotType.Invite,
        },
      });
      scope.provide(redDots, {
        [RedDotType.Invite]: () => inviteWindow().redDotState(),
      });
    },
  },
});
