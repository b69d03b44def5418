import { AssetsManager } from '../../core/assets/assets-manager';
import { Logger } from '../../core/logger';
import { TickManager } from '../../core/tick-manager';
import { tip } from '../../core/tips-manager';
import { type Frame, type Rig, registered, remotePictures, strayTaps, timers } from '../../engine';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import type { pbMsg } from '../../protocol/messages';
import { BaseViewController } from '../../ui';
import { VIEW_TIMEOUT } from '../../ui/slow-load';
import { GiftBoxTriggerType } from '../gift-packs/pack-define';
import { limitGift } from './limit-gift';
import type { LimitGiftView } from './limit-gift-view';

export const LIMIT_GIFT_FOLDER = 'remote/-views/limitgift';

/** A gift with its loaded art: an animation or a picture. */
export interface GiftWithArt {
  readonly gift: pbMsg.LimitGift;
  readonly rig?: Rig;
  readonly frame?: Frame;
  release(): void;
}

/**
 * The window of the limited-time gift. It opens without a tap until the player has seen the gift.
 */
@registered('LimitGiftViewController')
export class LimitGiftViewController extends BaseViewController<LimitGiftView> {
  /** The id of the gift that the player last saw since the game started. */
  private lastSeenId = '';
  private fetching: Promise<boolean> | null = null;
  /** The gift whose art is loaded and ready for the next opening. */
  private drawn: GiftWithArt | null = null;

  canShowBtn(): boolean {
    return limitGift.buyableGift !== null;
  }

  canAutoPopup(): boolean {
    const gift = limitGift.buyableGift;
    if (gift?.popType !== GiftBoxTriggerType.OnlineTime || gift.pid === this.lastSeenId)
      return false;
    return TickManager.onlineTime >= Number.parseInt(gift.popValue, 10);
  }

  /**
   * Loads the art of the current gift, and returns whether it is there. Simultaneous calls share
   * one download.
   */
  fetchArt(): Promise<boolean> {
    this.fetching ??= this.loadArtOfOffer().finally(() => {
      this.fetching = null;
    });
    return this.fetching;
  }

  /** Opens the window if its art has been loaded by `fetchArt`, so that it appears at once. */
  triggerShowView(): void {
    const { drawn } = this;
    this.drawn = null;
    if (!drawn) return;
    this.showView(drawn, (_, isShown) => {
      if (isShown) this.lastSeenId = drawn.gift.pid;
      else drawn.release();
    });
  }

  /** Opens the window as soon as its picture has loaded, and resolves then. */
  async showLimintGiftView(): Promise<void> {
    if (!limitGift.buyableGift || this.isViewVisible) return;
    if (await withWaitingScreen(this.fetchArt()))
      strayTaps.showAsAnswer(() => this.triggerShowView());
    else tip('UI_wlyc');
  }

  private async loadArtOfOffer(): Promise<boolean> {
    const gift = limitGift.buyableGift;
    if (gift && this.drawn?.gift === gift) return true;
    this.drawn?.release();
    this.drawn = null;
    if (!gift) return false;
    const art = loadArt(gift);
    this.drawn = await timers.withTimeout(VIEW_TIMEOUT, art).catch((error) => {
      Logger.warn(`The picture of the limited-time gift ${gift.pid} can't be loaded: ${error}`);
      return null;
    });
    // Art that arrives after the timeout is released again.
    if (!this.drawn) art.then(({ release }) => release()).catch(() => {});
    return this.drawn !== null;
  }
}

async function loadArt(gift: pbMsg.LimitGift): Promise<GiftWithArt> {
  if (!gift.animationConf) {
    const frame = await remotePictures.load(gift.giftImg);
    return { gift, frame, release: () => remotePictures.release(frame) };
  }
  const path = `${LIMIT_GIFT_FOLDER}/spine/${gift.animationConf}`;
  const assets = AssetsManager.instance;
  const rig = await assets.loadSpineAsync(path);
  return { gift, rig, release: () => void assets.releaseAsset(path, 'skeleton') };
}
