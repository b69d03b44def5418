import { type Atlas, fade, Node, Sprite, type Tween, tween } from '../../engine';
import { ChildView } from '../../ui';
import { showOwnAvatar } from '../../ui/decorate/player-look';
import { GRADES, gradeChangeOf, LEAGUE_SIZE } from '../rank/league-rules';

const places = Array.from({ length: LEAGUE_SIZE }, (_, index) => index + 1);

/**
 * Shows the places of the weekly group as a track, with a runner at the player's place. The last
 * place is on the left. The first place is on the right, next to the higher grade.
 */
export class LeagueStrip extends ChildView {
  private readonly parts = this.needs({
    track: Node,
    downRoot: Node,
    keepRoot: Node,
    upRoot: Node,
    down_arrow: Node,
    keep_arrow: Node,
    up_arrow: Node,
    lower_grade: Sprite,
    higher_grade: Sprite,
    runner: Node,
    runner_face: Sprite,
  });
  private runnerMotion: Tween | null = null;

  constructor(private readonly badges: Atlas) {
    super();
  }

  /** `rank` is 0 while the player's place isn't known. */
  showPlace(grade: number, rank: number): void {
    const { parts } = this;
    const step = parts.track.width / LEAGUE_SIZE;
    let left = -parts.track.width / 2;
    for (const [zone, root, arrow] of [
      [-1, parts.downRoot, parts.down_arrow],
      [0, parts.keepRoot, parts.keep_arrow],
      [1, parts.upRoot, parts.up_arrow],
    ] as const) {
      const width = step * places.filter((place) => gradeChangeOf(grade, place) === zone).length;
      root.active = width > 0;
      root.width = width - 4;
      root.x = left + width / 2;
      left += width;
      fade(arrow, gradeChangeOf(grade, rank) === zone);
    }
    parts.lower_grade.frame = this.badges.frame(`small/${Math.max(grade - 1, 1)}`);
    parts.higher_grade.frame = this.badges.frame(`small/${Math.min(grade + 1, GRADES)}`);

    const { runner, runner_face } = parts;
    this.runnerMotion?.stop();
    if (!runner.active) runner.x = -parts.track.width / 2;
    fade(runner, rank > 0);
    if (rank === 0) return;
    showOwnAvatar(runner_face);
    const x = parts.track.width / 2 - (rank - 0.5) * step;
    this.runnerMotion = tween(runner).to(0.6, { x }, { easing: 'circOut' }).start();
  }
}
