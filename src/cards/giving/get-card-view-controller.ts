import type { GiftLink } from '../../activities/links/gift-links';
import { AudioPath } from '../../core/audio-path';
import { tip } from '../../core/tips-manager';
import { untilUntouched } from '../../core/until';
import { registered } from '../../engine';
import { whileWaiting } from '../../player/while-waiting';
import { QueuedViewController } from '../../ui';
import { loadGroupArt } from '../face/hold-picture';
import { CardController } from '../model/card-controller';
import type { CardData } from '../model/card-data';
import { marketPorts } from '../model/ports';
import { CardGiveController } from './card-give-controller';
import type { GetCardView } from './get-card-view';

/** Takes the cards of the links that opened the game, and shows them. */
@registered('GetCardViewController')
export class GetCardViewController extends QueuedViewController<GetCardView> {
  override readonly sounds = [AudioPath.WILD_CARD_SHOW, AudioPath.SET_COMPLETED];
  /** The links that opened the game wait for their turn among the pop-ups. */
  launchGifts: readonly GiftLink[] = [];
  /** Some hosts tell of one link twice: as the launch, and as the first showing. */
  private readonly handledIds = new Set<string>();

  /** Settles when the player is done with it. */
  async showReceiveView(gift: GiftLink): Promise<void> {
    const { recordId } = gift;
    this.launchGifts = this.launchGifts.filter((one) => one.recordId !== recordId);
    if (this.handledIds.has(recordId)) return;
    this.handledIds.add(recordId);
    // No touch lives on while the game waits for the server. On a slow line the player has gone on.
    await untilUntouched();
    const onLate = (card: CardData) => void this.presentCard(card);
    const card = await CardGiveController.instance.receiveCard(gift, onLate);
    if (card) await this.presentCard(card);
    else this.handledIds.delete(recordId);
  }

  /** The card is in the album already. If the window takes long, a tip says so instead. */
  override showView(card: CardData, callback?: (controller: this, ok: boolean) => void): void {
    void this.showSoon(card).then((isOpen) => {
      if (!isOpen) tip('card_gift_note');
      callback?.(this, isOpen);
    });
  }

  private async presentCard(card: CardData): Promise<void> {
    // After a late reply the player has gone on.
    await untilUntouched();
    const picture = await whileWaiting(loadGroupArt(card));
    marketPorts.hide();
    await new Promise<void>((resolve) => this.enqueue(card, () => resolve()));
    picture.release();
    this.afterLast(() => CardController.instance.checkGroupCardAllGet());
  }
}
