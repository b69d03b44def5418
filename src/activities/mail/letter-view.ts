/*
 * Fills one sheet with a letter for the window that owns the nodes. The owner binds a node first
 * and then calls showLetter, again after each change of the letter.
 */
import { Label, Layout, Node, type Prefab, ScrollView } from '../../engine';
import { mergeRewardsForDisplay } from '../../player/reward-tables';
import type { pbMsg } from '../../protocol/messages';
import { ChildView } from '../../ui';
import { showRewardTiles } from '../../ui/reward/prop-view';

export interface Letter {
  readonly title: string;
  readonly content: string;
  readonly rewards: readonly pbMsg.RewardItem[];
}

/** The rewards begin at least this far below the upper edge of the text. */
const LEAST_TEXT_HEIGHT = 200;

/** The sheet of paper that shows a mail or a notice: title, text and rewards. */
export class LetterView extends ChildView {
  private readonly parts = this.needs({
    title: Label,
    scroll: ScrollView,
    content_text: Label,
    content_text_container: Layout,
    rewards_bg: Node,
    rewards_node: Node,
  });

  /**
   * The prefab comes from a function, so an owner can create this view before its own parts can be
   * read.
   */
  constructor(private readonly tile: () => Prefab) {
    super();
  }

  showLetter({ title, content, rewards }: Letter, isTaken: boolean): void {
    const { parts } = this;
    // Must run before the title is replaced. Showing the same letter again, as after a claim,
    // keeps the scroll position.
    if (parts.title.string !== title) parts.scroll.scrollToTop();
    parts.title.string = title;
    parts.content_text.string = content;
    this.padTextToMinHeight();
    parts.rewards_bg.active = rewards.length > 0;
    showRewardTiles(parts.rewards_node, this.tile(), mergeRewardsForDisplay(rewards), isTaken);
  }

  protected override onInit(): void {
    // The label's height can still change after its text was set, so the padding is then computed
    // again.
    this.parts.content_text.node.on('size-changed', this.padTextToMinHeight, this);
  }

  private padTextToMinHeight(): void {
    const { content_text, content_text_container } = this.parts;
    // A text 120 high gets a padding of 80, one of 260 gets none.
    content_text_container.paddingBottom = Math.max(
      0,
      LEAST_TEXT_HEIGHT - content_text.node.height,
    );
  }
}
