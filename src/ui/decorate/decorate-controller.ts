import { AssetsManager } from '../../core/assets/assets-manager';
import { retryLoadWhileWanted } from '../../core/assets/load-while-wanted';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { type Atlas, type Frame, registered } from '../../engine';

const ATLAS = 'remote/-views/decorate/decorations';

/** Loads the pictures of avatars, frames and business cards, for every view that shows a player. */
@registered('DecorateController')
export class DecorateController extends BaseController {
  /**
   * The pictures of all decorations. They load when first needed and are then kept, because they
   * are small and rankings show them in every row.
   */
  private atlas: Promise<Atlas | null> | null = null;

  /**
   * Returns the picture of a decoration, or null if the id doesn't exist. Ids are unique across all
   * kinds of decorations. Without a network, the promise waits until the pictures can be loaded.
   */
  async loadDecorateSprite(id: string): Promise<Frame | null> {
    this.atlas ??= retryLoadWhileWanted(
      'The decorations',
      () => AssetsManager.instance.loadAtlasAsync(ATLAS),
      () => Entry.getController(DecorateController) === this,
    );
    return (await this.atlas)?.frame(id) ?? null;
  }
}
