import { AssetsManager } from '../../core/assets/assets-manager';
import { retryLoadWhileWanted } from '../../core/assets/load-while-wanted';
import { Atlas, clock, type Frame, type Sprite, type Tween, tween } from '../../engine';
import type { CardData } from '../model/card-data';

export const CARD_ART = 'remote/-card/art';

interface ArtRequest {
  readonly path: string;
  readonly type: 'atlas' | 'frame';
  /** Undefined until the art has been loaded. */
  art?: Atlas | Frame;
}

/**
 * Shows the picture of a card or the cover of a group on a sprite. The art stays loaded only while
 * the sprite shows it. If loading fails, it is repeated.
 */
export class CardResourceLoader {
  private request: ArtRequest | null = null;
  private cardId = '';
  private fade: Tween | null = null;

  constructor(private readonly sprite: Sprite) {}

  showCard({ id, groupId }: Pick<CardData, 'id' | 'groupId'>): void {
    this.cardId = id;
    this.loadAndShow({ path: `${CARD_ART}/${groupId}`, type: 'atlas' });
  }

  showCover(groupId: string): void {
    this.loadAndShow({ path: `${CARD_ART}/cover_${groupId}/spriteFrame`, type: 'frame' });
  }

  clearSprite(): void {
    const { request } = this;
    this.request = null;
    this.updateSprite();
    if (request?.art) AssetsManager.release(request.path, request.type);
  }

  private loadAndShow(request: ArtRequest): void {
    if (this.request?.path === request.path) this.updateSprite();
    else void this.loadAndFadeIn(request);
  }

  private async loadAndFadeIn(request: ArtRequest): Promise<void> {
    const { path, type } = request;
    this.clearSprite();
    this.request = request;
    const since = clock.time;
    const isWanted = () => this.request === request;
    const load = async () => {
      const art = await AssetsManager.instance.loadAssetAsync(path, type);
      if (isWanted()) request.art = art;
      else AssetsManager.release(path, type);
    };
    await retryLoadWhileWanted(`The card art ${path}`, load, isWanted);
    if (!isWanted()) return;
    this.updateSprite();
    if (clock.time === since) return;
    // Art that had to be loaded first fades in. Without this, the cards of a page would pop up one
    // by one.
    const { node } = this.sprite;
    node.opacity = 0;
    this.fade = tween(node).to(0.2, { opacity: 255 }).start();
  }

  private updateSprite(): void {
    const { node } = this.sprite;
    if (!node.isValid) return;
    this.fade?.stop();
    node.opacity = 255;
    const art = this.request?.art ?? null;
    this.sprite.frame = art instanceof Atlas ? art.frame(this.cardId) : art;
  }
}
