import { HeldAssets } from '../../../core/assets/held-assets';
import { offerNewerGameOrTip } from '../../../core/assets/newer-game';
import { clock, fadeInNewContent, type Node, Sprite, timers } from '../../../engine';
import { VIEW_TIMEOUT } from '../../../ui/slow-load';
import { EventView } from '../../common/event-view';
import { JigsawController } from '../jigsaw-controller';
import { largePiecesPath } from '../jigsaw-define';

/** A window with a large view of the picture that the player is completing. */
export abstract class JigsawPictureView<Param> extends EventView<Param> {
  private readonly atlases = new HeldAssets();

  protected override onDestroy(): void {
    this.atlases.release();
  }

  /**
   * Loads the player's picture into these nodes. Each node of `pieces` shows the piece whose number
   * is the node's name, and each node of `wholes` shows the whole picture. If the picture doesn't
   * load soon, the window closes.
   */
  protected async loadPictureInto(
    pieces: readonly Node[],
    wholes: readonly Node[] = [],
  ): Promise<void> {
    for (const node of [...pieces, ...wholes]) node.component(Sprite).frame = null;
    const path = largePiecesPath(JigsawController.instance.pictureIndex);
    const begun = clock.time;
    let failure: unknown;
    const load = this.atlases.load(path, 'atlas').catch((error) => {
      failure = error;
      return null;
    });
    const atlas = await timers.withTimeout(VIEW_TIMEOUT, load);
    if (!this.viewController.isViewVisible) return;
    if (!atlas) {
      offerNewerGameOrTip(failure, 'UI_wlyc');
      this.close();
      return;
    }
    for (const node of pieces) node.component(Sprite).frame = atlas.frame(`puzzle_${node.name}`);
    for (const node of wholes) node.component(Sprite).frame = atlas.frame('whole');
    if (clock.time === begun) return;
    for (const node of [...pieces, ...wholes]) if (node.active) fadeInNewContent(node);
  }
}
