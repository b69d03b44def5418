/*
 * Displays one record of a card exchange: the card, its group and album, the other player and the
 * state of the gift. All of it is derived from the record each time that data is set, so the same
 * cell can be given another record. A record without a `uid` is treated as still waiting for a
 * player, and only such a record can offer the button that shares the card again.
 */
import { i18nLabel } from '../../../core/i18n-label';
import { i18nManager } from '../../../core/i18n-manager';
import { Label, Node } from '../../../engine';
import { pbMsg } from '../../../protocol/messages';
import { ChildView, PLButton } from '../../../ui';
import { displayNameOf } from '../../../ui/decorate/player-name';
import { SingleCardView } from '../../face/single-card-view';
import { CardGiveController, hasGiftExpired } from '../../giving/card-give-controller';
import { CardController } from '../../model/card-controller';

/** One card that was given away or received, and whether the gift was accepted. */
export class ChangeCell extends ChildView {
  private readonly parts = this.needs({
    single_card_view: Node,
    title: Label,
    match_name: i18nLabel,
    player: Label,
    mask: Node,
    sended: Node,
    received: Node,
    match_over: Node,
    give_btn: PLButton,
  });
  private readonly face = this.addChildView(new SingleCardView());

  protected override onInit(): void {
    this.face.bindNode(this.parts.single_card_view);
    this.face.doNotShowTags();
  }

  setData(record: pbMsg.CardExchangeRecord): void {
    const { parts } = this;
    const { recordId, cardId, uid } = record;
    const cards = CardController.instance;
    const card = cards.getCardData(cardId);
    const groupName = cards.getGroupOfCard(cardId)?.name;
    this.face.setData(card);
    // The title is left blank if the card's group can't be found. Otherwise it joins the card's
    // `showId` in brackets and the translated group name.
    parts.title.string = groupName
      ? `[${card?.configData?.showId}] ${i18nManager.getLabel(groupName)}`
      : '';
    // Falls back to the main album's name when no season is found for the card.
    parts.match_name.string = cards.getMatchData(card?.matchId ?? '')?.name ?? 'album_main';
    parts.player.string = i18nManager.getLabel(uid ? 'album_gift_player' : 'album_gift_waiting', [
      record.level,
      displayNameOf({ nickName: record.nickName, userId: uid }),
    ]);

    const isGiven = record.exchangeType === pbMsg.EnJigsawExchangeType.JIGSAW_EXCHANGE_GIVE;
    const canShare = !hasGiftExpired(recordId) && cards.isNowMatchByCardId(cardId);
    // Exactly one of `sended`, `received`, `give_btn` and `match_over` is visible. With a `uid`,
    // the exchange type picks one of the first two; without one, `canShare` picks one of the last
    // two. An expired gift that nobody took thus shows `match_over`, even if its season is still
    // running.
    parts.sended.active = parts.mask.active = !!uid && isGiven;
    parts.received.active = !!uid && !isGiven;
    parts.give_btn.node.active = !uid && canShare;
    parts.match_over.active = !uid && !canShare;
    // Set again with each record, so that the button shares the card now shown. If the card is
    // unknown, a tap does nothing.
    parts.give_btn.onTouchEnd = () =>
      card && CardGiveController.instance.shareJigsaw(recordId, card);
  }
}
