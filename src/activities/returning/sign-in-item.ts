import { Layout, Node, type Prefab, type Tween } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import type { pbMsg } from '../../protocol/messages';
import { ChildView } from '../../ui';
import { popUpAndPulseTween } from '../../ui/reward/celebration';
import { showRewardTiles } from '../../ui/reward/prop-view';
import { isGiftDue, returningData } from './returning-gifts';

/** Space between a day's gifts and the edge of its card. */
const MARGIN = 8;

/** One day in the window for players who have returned. */
export class SignInItem extends ChildView {
  private readonly parts = this.needs({ face: Node, today: Node, gifts: Node, done: Node });
  private breath: Tween | null = null;

  constructor(private readonly tile: Prefab) {
    super();
  }

  showDay(rewards: readonly pbMsg.RewardItem[], day: number): void {
    const { face, gifts } = this.parts;
    showRewardTiles(gifts, this.tile, rewards, false);
    gifts.component(Layout).updateLayout();
    // Two gifts are wider than the card, so they become smaller.
    gifts.scale = Math.min(1, (face.width - 2 * MARGIN) / gifts.width);
    this.showState(day);
  }

  /** Called when the player has just claimed the day's gift. */
  showTaken(day: number): void {
    this.showState(day);
    FunctionsUtils.doCheckScaleAnim(this.parts.done.child('stamp')).start();
  }

  private showState(day: number): void {
    const { face, today, done } = this.parts;
    const { signinDays } = returningData();
    done.active = day < signinDays;
    today.active = day === signinDays && isGiftDue();
    this.breath?.stop();
    face.scale = 1;
    this.breath = today.active ? popUpAndPulseTween(face).start() : null;
  }
}
