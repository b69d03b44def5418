import { AssetsManager } from '../../core/assets/assets-manager';
import { retryLoadWhileWanted } from '../../core/assets/load-while-wanted';
import { BaseController } from '../../core/base-controller';
import { Entry } from '../../core/entry';
import { type Atlas, type Frame, registered } from '../../engine';

/** `wide_cards` has the business cards as they are shown behind the rows of rankings. */
export type DecorationAtlas = 'decorations' | 'wide_cards';

/** Loads the pictures of avatars, frames and business cards, for every view that shows a player. */
@registered('DecorateController')
export class DecorateController extends BaseController {
  /**
   * Each atlas loads when first needed and is then kept, because it is small and rankings show its
   * pictures in many rows.
   */
  private readonly loading = new Map<DecorationAtlas, Promise<Atlas | null>>();
  private readonly loaded = new Map<DecorationAtlas, Atlas>();

  /**
   * Returns the picture of a decoration, or null if its atlas hasn't loaded yet or doesn't contain
   * the id.
   */
  findLoadedSprite(id: string, name: DecorationAtlas = 'decorations'): Frame | null {
    return this.loaded.get(name)?.frame(id) ?? null;
  }

  /**
   * Returns the picture of a decoration, or null if the id doesn't exist. Ids are unique across all
   * kinds of decorations. Without a network, the promise waits until the pictures can be loaded.
   */
  async loadDecorateSprite(
    id: string,
    name: DecorationAtlas = 'decorations',
  ): Promise<Frame | null> {
    const loading = this.loading.get(name) ?? this.loadAtlas(name);
    this.loading.set(name, loading);
    return (await loading)?.frame(id) ?? null;
  }

  private async loadAtlas(name: DecorationAtlas): Promise<Atlas | null> {
    const atlas = await retryLoadWhileWanted(
      `The atlas "${name}"`,
      () => AssetsManager.instance.loadAtlasAsync(`remote/-views/decorate/${name}`),
      () => Entry.getController(DecorateController) === this,
    );
    if (atlas) this.loaded.set(name, atlas);
    return atlas;
  }
}
