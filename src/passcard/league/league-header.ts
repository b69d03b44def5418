import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { type Atlas, Label, Node, Skeleton, Sprite, type Tween, tween, tweens } from '../../engine';
import { ChildView } from '../../ui';
import { turnRaysTween } from '../../ui/reward/celebration';
import { isWeekSettling, secondsLeftInWeek } from './week';

export const gradeName = (grade: number): string => i18nManager.getLabel(`league_grade_${grade}`);

/**
 * The upper part of the rank tab: emblem and name of the chosen list, and the time left in the
 * week.
 */
export class LeagueHeader extends ChildView {
  private readonly parts = this.needs({
    emblem: Node,
    star: Sprite,
    rays: Node,
    cat: Skeleton,
    heading: Label,
    subheading: Label,
    countdown: Label,
  });

  /** Name of the emblem on display, or of the one fading in. */
  private emblem = '';
  private emblemMotion: Tween | null = null;

  constructor(private readonly badges: Atlas) {
    super();
  }

  protected override onInit(): void {
    const { star, rays } = this.parts;
    turnRaysTween(rays).start();
    tween(star.node)
      .to(1.4, { y: 6 }, { easing: 'sineInOut' })
      .to(1.4, { y: 0 }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }

  /**
   * Shows the name and emblem of a list. `emblem` is the name of a frame in the atlas of badges.
   */
  showEmblemAndName(emblem: string, name: string, note: string): void {
    const { star, heading, subheading } = this.parts;
    heading.string = name;
    subheading.string = note;
    if (emblem === this.emblem) return;
    this.emblem = emblem;
    this.emblemMotion?.stop();
    this.emblemMotion = tween(star.node)
      .to(star.node.wasVisibleLastFrame ? 0.08 : 0, { scale: 0.3 })
      .call(() => {
        star.frame = this.badges.frame(emblem);
      })
      .to(0.3, { scale: 1 }, { easing: 'backOut' })
      .start();
  }

  updateCountdown(): void {
    this.parts.countdown.string = isWeekSettling()
      ? i18nManager.getLabel('league_settling')
      : i18nManager.getLabel('league_time_left', [
          TickManager.formatActivityButtonTime(secondsLeftInWeek()),
        ]);
  }

  /** The emblem falls from the sky like a shooting star. The cat appears and looks for it. */
  playEntrance(): void {
    const { emblem, cat } = this.parts;
    tweens.stopAllOf(emblem);
    emblem.setPosition(330, 250).setScale(0.4).angle = 150;
    tween(emblem)
      .to(0.36, { x: 0, y: 0, angle: 0, scale: 0.9 }, { easing: 'sineIn' })
      .to(0.1, { scale: 1.14 }, { easing: 'sineOut' })
      .to(0.14, { scale: 1 }, { easing: 'sineInOut' })
      .start();
    cat.play(0, 'Show');
    cat.queue(0, 'NormalIdle2');
    cat.queue(0, 'NormalIdle1', true);
  }
}
