import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { tip } from '../../core/tips-manager';
import { registered, timers } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { GetType } from '../../player/resource-type';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { askServer } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { CardController } from '../model/card-controller';
import { bonusStarsOf, type CardData } from '../model/card-data';
import {
  type CardBoxSource,
  CardSource,
  MAIN_BOX_ITEM,
  SEASON_BOX_ITEM,
} from '../model/card-define';
import { cardHooks } from '../model/ports';

/** The numbers of the box items in analytics reports. */
const chestTypes: ReadonlyMap<string, string> = new Map([
  [MAIN_BOX_ITEM, '1350001'],
  [SEASON_BOX_ITEM, '1350002'],
]);

/** Opening a box waits this many seconds at most for the upload of the record. */
const UPLOAD_TIMEOUT = 5;

/** Asks the server which cards are in boxes, and adds them to the album. */
@registered('CardBoxController')
export class CardBoxController extends BaseController {
  private isDrawing = false;

  static get instance(): CardBoxController {
    return Entry.require(CardBoxController);
  }

  /**
   * Asks the server which card is in the box. Returns the card's id, or an empty string after a
   * failure. The record stays unchanged until `takeCard` is called.
   */
  async takeCardFromCardBox(boxId: string): Promise<CardData['id'] | ''> {
    // Only one box can be opened at a time, because a second request would send the same random
    // seed and get the same card.
    if (!boxId || this.isDrawing) return '';
    this.isDrawing = true;
    try {
      const cardId = await withWaitingScreen(this.requestOpenCardBox(boxId));
      if (!cardId) tip('card_box_failed');
      return cardId;
    } finally {
      this.isDrawing = false;
    }
  }

  /**
   * Adds the card and its stars to the record and advances the seed. The same save removes the box,
   * so none of these can happen alone.
   */
  takeCard(drawnCardId: string): void {
    const cards = CardController.instance;
    const card = cards.getCardData(drawnCardId);
    if (!card) return;
    cards.userCardData.updateCardBoxSeed();
    cards.addCard(drawnCardId, CardSource.Box);
    FunctionsUtils.takeAndSyncPbRewards([bonusStarsOf(card)], GetType.CardBox);
    playerPorts.report('card_chest_open', {
      card_id: drawnCardId,
      chest_type: chestTypes.get(card.isMainCard() ? MAIN_BOX_ITEM : SEASON_BOX_ITEM) ?? '',
      cardnum_season: cards.getMatchCardNumber(),
      cardnum_main: cards.getMainCardNumber(),
    });
    cardHooks.drawn.emit(card);
  }

  /**
   * Uploads newly unlocked groups, and then opens the box. Returns the card's id, or an empty
   * string if the request failed or this version of the game doesn't have the card. Without an id,
   * the box stays on the board.
   */
  private async requestOpenCardBox(boxId: string): Promise<CardData['id'] | ''> {
    const cards = CardController.instance;
    // The server draws from the groups that are unlocked in its copy of the record, so newly
    // unlocked groups must be uploaded first.
    if (cards.unlockGroupsOfReachedRooms().length > 0)
      await timers.withTimeout(UPLOAD_TIMEOUT, PlayerManager.flush());
    const request = pbMsg.NcOpenCardBox.create({ boxId, randSeed: cards.userCardData.cardBoxSeed });
    const { reply } = await askServer(request, pbMsg.NsOpenCardBox);
    return (reply && cards.getCardData(reply.cardId)?.id) ?? '';
  }
}

/** Reports that the player got card boxes. Other items are ignored. */
export function trackCardBoxGet(itemId: string, source: CardBoxSource, count = 1): void {
  const type = chestTypes.get(itemId);
  if (type) playerPorts.report('card_chest_get', { chest_source: source, chest_type: type, count });
}
