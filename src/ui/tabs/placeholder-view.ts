/*
 * Fills the window that stands in for a tab's page. The caller passes the tab and its opening
 * level; `onOpen` takes title and builder from a table, then compares that level with the player's
 * own to show either the progress towards it or a text without progress. The hammering starts in
 * `onInit` and loops whatever the window shows.
 */
import { i18nLabel } from '../../core/i18n-label';
import { i18nManager } from '../../core/i18n-manager';
import { Atlas, Label, Node, ProgressBar, registered, Sprite, tween } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { BaseView } from '../base-view';
import { PLButton } from '../pl-button';
import type { PlaceholderViewController } from './placeholder-view-controller';
import { TabStage } from './tab-stage';

export interface Placeholder {
  readonly stage: TabStage;
  /** The level at which the tab opens, or 0 if that isn't known. */
  readonly level: number;
}

/** For each tab, the title of the coming page and the npc who builds it. */
const looks: Readonly<Record<TabStage, readonly [title: string, builder: string]>> = {
  [TabStage.Cup]: ['tab_cup', 'npc2'],
  [TabStage.Room]: ['tab_room', 'npc4'],
  [TabStage.Board]: ['tab_board', 'npc5'],
  [TabStage.Card]: ['tab_card', 'npc3'],
  [TabStage.Rank]: ['tab_rank', 'npc8'],
};

@registered('PlaceholderView')
export class PlaceholderView extends BaseView<Placeholder> {
  declare viewController: PlaceholderViewController;

  private readonly parts = this.needs({
    title: i18nLabel,
    head: Sprite,
    body: Sprite,
    builder: Node,
    hammer: Node,
    opening: Label,
    level_bar: ProgressBar,
    level: Label,
    note: Node,
    ok_btn: PLButton,
    npcs: Atlas,
  });

  override viewPrefabDirectory(): string {
    return 'remote/-views/placeholder';
  }

  protected override onInit(): void {
    this.parts.ok_btn.onTouchEnd = () => this.close();
    this.playHammering();
  }

  protected override onOpen({ stage, level }: Placeholder): void {
    const { title, head, body, npcs, opening, level_bar, note } = this.parts;
    // For the card tab this gives 'tab_card' and 'npc3', so the frames below are 'npc3/head' and
    // 'npc3/body'.
    const [name, builder] = looks[stage];
    title.string = name;
    head.frame = npcs.frame(`${builder}/head`);
    body.frame = npcs.frame(`${builder}/body`);
    const { level: reached } = PlayerManager.instance.userData.playerData;
    // At level 9 of 18 the player waits, and the bar stands at 0.5. An unknown level of 0 is
    // already reached, so bar and note stay hidden.
    const isWaiting = reached < level;
    opening.string = i18nManager.getLabel(isWaiting ? 'placeholder_opening' : 'placeholder_soon', [
      level,
    ]);
    level_bar.node.active = isWaiting;
    note.active = isWaiting;
    // The divisor is at least 1, because a level of 0 would otherwise divide by zero.
    level_bar.progress = reached / Math.max(level, 1);
    this.parts.level.string = `${reached}/${level}`;
  }

  private playHammering(): void {
    const { hammer, builder } = this.parts;
    // Both loops must last equally long, here 0.72 seconds, or the builder's body would drift out
    // of step with the hammer.
    tween(hammer)
      .to(0.34, { angle: 34 }, { easing: 'sineOut' })
      .to(0.12, { angle: -22 }, { easing: 'quadIn' })
      .to(0.1, { angle: -10 })
      .delay(0.16)
      .repeatForever()
      .start();
    tween(builder)
      .to(0.34, { scaleY: 1.02 }, { easing: 'sineOut' })
      .to(0.12, { scaleY: 0.98 }, { easing: 'quadIn' })
      .to(0.26, { scaleY: 1 })
      .repeatForever()
      .start();
  }
}
