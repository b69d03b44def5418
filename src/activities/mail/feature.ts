/*
 * Connects the mailbox to the rest of the game. A mail list among the login replies goes straight
 * into the mailbox, which emits no change event for it. The screens part gives the drawer a way to
 * open the mail window and gives the red dots a test for sealed mails or unclaimed gifts.
 */
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { loginReplied, replyListener } from '../../platform/ports';
import { pbMsg } from '../../protocol/messages';
import { drawerLinks } from '../../ui/drawer/ports';
import { RedDotType, redDots } from '../../ui/red-dot-manager';
import { MailDetailViewController, MailViewController } from './mail-view-controller';
import { Mailbox } from './mailbox';

/**
 * Looked up on each call, so loading this module doesn't yet require the controller.
 */
const mailWindow = () => Entry.require(MailViewController);

/** Mails from the server to a single player, some of them with a gift. */
export const mailFeature = defineFeature({
  forLogin: [Mailbox],
  install(scope) {
    scope.add(
      loginReplied,
      replyListener(pbMsg.NsEmailList, (list) => Mailbox.instance.replaceMails(list)),
    );
  },
  screens: {
    controllers: [MailViewController, MailDetailViewController],
    views: {
      MailView: () => import('./mail-view'),
      MailDetailView: () => import('./mail-detail-view'),
    },
    install(scope) {
      scope.provide(drawerLinks, { mail: { open: () => mailWindow().showView() } });
      scope.provide(redDots, { [RedDotType.Email]: () => mailWindow().getMailRedDotVisible() });
    },
  },
});
