import { Node, Sprite, tween, tweens } from '../../../engine';
import { ChildView } from '../../../ui';
import { CardResourceLoader } from '../../face/card-resource-loader';
import type { CardGroupSelectType } from '../../model/card-define';

/** Seconds for a full turn of a vinyl record, and for its move to another place. */
const TURN_SECONDS = 15;
const MOVE_SECONDS = 0.6;

interface Slot {
  readonly x: number;
  readonly scale: number;
}

/**
 * The two vinyl records at the top of the page, one for each album. The record of the chosen album
 * turns under the tone arm, and the other one waits next to it.
 */
export class AlbumRecords extends ChildView {
  private readonly parts = this.needs({ record_match: Node, record_main: Node, pointer: Node });
  private records: { node: Node; turning: Node; art: CardResourceLoader }[] = [];
  private middle!: Slot;
  private side!: Slot;

  protected override onInit(): void {
    const { record_match, record_main } = this.parts;
    this.middle = { x: record_match.x, scale: record_match.scale };
    this.side = { x: record_main.x, scale: record_main.scale };
    this.records = [record_match, record_main].map((node) => ({
      node,
      turning: node.child('turning'),
      art: new CardResourceLoader(node.getComponentInChildren(Sprite) as Sprite),
    }));
  }

  protected override onInactive(): void {
    for (const { art, turning } of this.records) {
      art.clearSprite();
      tweens.stopAllOf(turning);
    }
  }

  protected override onDestroy(): void {
    this.onInactive();
  }

  /**
   * Puts the vinyl record of the `chosen` album under the tone arm. `covers` contains, for each
   * album, the id of the card group whose cover is shown on its record. An album without a group
   * has no record.
   */
  showAlbum(
    chosen: CardGroupSelectType,
    covers: readonly (string | undefined)[],
    isMoved: boolean,
  ): void {
    for (const [album, { node, turning, art }] of this.records.entries()) {
      const cover = covers[album];
      node.active = cover !== undefined;
      if (cover) art.showCover(cover);
      else art.clearSprite();
      const slot = album === chosen ? this.middle : this.side;
      tweens.stopAllOf(node);
      tweens.stopAllOf(turning);
      turning.angle = 0;
      if (isMoved) tween(node).to(MOVE_SECONDS, slot, { easing: 'backOut' }).start();
      else Object.assign(node, slot);
      if (album !== chosen) continue;
      node.siblingIndex = 1;
      tween(turning).by(TURN_SECONDS, { angle: -360 }).repeatForever().start();
    }
    if (!isMoved) return;
    const { pointer } = this.parts;
    tweens.stopAllOf(pointer);
    tween(pointer)
      .to(0.15, { angle: 32 })
      .delay(0.35)
      .to(0.3, { angle: 0 }, { easing: 'backOut' })
      .start();
  }
}
