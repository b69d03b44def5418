/*
 * Offers moves that bring the player rewards through other people. `takeCard` and `takePiece` each
 * choose a gift and describe it as a `send` and a `take` step, which `throughGiftLink` joins into
 * one move. `send` registers the expected gain with `settlements` before it returns the link's
 * query, so the books know of the gift before anything can take it. `claim` collects invitation
 * rewards separately, with a pause of its own.
 */
import { linkOpened } from '../../../src/activities/deep-links/ports';
import { Invitations } from '../../../src/activities/invite/invitations';
import { InviteStatus } from '../../../src/activities/invite/invite-status';
import { CARD_GIFT, CardGiveController } from '../../../src/cards/giving/card-give-controller';
import { CardController } from '../../../src/cards/model/card-controller';
import { JigsawModel } from '../../../src/config/models';
import { ClientButtonType } from '../../../src/core/button-types';
import { JigsawController } from '../../../src/events/jigsaw/jigsaw-controller';
import { findGiftOrExplain, receiveJigsaw } from '../../../src/events/jigsaw/jigsaw-gifts';
import type { LaunchQuery } from '../../../src/platform/launch-options';
import { PlayerManager } from '../../../src/player/player-manager';
import { pbMsg } from '../../../src/protocol/messages';
import { addCallBeforeMove, byTouchThroughEntrance, defineBotFeature, type Move } from '../feature';
import { Friend } from '../friend';
import { cardHoldingName, jigsawHoldingName } from '../holding-names';
import { declareMoves } from '../move-names';
import { amountsInBooks } from '../paying';
import { Pause } from '../retry-pause';
import { NETWORK_TIMEOUT, type Touch } from '../touch';
import { visibleNode } from '../visible-nodes';

const named = declareMoves('friends', {
  all: ["take a friend's card", "take a friend's jigsaw piece", "take an invitation's reward"],
});

/** Seconds until another friend is invited, and until a failed claim is retried. */
const [NEXT_FRIEND, RETRY] = [12 * 3600, 600];

/** Sometimes, a friend joins through the player's link and sends a gift back. */
export const feature = defineBotFeature(({ world, phone, pick, settlements }) => {
  // Both kinds of gift share this pause. After a card was sent, no jigsaw piece is offered for
  // 43200 seconds either, and the other way round.
  const untilNextFriend = new Pause(world, NEXT_FRIEND);
  // Holds back only invitation rewards. Gifts from friends neither check nor start it.
  const untilRetry = new Pause(world, RETRY);

  /**
   * Lets a new friend send a gift, and opens the gift's link. `send` returns the query of that
   * link. Without a screen, `take` does what the opened link would do.
   */
  function throughGiftLink(
    send: (friend: Friend) => Promise<LaunchQuery | undefined>,
    take: (query: LaunchQuery) => Promise<unknown>,
  ): Omit<Move, 'name'> {
    // Used with and without a screen, so both ways start the pause and send the gift alike. They
    // differ only in what happens to the query afterwards.
    const awaitLink = async () => {
      // Begins before the friend exists, so an attempt that fails or brings no record uses up the
      // wait too.
      untilNextFriend.begin();
      const { userId } = PlayerManager.instance.userData;
      return send(await Friend.invitedBy(userId, phone.server));
    };
    return {
      page: 'any',
      async byRules() {
        const query = await awaitLink();
        // Without a query, no gift was recorded and no gain is expected, so there is nothing to
        // take.
        if (query) await take(query);
      },
      async byTouch(touch) {
        const query = await awaitLink();
        // Hands the query to the listeners of opened links. `take` isn't called here, as that
        // would claim the same gift a second way.
        if (query) linkOpened.emit({ query }, 'Show');
        await touch.handleWindowsUntil(() => !PlayerManager.requesting, NETWORK_TIMEOUT);
      },
    };
  }

  function takeCard(): Move | undefined {
    const cards = CardController.instance;
    // An unlocked group that isn't a main group counts only if it belongs to the current match.
    const groups = [...cards.userCardData.groupDataMap.values()].filter(
      (group) => !group.isLocked() && (group.isMainGroup() || group.matchId === cards.curMatchId),
    );
    // If `levelOk` is false, `group` and then `card` stay undefined, and the check below ends the
    // search without a move.
    const group = cards.levelOk ? pick(groups) : undefined;
    const card = group && pick(group.cardDatas.filter((one) => one.isNormalCard()));
    if (!group || !card) return undefined;
    const send = async (friend: Friend) => {
      const recordId = await friend.giveCard(card.id, group);
      if (!recordId) return undefined;
      // The record id ties the expected card to this one gift. It is known only after the friend
      // has given the card, so this can't happen earlier.
      settlements.expectChange(pbMsg.NsReceiveCard, recordId, [[cardHoldingName(card.id), 1]]);
      return { activity: CARD_GIFT, recordId, cardId: card.id };
    };
    const take = (details: LaunchQuery) => {
      // The whole query goes along as `details`, including the card id that `send` put there.
      const gift = { activity: CARD_GIFT, recordId: details.recordId ?? '', details };
      return CardGiveController.instance.receiveCard(gift);
    };
    return { name: named("take a friend's card"), ...throughGiftLink(send, take) };
  }

  function takePiece(): Move | undefined {
    const jigsaw = JigsawController.instance;
    // `row` is false when the event isn't valid and undefined when no piece is picked. The check
    // below treats both alike. Only rows with a set `send` can be picked.
    const row =
      jigsaw.isActivityValid() && pick(JigsawModel.modelsArray.filter(({ send }) => send));
    if (!row) return undefined;
    const send = async (friend: Friend) => {
      const recordId = await friend.giveJigsawPiece(row.point, jigsaw.activityId);
      if (!recordId) return undefined;
      settlements.expectChange(pbMsg.NsReceiveJigsaw, recordId, [
        [jigsawHoldingName(row.point), 1],
      ]);
      return { activity: 'jigsaw', recordId, point: String(row.point) };
    };
    const take = async (query: LaunchQuery) => {
      // The lookup may find no gift. Then nothing is received.
      const gift = await findGiftOrExplain(query);
      if (gift) await receiveJigsaw(gift.recordId);
    };
    return { name: named("take a friend's jigsaw piece"), ...throughGiftLink(send, take) };
  }

  function claim(): Move | undefined {
    if (!untilRetry.isOver) return undefined;
    // If several rewards are waiting, the bot takes the last one, because the finger taps the
    // lowest button.
    const step = Invitations.instance.steps.findLast(
      ({ status }) => status === InviteStatus.Reached,
    );
    if (!step) return undefined;
    const move: Move = {
      name: named("take an invitation's reward"),
      byRules: () => Invitations.instance.claimStep(step),
      ...byTouchThroughEntrance(ClientButtonType.INVITE, 'invite_row/claim_btn'),
    };
    // The expectation sits in a callback, so merely asking for this move registers nothing. The
    // step's id tells the rewards of different steps apart.
    return addCallBeforeMove(untilRetry.beginWhenMade(move), () => {
      const reply = pbMsg.NsGetFriendInviteReward;
      settlements.expectChange(reply, `invitation ${step.id}`, amountsInBooks(step.rewards));
    });
  }

  // `takeCard` and `takePiece` don't check the pause themselves. The whims check it first, so
  // nothing is picked while it runs.
  return {
    tactics: { leisure: claim },
    whims: [takeCard, takePiece].map((take) => () => untilNextFriend.isOver && take()),
    windows: {
      'get_card_view/claim_btn': (touch) => touch.tapNow(visibleNode('get_card_view/claim_btn')),
      'give_jigsaw_view/panel/claim_btn': takePieceAndClose,
    },
  };
});

/** Without a network, the player can't take the piece, but the window must close anyway. */
async function takePieceAndClose(touch: Touch): Promise<void> {
  await touch.tap('give_jigsaw_view/panel/claim_btn');
  // Closing must wait until the `waiting` node is gone, so that the claim has run its course
  // before the window is closed.
  await touch.handleWindowsUntil(() => !visibleNode('waiting'));
  touch.tapNow(visibleNode('give_jigsaw_view/panel/close_btn'));
}
