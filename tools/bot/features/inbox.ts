import { exchangeCodes } from '../../../content/mails-and-codes';
import { codeReceipt } from '../../../src/activities/exchange-code/code-format';
import { redeemAndShowGifts } from '../../../src/activities/exchange-code/redeem-code';
import { wasGiftGranted } from '../../../src/activities/mail/gifts';
import { Mailbox } from '../../../src/activities/mail/mailbox';
import { NoticeBoard } from '../../../src/activities/notice/notice-board';
import { EditBox } from '../../../src/engine';
import { PlayerManager } from '../../../src/player/player-manager';
import { OrderType } from '../../../src/player/resource-type';
import { rewardsOfProps } from '../../../src/player/reward-tables';
import type { pbMsg } from '../../../src/protocol/messages';
import { defineBotFeature, type Move } from '../feature';
import { declareMoves } from '../move-names';
import { amountsInBooks } from '../paying';
import { Pause } from '../retry-pause';
import type { Touch } from '../touch';
import { visibleNode, visibleNodes } from '../visible-nodes';

const named = declareMoves('inbox', {
  all: ['take a mail', "take a notice's gift", 'redeem a code'],
});

/** The gift code that a notice mentions. */
const CODE = 'LANE888';
/** Below this level, a player is a beginner and only looks at the board. */
const FROM_LEVEL = 5;
/** Seconds until the bot retries what may have failed because of the network. */
const RETRY = 60;

interface Gift {
  readonly list: OrderType;
  readonly id: string;
  readonly rewards: readonly pbMsg.RewardItem[];
}

/**
 * Mails, notices and gift codes. A gift's rewards must arrive exactly when the record marks it as
 * paid.
 */
export const feature = defineBotFeature(({ world }) => {
  const pause = new Pause(world, RETRY);

  function nextMove(): Move | undefined {
    if (PlayerManager.instance.userData.level < FROM_LEVEL || !pause.isOver) return undefined;
    const move = takeMail() ?? takeNotice() ?? redeem();
    return move && pause.beginWhenMade({ ...move, page: 'home' });
  }

  return {
    explainsFirst: true,
    explainChangesFromNow() {
      const waiting = gifts().filter(({ list, id }) => !wasGiftGranted(list, id));
      return (open) => {
        for (const { list, id, rewards } of waiting) {
          if (wasGiftGranted(list, id)) open.explain(amountsInBooks(rewards));
        }
      };
    },
    tactics: { leisure: nextMove },
    windows: { 'notice_view/panel/reward_btn': takeGiftAndClose },
  };
});

const gifts = (): Gift[] => [
  ...Mailbox.instance.mails.map(({ id, rewards }) => ({ list: OrderType.Mail, id, rewards })),
  ...NoticeBoard.instance.notices
    // If the reply to a gift code gets lost, its rewards also come as a notice. They are already
    // listed below.
    .filter(({ id }) => id !== codeReceipt(CODE))
    .map(({ id, rewards }) => ({ list: OrderType.Notice, id, rewards })),
  {
    list: OrderType.Notice,
    id: codeReceipt(CODE),
    get rewards() {
      return rewardsOfProps(exchangeCodes[CODE]?.props ?? '');
    },
  },
];

/**
 * Tries to take the gift, then closes the window. Without a network, the gift can't be taken, but
 * the window must close anyway.
 */
async function takeGiftAndClose(touch: Touch): Promise<void> {
  await touch.tap('reward_btn');
  await touch.handleWindowsUntil(() => !visibleNode('waiting'));
  touch.tapNow(visibleNode('notice_view/panel/close_btn'));
}

async function throughDrawer(touch: Touch, entry: string, view: string, use: () => Promise<void>) {
  await touch.openDrawer();
  await touch.tap(entry);
  await use();
  await touch.handleWindowsUntil(() => !visibleNode(view) && !visibleNode('waiting'));
}

function takeMail(): Move | undefined {
  const mail = Mailbox.instance.mails.find(({ hasUnclaimedGift }) => hasUnclaimedGift);
  if (!mail) return undefined;
  return {
    name: named('take a mail'),
    byRules: () => Mailbox.instance.claimGift(mail),
    byTouch: (touch) =>
      throughDrawer(touch, 'mail', 'mail_view', async () => {
        const row = Mailbox.instance.mails.findIndex(({ id }) => id === mail.id);
        if (row !== 0) return touch.tap('take_all_btn');
        await touch.tap(() => visibleNodes('mail_row/open_btn')[0]);
        await touch.tap('reward_btn');
      }),
  };
}

function takeNotice(): Move | undefined {
  const notice = NoticeBoard.instance.notices.find(({ hasUnclaimedGift }) => hasUnclaimedGift);
  return (
    notice && {
      name: named("take a notice's gift"),
      byRules: () => NoticeBoard.instance.claimGift(notice),
      byTouch: (touch) =>
        throughDrawer(touch, 'notice', 'notice_view', () => touch.tap('reward_btn')),
    }
  );
}

function redeem(): Move | undefined {
  if (wasGiftGranted(OrderType.Notice, codeReceipt(CODE))) return undefined;
  return {
    name: named('redeem a code'),
    byRules: () => redeemAndShowGifts(CODE),
    byTouch: (touch) =>
      throughDrawer(touch, 'exchangeCode', 'exchange_code_view', () =>
        touch.tap(() => {
          // The keyboard belongs to the phone, not to the game's screen. So the finger can't type.
          const field = visibleNode('editbox')?.getComponent(EditBox);
          if (field) field.text = CODE;
          return field ? visibleNode('reward_btn') : undefined;
        }),
      ),
  };
}
