import { showItemWithDetailTap } from '../../../board/model/item-sprites';
import { Node, type Point, ProgressBar, Sprite, type Tween, tween } from '../../../engine';
import { ChildView } from '../../../ui';
import { moonLine } from '../moon-line';

/** The share of the bar that is filled at level 1, so that the player sees something. */
const LEAST_FILL = 0.02;
const UNREACHED = '#8F86AD';

/** Shows the mini board's chain along a bar, which is lit up to the highest item on the board. */
export class LineProgress extends ChildView {
  private readonly parts = this.needs({ progress_bar: ProgressBar, icon_list: Node });
  private rise: Tween | null = null;

  protected override onInit(): void {
    for (const [index, { id }] of moonLine().entries()) {
      const icon = this.parts.icon_list.children[index]?.component(Sprite);
      if (icon) showItemWithDetailTap(icon, id);
    }
  }

  protected override onDestroy(): void {
    this.rise?.stop();
  }

  iconWorldPosition(level: number): Point {
    return (this.parts.icon_list.children[level - 1] ?? this.node).worldPosition;
  }

  jumpToLevel(level: number): void {
    this.rise?.stop();
    this.showFill(fillAt(level));
  }

  animateToLevel(level: number, seconds: number): void {
    const { progress_bar: bar } = this.parts;
    this.rise?.stop();
    const from = bar.progress;
    const way = fillAt(level) - from;
    this.rise = tween(bar)
      .animate(seconds, (share) => this.showFill(from + way * share), { easing: 'sineOut' })
      .start();
  }

  /** Fills the bar up to `progress`, and lights the icons that the filled part has reached. */
  private showFill(progress: number): void {
    const icons = this.parts.icon_list.children;
    this.parts.progress_bar.progress = progress;
    for (const [index, icon] of icons.entries()) {
      const isLit = progress > 0 && progress > index / (icons.length - 1) - LEAST_FILL / 2;
      icon.setScale(isLit ? 1.1 : 1).opacity = isLit ? 255 : 200;
      icon.component(Sprite).color = isLit ? '#FFFFFF' : UNREACHED;
    }
  }
}

const fillAt = (level: number): number =>
  level > 0 ? Math.max(LEAST_FILL, (level - 1) / (moonLine().length - 1)) : 0;
