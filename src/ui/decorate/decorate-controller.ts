import { AssetsManager } from '../../core/assets/assets-manager';
import { BaseController } from '../../core/base-controller';
import { type Atlas, type Frame, registered } from '../../engine';

const ATLAS = 'remote/-views/decorate/decorations';

/** Has the pictures of avatars, frames and business cards, for whoever shows a player. */
@registered('DecorateController')
export class DecorateController extends BaseController {
  /** Loaded at the first need and cached: it is small, and rankings show it in every row. */
  private atlas: Promise<Atlas> | null = null;

  /** Ids are unique across all kinds. Null for one that does not exist; rejects when it can't be loaded. */
  async loadDecorateSprite(id: string): Promise<Frame | null> {
    this.atlas ??= AssetsManager.instance.loadAtlasAsync(ATLAS).catch((error: unknown) => {
      this.atlas = null;
      throw error;
    });
    return (await this.atlas).frame(id);
  }
}
