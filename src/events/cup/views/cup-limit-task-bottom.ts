import { GameBoardView } from '../../../board/view/game-board-view';
import { Entry } from '../../../core/entry';
import { TickManager } from '../../../core/tick-manager';
import { tip } from '../../../core/tips-manager';
import { fade, Label, Node } from '../../../engine';
import { BaseTaskBottom } from '../../../tasks/order-cards/base-task-bottom';
import { CupController } from '../cup-controller';
import type { RemovedToken } from '../cup-data';
import { CupIntroSelectType } from '../cup-define';
import type { CupLimitTask } from '../cup-tasks';
import { CupIntroViewController, RestartTipsViewController } from '../cup-windows';
import { cupHooks } from '../ports';
import { showCupPicture, wiggle } from './show-cup';

/**
 * The card of the great order, which wins the cup. It shows the trophy and the remaining time, and
 * lets the player restart a lost challenge.
 */
export class CupLimitTaskBottom extends BaseTaskBottom<CupLimitTask> {
  private readonly parts = this.needs({
    content: Node,
    light: Node,
    countdown: Label,
    end: Node,
    detail_btn: Node,
    restart_btn: Node,
  });

  protected override onInit(): void {
    super.onInit();
    this.eachSecond(() => this.isActive() && this.showState());
    this.scope.add(cupHooks.challengeStarted, (cup, removedTokens) => {
      if (this.isPlaced && cup === this.task.cup) this.animateChallengeStart(removedTokens);
    });
    // A lost challenge can be restarted on this card. So it moves to the front of the row of order
    // cards, and the row scrolls there, wherever the player has scrolled.
    this.scope.add(cupHooks.challengeExpired, () => {
      if (this.isPlaced && this.task.cup?.canRestart()) this.strip.refreshAndScrollTo(this);
    });
  }

  override updateView(animated: boolean): void {
    super.updateView(animated);
    this.showState();
  }

  protected override onTaskChange(): void {
    showCupPicture(this.parts.content, this.task.cupId);
  }

  protected override onReadyChange(animated: boolean): void {
    fade(this.parts.light, this.isReady);
    this.showState();
    if (animated && this.isReady) wiggle(this.parts.content);
  }

  protected override onEarlyTap(): void {
    if (this.task.cup?.canRestart()) void this.offerChallengeRestart();
    else Entry.require(CupIntroViewController).showViewWithType(CupIntroSelectType.LEVEL);
  }

  protected override onDelivered(): void {
    wiggle(this.parts.content);
  }

  private showState(): void {
    const { countdown, end, detail_btn, restart_btn } = this.parts;
    const { cup } = this.task;
    const seconds = cup?.interval ?? 0;
    if (this.isLeaving) return;
    fade(countdown.node, seconds > 0);
    fade(end, seconds <= 0);
    if (seconds > 0) countdown.string = TickManager.formatActivityButtonTime(seconds);
    const canRestart = cup?.canRestart() ?? false;
    fade(restart_btn, canRestart);
    fade(detail_btn, !this.isReady && !canRestart);
  }

  private async offerChallengeRestart(): Promise<void> {
    const { task } = this;
    if (!CupController.instance.canOpenCupActivity(task.cupId)) return tip('cup_other_running');
    const isBegun =
      task.cup && (await Entry.require(RestartTipsViewController).askAndRestart(task.cup));
    if (isBegun) task.reportAnalytics('levelChallenge_limitedtask_reset');
  }

  /**
   * Lets the tokens of the previous challenge, which no longer count, fly from the board and from
   * the box of unclaimed items to the trophy.
   */
  private animateChallengeStart(removedTokens: readonly RemovedToken[]): void {
    const { content } = this.parts;
    const board = GameBoardView.findByType(this.boardType);
    if (!board?.isActive()) return;
    const box = board.toBoard(this.strip.getUnclaimedBtnWorldPos());
    // The card now moves behind the other orders. The row of cards is updated first, so that the
    // tokens fly to the card's new place.
    this.strip.refreshAndScrollTo(this);
    for (const { item, grid } of removedTokens) {
      void board.moves.flyToScreenPoint(
        item,
        grid?.center ?? box,
        this.worldPositionAtRest(content),
      );
    }
    wiggle(content, 0.4);
  }
}
