/*
 * Draws one chapter's icon from the data passed to `setData`, which ends by calling
 * `showFinished`; that method can also run alone to update just the count, bar and completion
 * mark. A tap only reports the index through `onSelect`, and the icon changes size when
 * `setSelected` is called.
 */
import { i18nLabel } from '../../core/i18n-label';
import { type Atlas, fade, Label, Node, ProgressBar, Sprite, tween } from '../../engine';
import { ChildView, PLButton } from '../../ui';
import type { ChapterIconData } from './chapter-map-data';

const NPCS = 8;

/** A chapter in the row below the map. */
export class ChapterItem extends ChildView {
  private readonly parts = this.needs({
    select_btn: PLButton,
    even_bg: Sprite,
    odd_bg: Sprite,
    character: Sprite,
    icon_lock: Node,
    build_complete: Node,
    name: i18nLabel,
    progress: ProgressBar,
    label: Label,
  });

  constructor(
    private readonly npcs: Atlas,
    private readonly onSelect: (index: number) => void,
  ) {
    super();
  }

  setData(index: number, data: ChapterIconData): void {
    const { parts } = this;
    parts.select_btn.onTouchEnd = () => this.onSelect(index);
    // The heads repeat after eight chapters: index 7 gets npc8, index 8 gets npc1 again.
    parts.character.frame = this.npcs.frame(`npc${1 + (index % NPCS)}/head`);
    parts.even_bg.node.active = index % 2 === 0;
    parts.odd_bg.node.active = index % 2 === 1;
    for (const sprite of [parts.character, parts.even_bg, parts.odd_bg])
      sprite.grey = !data.highlight;
    fade(parts.character.node, data.hasRooms);
    fade(parts.icon_lock, !data.hasRooms);
    parts.name.string = data.hasRooms ? data.name : 'map_soon';
    fade(parts.progress.node, data.highlight);
    this.showFinished(data.finished, data.rooms);
  }

  setSelected(isSelected: boolean, seconds = 0): void {
    tween(this.node)
      .to(seconds, { scale: isSelected ? 0.95 : 0.8 }, { easing: 'sineOut' })
      .start();
  }

  showFinished(finished: number, rooms: number, seconds = 0): void {
    this.parts.label.string = `${finished}/${rooms}`;
    // The divisor is at least 1, so a chapter without rooms gives 0 instead of NaN; 3 of 12 gives
    // 0.25.
    const progress = finished / Math.max(1, rooms);
    tween(this.parts.progress).to(seconds, { progress }, { easing: 'sineOut' }).start();
    // Without the check for rooms, an empty chapter would count as complete, because 0 equals 0.
    fade(this.parts.build_complete, rooms > 0 && finished === rooms);
  }
}
