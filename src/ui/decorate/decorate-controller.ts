import { AssetsManager } from '../../core/assets/assets-manager';
import { loadWhileWanted } from '../../core/assets/load-while-wanted';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { type Atlas, type Frame, registered } from '../../engine';

const ATLAS = 'remote/-views/decorate/decorations';

/** Has the pictures of avatars, frames and business cards, for whoever shows a player. */
@registered('DecorateController')
export class DecorateController extends BaseController {
  /** Loaded at the first need and kept: it is small, and rankings show it in every row. */
  private atlas: Promise<Atlas | null> | null = null;

  /** Ids are unique across all kinds. Null for one that does not exist. Without a network it waits. */
  async loadDecorateSprite(id: string): Promise<Frame | null> {
    this.atlas ??= loadWhileWanted(
      'The decorations',
      () => AssetsManager.instance.loadAtlasAsync(ATLAS),
      () => Entry.getController(DecorateController) === this,
    );
    return (await this.atlas)?.frame(id) ?? null;
  }
}
