import type { GiftLink } from '../../activities/deep-links/gift-links';
import { AudioPath } from '../../core/audio-path';
import { tip } from '../../core/tips-manager';
import { waitUntilUntouched } from '../../core/until';
import { registered } from '../../engine';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { QueuedViewController } from '../../ui';
import { loadGroupArt } from '../face/load-group-art';
import { CardController } from '../model/card-controller';
import type { CardData } from '../model/card-data';
import { cardMarket } from '../model/ports';
import { CardGiveController } from './card-give-controller';
import type { GetCardView } from './get-card-view';

/** Accepts the card gifts whose links opened the game, and shows the cards. */
@registered('GetCardViewController')
export class GetCardViewController extends QueuedViewController<GetCardView> {
  override readonly sounds = [AudioPath.WILD_CARD_SHOW, AudioPath.SET_COMPLETED];
  /** Gifts whose links started the game. They wait for their turn among the pop-ups. */
  launchGifts: readonly GiftLink[] = [];
  /**
   * Ids of gifts that were already handled. Some hosts report the same link twice: when the game
   * starts, and when it is first shown.
   */
  private readonly handledIds = new Set<string>();

  /** Accepts a gift and shows its card. Resolves when the player has closed the window. */
  async showReceiveView(giftToAccept: GiftLink): Promise<void> {
    const { recordId } = giftToAccept;
    this.launchGifts = this.launchGifts.filter((one) => one.recordId !== recordId);
    if (this.handledIds.has(recordId)) return;
    this.handledIds.add(recordId);
    // The request blocks the screen and would interrupt a touch, so this waits until the player
    // lifts the finger.
    await waitUntilUntouched();
    const onLate = (card: CardData) => void this.showReceivedCard(card);
    const card = await CardGiveController.instance.receiveCard(giftToAccept, onLate);
    if (card) await this.showReceivedCard(card);
    else this.handledIds.delete(recordId);
  }

  /**
   * Opens the window. If it takes too long, a short message appears instead, because the card is
   * already in the album.
   */
  override showView(card: CardData, callback?: (controller: this, ok: boolean) => void): void {
    void this.showWithTimeout(card).then((isOpen) => {
      if (!isOpen) tip('card_gift_note');
      callback?.(this, isOpen);
    });
  }

  private async showReceivedCard(card: CardData): Promise<void> {
    // After a late reply, the player is already doing something else, so this waits until no finger
    // touches the screen.
    await waitUntilUntouched();
    const picture = await withWaitingScreen(loadGroupArt(card));
    cardMarket.hide();
    await new Promise<void>((resolve) => this.enqueue(card, () => resolve()));
    picture.release();
    this.runWhenQueueIsEmpty(() => CardController.instance.checkGroupCardAllGet());
  }
}
