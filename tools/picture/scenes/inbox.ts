/*
 * Opens the game with a prepared mailbox and then one of the windows for mail, notices, codes,
 * invitations, returning gifts or the group. The scene first stops the refreshes, fills the
 * mailbox and loads the gift pictures, and only then runs the function of the chosen state. A
 * state can therefore rely on the three sample mails or replace them. The mailbox, invitations and
 * notice board are singletons, so their data has to be in place before the window opens.
 */
import { notices, welcomeMail } from '../../../content/mails-and-codes';
import { ExchangeCodeViewController } from '../../../src/activities/exchange-code/exchange-code-view-controller';
import { TapEnterGroupDailyShowViewController } from '../../../src/activities/group/tap-enter-group-daily-show-view-controller';
import { Invitations } from '../../../src/activities/invite/invitations';
import { InviteStatus } from '../../../src/activities/invite/invite-status';
import { InviteViewController } from '../../../src/activities/invite/invite-view-controller';
import {
  MailDetailViewController,
  MailViewController,
} from '../../../src/activities/mail/mail-view-controller';
import { Mailbox } from '../../../src/activities/mail/mailbox';
import { NoticeBoard } from '../../../src/activities/notice/notice-board';
import { NoticeViewController } from '../../../src/activities/notice/notice-view-controller';
import { giftsOfAllDays, returningData } from '../../../src/activities/returning/returning-gifts';
import {
  ReturningOpenType,
  ReturningViewController,
} from '../../../src/activities/returning/returning-view-controller';
import { FriendInviteModel } from '../../../src/config/models';
import { Entry } from '../../../src/core/entry';
import { TickManager } from '../../../src/core/tick-manager';
import { PlayerManager } from '../../../src/player/player-manager';
import { OrderType } from '../../../src/player/resource-type';
import { rewardsOfProps } from '../../../src/player/reward-tables';
import { pbMsg } from '../../../src/protocol/messages';
import { RewardManager } from '../../../src/ui/reward/reward-manager';
import { openGameWithStatusBar, openWindow, playSeconds, waitForWindow } from '../open-game';
import type { Scene, SceneContext } from '../scene';

const states: Readonly<Record<string, (context: SceneContext) => Promise<unknown>>> = {
  mail: (context) => openWindow(context, Entry.require(MailViewController)),
  empty(context) {
    // An empty message replaces the three mails that the scene has put in.
    Mailbox.instance.replaceMails(pbMsg.NsEmailList.create());
    return openWindow(context, Entry.require(MailViewController));
  },
  letter: (context) =>
    openWindow(context, Entry.require(MailDetailViewController), Mailbox.instance.mails[0]),
  taken: (context) =>
    openWindow(context, Entry.require(MailDetailViewController), Mailbox.instance.mails[2]),
  notice(context) {
    // Takes `props` out of the notice and turns it into `rewards`. A notice without props goes
    // through the same conversion with an empty string.
    const sent = notices.map(({ props = '', ...notice }) => ({
      ...notice,
      rewards: rewardsOfProps(props),
      noticeType: pbMsg.EnNoticeType.NOTICE_NORMAL,
    }));
    NoticeBoard.instance.replaceNotices(pbMsg.NsNewNotice.fromObject({ notices: sent }));
    return openWindow(context, Entry.require(NoticeViewController), NoticeBoard.instance.notices);
  },
  async usedCode(context) {
    const { view } = await openWindow(context, Entry.require(ExchangeCodeViewController));
    // Shows the error on the opened view directly, so no code has to be entered or sent.
    view?.showErrorPrompt(pbMsg.EnCode.CODE_CD_KEY_USE_TYPE_REPEAT);
  },
  invite(context) {
    // Pairs the three statuses with the first three rows of the invitation table: row 0 is taken,
    // row 1 is reached and row 2 is open. If the table is shorter, the id is undefined.
    const list = [InviteStatus.Taken, InviteStatus.Reached, InviteStatus.Open].map(
      (rewardStatus, index) => ({ id: FriendInviteModel.getModelByIndex(index)?.id, rewardStatus }),
    );
    Invitations.instance.updateState(pbMsg.NsFriendInviteData.fromObject({ inviteCount: 3, list }));
    return openWindow(context, Entry.require(InviteViewController));
  },
  returning(context) {
    // Changes the object that `returningData` hands out, before the window reads it.
    Object.assign(returningData(), { initiate: true, signinDays: 2, signinTime: 1e9 });
    return openWindow(context, Entry.require(ReturningViewController), ReturningOpenType.Entrance);
  },
  group: (context) => openWindow(context, Entry.require(TapEnterGroupDailyShowViewController)),
};

/**
 * Mail, notices, gift codes, invitations, the gifts for returning players, and the players' group.
 * `--state` is a key of `states`.
 */
export const scene: Scene = async (context) => {
  await openGameWithStatusBar(context);
  // Prevents requests, because there is no server.
  for (const asker of [Mailbox.instance, Invitations.instance]) asker.tryRefresh = async () => true;
  // Twelve days are 1,036,800 seconds, added to the game's own clock so that the mails are still
  // valid whenever the picture is taken.
  const invalidTime = TickManager.timestamp + 12 * 86_400;
  // The mails differ on purpose in their rewards: the first has those of its props, the second
  // sets none here, and the third has the gifts of the last three days joined into one list.
  const emails = [
    { ...welcomeMail, id: '1', invalidTime, rewards: rewardsOfProps(welcomeMail.props ?? '') },
    { ...notices[1], id: '2', invalidTime },
    { ...notices[0], id: '3', invalidTime, rewards: giftsOfAllDays().slice(-3).flat() },
  ];
  Mailbox.instance.replaceMails(pbMsg.NsEmailList.fromObject({ emails }));
  // Records the id of the third mail as an order. The state `taken` opens the mail at index 2, so
  // this id and the order of the list above belong together.
  PlayerManager.instance.userResData.addOrderId(OrderType.Mail, '3');
  // Loads the pictures of the returning gifts in advance, so that windows with these gifts do not
  // have to wait for them. `flat` is needed because the gifts are grouped by day.
  await context.screen.runUntilSettled(
    Promise.all(
      giftsOfAllDays()
        .flat()
        .map((gift) => RewardManager.loadFrameOrFallback(gift)),
    ),
  );
  // An empty state opens the mail window. An unknown name opens nothing and raises no error, so
  // the picture then shows the plain game.
  await states[context.state || 'mail']?.(context);
  await waitForWindow(context);
  await playSeconds(context, 0.6);
  await waitForWindow(context);
};

scene.shots = Object.keys(states);
