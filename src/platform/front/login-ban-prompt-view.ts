/*
 * Shows a banned player their id and the time left, both parsed from the server's message. The
 * view only counts down and never closes itself; its controller parses the same message to decide
 * when to ask the server again.
 */
import { formatTimeWithoutUnit } from '../../core/durations';
import { i18nManager } from '../../core/i18n-manager';
import type { TimerHandle } from '../../core/timer-manager';
import { Label, Node, registered } from '../../engine';
import { BaseView } from '../../ui';
import { PlayerIdPart } from './player-id-part';

/**
 * Parses the server's message about a ban, which has the form "uid_seconds". Without a number, the
 * ban counts as over.
 */
export function parseBan(message: string): { uid: string; seconds: number } {
  const [uid = '', left = ''] = message.split('_');
  // For example, "u7_90" gives 90 seconds. "u7" and "u7_-3" both give 0, since `NaN` and negative
  // numbers end up there.
  return { uid, seconds: Math.max(Number.parseInt(left, 10) || 0, 0) };
}

/** Counts down until a banned player may log in again. */
@registered('LoginBanPromptView')
export class LoginBanPromptView extends BaseView<string> {
  private readonly parts = this.needs({ hint: Label, copy_btn: Node });
  private readonly playerId = this.addChildView(new PlayerIdPart());
  private secondsLeft = 0;
  private loop: TimerHandle = 0;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/loginban';
  }

  protected override onInit(): void {
    this.playerId.bindNode(this.parts.copy_btn);
  }

  protected override onOpen(message: string): void {
    const { uid, seconds } = parseBan(message);
    this.playerId.showId(uid);
    this.secondsLeft = seconds;
    this.showTimeLeft();
    // If the view is opened again, a loop left from before would also subtract, and the time would
    // run twice as fast.
    this.timerManager.cancel(this.loop);
    this.loop = this.loopCall(1, 1, () => {
      // Stops at 0 but stays open: after a ban of 2 seconds it shows 0 until the controller's
      // minimum of 5 has passed.
      if (this.secondsLeft > 0) this.secondsLeft--;
      this.showTimeLeft();
    });
  }

  private showTimeLeft(): void {
    this.parts.hint.string = i18nManager.getLabel('tishi_zuobifengjin', [
      formatTimeWithoutUnit(this.secondsLeft),
    ]);
  }
}
