/*
 * Plays the result of one settled week and claims its reward. `onOpen` works out the old grade and
 * the change of grade, fills in the texts and rewards, and starts the animation that swaps the
 * badge. The button then claims the week through `League`, lets paid rewards fly, and closes the
 * window with the outcome. `showRewardPipeLine` waits for that outcome to decide whether to go on
 * to the next week.
 */
import { AudioPath } from '../../core/audio-path';
import { i18nManager } from '../../core/i18n-manager';
import { Atlas, Label, Node, Prefab, registered, Sprite, tween, uiSound } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import { rewardsOfProps } from '../../player/reward-tables';
import { BaseView, PLButton } from '../../ui';
import { popUpAndPulseTween, throwConfetti, turnRaysTween } from '../../ui/reward/celebration';
import { lineUpRewards } from '../../ui/reward/reward-line';
import { gradeChangeOf } from '../rank/league-rules';
import { League } from './league';
import { gradeName } from './league-header';
import type { Settlement } from './settlements';
import type { TabRankRewardViewController } from './side-windows';

/**
 * The keys are the possible changes of grade as strings. The same number is added to the old grade
 * to get the new one.
 */
const verdicts = { '1': 'up', '0': 'keep', '-1': 'down' } as const;

/**
 * Shows the end of a week: the badge turns into that of the new grade, and the reward can be
 * claimed below it.
 */
@registered('TabRankRewardView')
export class TabRankRewardView extends BaseView<Settlement> {
  declare viewController: TabRankRewardViewController;
  private readonly parts = this.needs({
    rays: Node,
    confetti: Node,
    emblem: Sprite,
    verdict: Label,
    result: Label,
    line: Node,
    take_btn: PLButton,
    badges: Atlas,
    prize: Prefab,
  });
  /**
   * Blocks further taps from the first tap on the button until the window is opened again.
   */
  private isClaiming = false;

  override viewPrefabDirectory(): string {
    return 'remote/-tabrank/main/prefab';
  }

  protected override onInit(): void {
    this.parts.take_btn.onTouchEnd = () => void this.claimAndClose();
  }

  protected override onOpen(week: Settlement): void {
    const { rays, confetti, emblem, verdict, result, line, take_btn, badges, prize } = this.parts;
    // The grade before the change. With grade 4 and a zone of -1, the badge turns from `grade/4`
    // into `grade/3`, and the verdict names grade 3.
    const grade = League.instance.gradeOfWeek(week);
    const zone = gradeChangeOf(grade, week.rank);
    // The flag stays true after a claim, so without this the button would do nothing when the next
    // week is shown.
    this.isClaiming = false;
    result.string = i18nManager.getLabel('league_result', [week.rank, week.score]);
    verdict.string = i18nManager.getLabel(`league_verdict_${verdicts[zone]}`, [
      gradeName(grade + zone),
    ]);
    lineUpRewards(line, prize, rewardsOfProps(week.propsId));

    // Runs while the emblem is squeezed to a width of 0, so the player doesn't see the picture
    // being swapped.
    const reveal = () => {
      emblem.frame = badges.frame(`grade/${grade + zone}`);
      uiSound.play(zone > 0 ? AudioPath.SFX_LEVELUP : AudioPath.CHEST_APPEAR);
      if (zone > 0) throwConfetti(confetti);
    };
    emblem.frame = badges.frame(`grade/${grade}`);
    // The badge is swapped after 0.25 + 0.25 + 0.14 = 0.64 seconds. The verdict waits for the same
    // 0.64 seconds so as not to give the result away, so these durations must be changed together.
    this.play(
      turnRaysTween(rays),
      tween(emblem.node.setScale(0))
        .to(0.25, { scale: 1 }, { easing: 'backOut' })
        .delay(0.25)
        .to(0.14, { scaleX: 0 }, { easing: 'sineIn' })
        .call(reveal)
        .to(0.3, { scaleX: 1.15, scaleY: 1.15 }, { easing: 'backOut' }),
      tween(verdict.node.setScale(0)).delay(0.64).to(0.24, { scale: 1 }, { easing: 'backOut' }),
      popUpAndPulseTween(take_btn.node, 0.3),
    );
  }

  private async claimAndClose(): Promise<void> {
    if (this.isClaiming) return;
    this.isClaiming = true;
    // Read before the wait, so the flying rewards belong to the week that was claimed.
    const { propsId } = this.param;
    const outcome = await League.instance.claimWeek(this.param);
    // The rewards must start flying in the same task in which they are paid. Otherwise the status
    // bar would count them at once, and not when they arrive.
    for (const reward of outcome === 'paid' ? rewardsOfProps(propsId) : []) {
      FunctionsUtils.playGetRewardAnimation(reward, this.parts.line.worldPosition);
    }
    // Closes after a failed claim too. The caller then shows the message and stops, and the week
    // can be offered again later.
    this.viewController.closeWithAnswer(outcome);
  }
}
