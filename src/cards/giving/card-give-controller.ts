import { ActivityManager } from '../../activities/activity-manager';
import { forgetGiftLink, type GiftLink, shareGift } from '../../activities/deep-links/gift-links';
import { tunables } from '../../config/tunables';
import { countAsPlay } from '../../core/acts';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { ShareType } from '../../core/game-enum';
import { i18nManager } from '../../core/i18n-manager';
import { tip } from '../../core/tips-manager';
import { registered } from '../../engine';
import { sharePictureUrl } from '../../platform/build-settings';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { GetType } from '../../player/resource-type';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { CardController } from '../model/card-controller';
import type { CardData } from '../model/card-data';

const { EnCode, EnMid } = pbMsg;

/** Marks a link as the gift of a card. */
export const CARD_GIFT = 'card';

/**
 * Text keys that explain why the server refused to take a card as a gift, by result code. If no
 * reply arrives, there is no code, and the server may have taken the card.
 */
const giveRefusals: Readonly<Partial<Record<number, string>>> = {
  [EnCode.CODE_ACTIVITY_END]: 'card_season_offline',
  [EnCode.CODE_FAIL]: 'card_give_limit',
};

/**
 * Text keys of the tips that say why the server doesn't hand out a gift, by the server's result
 * code. With any other code, the player may still get the gift later.
 */
const refusalTips: Readonly<Partial<Record<number, string>>> = {
  [EnCode.CODE_INVALID_PARAM]: 'UI_CARD_SLOW_BIG',
  [EnCode.CODE_INVALID_REWARD]: 'card_gift_own',
  [EnCode.CODE_ACTIVITY_END]: 'card_season_offline',
  [EnCode.CODE_ACTIVITY_NOT_JOIN]: 'TIPS_CARD_GROUP_LOCK',
  [EnCode.CODE_ACTIVITY_NOT_OPEN]: 'inbox_too_new',
  [EnCode.CODE_FAIL]: 'TIPS_CARD_RECEIVE_LIMIT',
};

/**
 * Obstacles that can pass, for example after a few levels. The gift isn't forgotten, so the player
 * may still get it later.
 */
const temporaryObstacles: ReadonlySet<string> = new Set([
  'TIPS_CARD_RECEIVE_LIMIT',
  'TIPS_CARD_GROUP_LOCK',
  'UI_JIGSAW_GOTO_UPLEVEL',
  'inbox_too_new',
  'card_gift_unreached',
]);

/**
 * Lets players give spare cards to friends by sending a link. The server keeps the copy until
 * somebody accepts it.
 */
@registered('CardGiveController')
export class CardGiveController extends BaseController {
  private isGiving = false;

  static get instance(): CardGiveController {
    return Entry.require(CardGiveController);
  }

  /**
   * Gives away one copy of the card and shares its link. Tells the player if something goes wrong,
   * and returns whether the copy was given.
   */
  async giveAwayByLink(card: CardData): Promise<boolean> {
    if (!card.canGive || this.isGiving) return false;
    if (!card.hasGiveNum) {
      tip('card_give_limit');
      return false;
    }
    // If the reply to an earlier gift was lost, the game doesn't know yet whether that gift has
    // already taken this copy.
    if (PlayerManager.requesting) {
      tip('UI_internet_check');
      return false;
    }
    this.isGiving = true;
    const recordId = await this.giveCards(card).finally(() => (this.isGiving = false));
    if (recordId === null) return false;
    this.shareJigsaw(recordId, card);
    // Some players close the share dialog without sending the link. This message tells them that
    // they can still do so.
    tip('card_given');
    return true;
  }

  /**
   * Moves one copy of the card from the album to the server. Returns the id of the gift's record,
   * or null after a failure.
   */
  async giveCards(cardToGiveAway: CardData): Promise<GiftLink['recordId'] | null> {
    // A card of the main album belongs to no season, so its gift can be taken at any time.
    const season = cardToGiveAway.isMatchCard() ? CardController.instance.cardActivity : null;
    countAsPlay();
    cardToGiveAway.isBeingGiven = true;
    const reply = await FunctionsUtils.requestServerReward<pbMsg.NsGiveCard>(
      pbMsg.NcGiveCard.create({ cardId: cardToGiveAway.id, activityId: season?.id }),
      EnMid.MID_NC_GIVE_CARD,
      GetType.CardGive,
      (code) => {
        cardToGiveAway.isBeingGiven = code === undefined;
        tip(code ? (giveRefusals[code] ?? 'card_give_refused') : 'card_give_unheard');
      },
    );
    if (!reply) return null;
    report('card_present', cardToGiveAway);
    return reply.recordId;
  }

  /** Shares the link of a gift. Until somebody accepts the gift, the link can be shared again. */
  shareJigsaw(giftRecordId: string, givenCard: CardData): void {
    const title = i18nManager.getLabel(
      givenCard.isMainCard() ? 'card_share_main' : 'card_share_season',
      [givenCard.configData?.showId ?? '', i18nManager.getLabel(givenCard.name)],
    );
    const gift = { activity: CARD_GIFT, recordId: giftRecordId, details: { cardId: givenCard.id } };
    shareGift(gift, title, ShareType.GiveCaed, sharePictureUrl('card/card_share.jpg'));
  }

  /**
   * Accepts the card of a gift link, or tells the player why this isn't possible. If the server's
   * reply comes after a failure was reported, `onLate` gets the card.
   */
  async receiveCard(gift: GiftLink, onLate?: (card: CardData) => void): Promise<CardData | null> {
    const cards = CardController.instance;
    cards.unlockGroupsOfReachedRooms();
    const obstacle = findObstacle(gift);
    if (obstacle) return showRefusal(gift, obstacle);
    const settle = ({ cardId }: pbMsg.NsReceiveCard): CardData | null => {
      forgetGiftLink(gift.recordId);
      const card = cards.getCardData(cardId);
      if (!card) return null;
      report('card_Receive', card, { present_uid: PlayerManager.instance.userData.userId });
      return card;
    };
    let refusal = 0;
    const reply = await FunctionsUtils.requestServerReward<pbMsg.NsReceiveCard>(
      pbMsg.NcReceiveCard.create({ recordId: gift.recordId }),
      EnMid.MID_NC_RECEIVE_CARD,
      GetType.CardGive,
      (code = 0) => {
        refusal = code;
      },
      (late) => {
        const card = settle(late);
        if (card) onLate?.(card);
      },
    );
    return reply ? settle(reply) : showRefusal(gift, await explainRefusal(refusal, gift));
  }
}

/**
 * Whether the season of a gift is over. The gift's id ends with the run of its season, or with "0"
 * for a card of the main album, which never expires. If the game doesn't know the run yet, the
 * server decides.
 */
export function hasGiftExpired(recordId: string): boolean {
  const [, run = ''] = recordId.split('|');
  return run !== '0' && ActivityManager.instance.isOver(CardController.instance.activityType, run);
}

function showRefusal({ recordId }: GiftLink, why: string): null {
  tip(why);
  if (!temporaryObstacles.has(why)) forgetGiftLink(recordId);
  return null;
}

/**
 * Returns the text key of the reason why the player can't take the gift, as far as the game knows
 * without asking the server. Returns null if it knows of none.
 */
function findObstacle({ recordId, details }: GiftLink): string | null {
  const cards = CardController.instance;
  if (cards.userCardData.receiveNumber >= tunables.cardsTakenADay) return 'TIPS_CARD_RECEIVE_LIMIT';
  if (cards.getGroupOfCard(details.cardId ?? '')?.isLocked()) return 'TIPS_CARD_GROUP_LOCK';
  if (!cards.levelOk) return 'UI_JIGSAW_GOTO_UPLEVEL';
  return hasGiftExpired(recordId) ? 'card_season_offline' : null;
}

/**
 * Returns the text key that explains why the server refused to hand out a gift. If the gift is
 * already taken, this asks the server who took it. It may have been this player, who opened the
 * link again after a lost reply or a reload of the page.
 */
async function explainRefusal(code: number, { recordId }: GiftLink): Promise<string> {
  if (code !== EnCode.CODE_GOT_REWARD) return refusalTips[code] ?? 'card_gift_unreached';
  const request = pbMsg.NcSearchReceiveCard.create({ recordId });
  const { reply } = await withWaitingScreen(askServer(request, pbMsg.NsSearchReceiveCard));
  const isOwn = reply?.uid === PlayerManager.instance.userData.playerData.userId;
  return isOwn ? 'card_gift_had' : 'UI_CARD_SLOW_BIG';
}

function report(event: string, { id, count, groupId }: CardData, more = {}): void {
  playerPorts.report(event, { card_id: id, card_num: count, cardgroup_belong: groupId, ...more });
}
