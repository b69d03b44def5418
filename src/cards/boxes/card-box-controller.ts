import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { tip } from '../../core/tips-manager';
import { registered, timers } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { GetType } from '../../player/resource-type';
import { whileWaiting } from '../../player/while-waiting';
import { ask } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import { CardController } from '../model/card-controller';
import { starsOfCard } from '../model/card-data';
import {
  type CardBoxSource,
  CardSource,
  MAIN_BOX_ITEM,
  SEASON_BOX_ITEM,
} from '../model/card-define';
import { cardHooks } from '../model/ports';

/** What reports call the boxes, by their items. */
const chestTypes: ReadonlyMap<string, string> = new Map([
  [MAIN_BOX_ITEM, '1350001'],
  [SEASON_BOX_ITEM, '1350002'],
]);

/** Seconds that a box waits for the record to be uploaded. */
const UPLOAD_TIMEOUT = 5;

/** Has the server draw the cards of boxes, and credits them. */
@registered('CardBoxController')
export class CardBoxController extends BaseController {
  private isDrawing = false;

  static get instance(): CardBoxController {
    return Entry.require(CardBoxController);
  }

  /** The card in the box; empty when it failed. Nothing changes before `takeCard`. */
  async takeCardFromCardBox(boxId: string): Promise<string> {
    // A second box would send the same seed, and get the same card.
    if (!boxId || this.isDrawing) return '';
    this.isDrawing = true;
    try {
      const cardId = await whileWaiting(this.requestOpenCardBox(boxId));
      if (!cardId) tip('card_box_failed');
      return cardId;
    } finally {
      this.isDrawing = false;
    }
  }

  /** The card, its stars and the next seed go into the save that takes the box. */
  takeCard(cardId: string): void {
    const cards = CardController.instance;
    const card = cards.getCardData(cardId);
    if (!card) return;
    cards.userCardData.updateCardBoxSeed();
    cards.addCard(cardId, CardSource.Box);
    FunctionsUtils.takeAndSyncPbRewards([starsOfCard(card)], GetType.CardBox);
    playerPorts.report('card_chest_open', {
      card_id: cardId,
      chest_type: chestTypes.get(card.isMainCard() ? MAIN_BOX_ITEM : SEASON_BOX_ITEM) ?? '',
      cardnum_season: cards.getMatchCardNumber(),
      cardnum_main: cards.getMainCardNumber(),
    });
    cardHooks.drawn.emit(card);
  }

  /** Empty also for a card that this version of the game doesn't have: its box then stays. */
  private async requestOpenCardBox(boxId: string): Promise<string> {
    const cards = CardController.instance;
    // The server draws from the groups that its copy of the record has unlocked.
    if (cards.unlockGroups().length > 0) await timers.atMost(UPLOAD_TIMEOUT, PlayerManager.flush());
    const request = pbMsg.NcOpenCardBox.create({ boxId, randSeed: cards.userCardData.cardBoxSeed });
    const { reply } = await ask(request, pbMsg.NsOpenCardBox);
    return (reply && cards.getCardData(reply.cardId)?.id) ?? '';
  }
}

/** Does nothing for other items. */
export function trackCardBoxGet(itemId: string, source: CardBoxSource, count = 1): void {
  const type = chestTypes.get(itemId);
  if (type) playerPorts.report('card_chest_get', { chest_source: source, chest_type: type, count });
}
