import { AssetsManager } from '../../core/assets/assets-manager';
import { Logger } from '../../core/logger';
import { Atlas, type Frame, type Sprite } from '../../engine';
import type { CardData } from '../model/card-data';

export const CARD_ART = 'remote/-card/art';

interface Loan {
  readonly path: string;
  readonly type: 'atlas' | 'frame';
  art?: Atlas | Frame;
}

/**
 * Fills one sprite with a card's picture or a group's cover, and holds that art just as long as the
 * sprite shows it. Art that nobody shows is given back at once.
 */
export class CardResourceLoader {
  private loan: Loan | null = null;
  private cardId = '';

  constructor(private readonly sprite: Sprite) {}

  showCard({ id, groupId }: Pick<CardData, 'id' | 'groupId'>): void {
    this.cardId = id;
    this.show({ path: `${CARD_ART}/${groupId}`, type: 'atlas' });
  }

  showCover(groupId: string): void {
    this.show({ path: `${CARD_ART}/cover_${groupId}/spriteFrame`, type: 'frame' });
  }

  clear(): void {
    const { loan } = this;
    this.loan = null;
    this.draw();
    if (loan?.art) AssetsManager.release(loan.path, loan.type);
  }

  private show(loan: Loan): void {
    if (this.loan?.path === loan.path) this.draw();
    else void this.load(loan);
  }

  private async load(loan: Loan): Promise<void> {
    this.clear();
    this.loan = loan;
    try {
      loan.art = await AssetsManager.instance.loadAssetAsync(loan.path, loan.type);
    } catch (error) {
      // The next look at this card tries again.
      if (this.loan === loan) this.loan = null;
      Logger.info(`The card art ${loan.path} did not come: ${error}`);
      return;
    }
    if (this.loan === loan) this.draw();
    else AssetsManager.release(loan.path, loan.type);
  }

  private draw(): void {
    if (!this.sprite.node.isValid) return;
    const art = this.loan?.art ?? null;
    this.sprite.frame = art instanceof Atlas ? art.frame(this.cardId) : art;
  }
}
