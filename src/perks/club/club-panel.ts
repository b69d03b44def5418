/*
 * Lists the game club's tasks with the player's progress and pays out their rewards. The shared
 * controller fetches the counts from the host, a refresh copies the tasks to show into this page,
 * and the list's renderer picks them by index. Fetches start only while the club button is
 * enabled, whereas a refresh works at other times too, from what the controller already holds.
 */
import { showGoal } from '../../activities/invite/goal-row';
import type { InvitePage } from '../../activities/invite/ports';
import { i18nManager } from '../../core/i18n-manager';
import { Logger } from '../../core/logger';
import { tip } from '../../core/tips-manager';
import { ListView, Node, type Prefab } from '../../engine';
import { PlatformManager } from '../../platform/platform-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { playerHooks } from '../../player/ports';
import { rewardsOfProps } from '../../player/reward-tables';
import { ChildView, RedDotManager, RedDotType } from '../../ui';
import { type CircleTask, CircleTaskController } from './circle-task-controller';

/** Page of the invitation window with the tasks of the game club. */
export class ClubPanel extends ChildView implements InvitePage {
  private readonly parts = this.needs({ club_list: ListView, club_btn: Node });
  private tasks: readonly CircleTask[] = [];
  private isClubButtonEnabled = false;

  constructor(private readonly tile: Prefab) {
    super();
  }

  protected override onInit(): void {
    const { club_list } = this.parts;
    club_list.setItemRenderEvent((row, index) =>
      this.fillRow(row, this.tasks[index] as CircleTask),
    );
    this.scope.add(playerHooks.appReturned, () => void this.reload());
    this.scope.add(playerHooks.dayBegan, () => {
      // Draws the list at once from what the controller holds. The reload then draws it again when
      // new counts arrive.
      this.refresh();
      void this.reload();
    });
    this.scope.defer(() => this.disableClubButton());
    this.refresh();
  }

  /**
   * The host only lets players into the club through its own button, so that button lies invisibly
   * over the game's button.
   */
  enableClubButtonAndReload(): void {
    this.isClubButtonEnabled = true;
    const { platform } = PlatformManager.instance;
    const { club_btn } = this.parts;
    // The platform's answer decides whether the game's own button is shown.
    club_btn.active = platform.createGameClubBtn(club_btn);
    platform.enableGameClubBtn(club_btn);
    void this.reload();
  }

  disableClubButton(): void {
    this.isClubButtonEnabled = false;
    PlatformManager.instance.platform.disableGameClubBtn();
  }

  private async reload(): Promise<void> {
    // Coming back to the game and the start of a day also lead here. The flag keeps them from
    // asking the host while the club button is off.
    if (!this.isClubButtonEnabled) return;
    try {
      await CircleTaskController.instance.getGameClubData();
      this.refresh();
    } catch (error) {
      Logger.info("The game club's data could not be loaded:", error);
      // The flag is read again because the button may have been disabled during the wait. The
      // failure is then only logged.
      if (this.isClubButtonEnabled) tip('club_unknown');
    }
  }

  private refresh(): void {
    // Red dots are refreshed before the validity test, so they are updated even if a fetch ends
    // when the page is no longer valid.
    RedDotManager.sendRedDotRefresh([RedDotType.Invite, RedDotType.GameClubTask]);
    if (!this.isValid()) return;
    // The tasks must be replaced before the list gets its new length, because the renderer looks
    // them up by index.
    this.tasks = CircleTaskController.instance.getShowModels();
    this.parts.club_list.numItems = this.tasks.length;
  }

  private fillRow(row: Node, task: CircleTask): void {
    const club = CircleTaskController.instance;
    showGoal(row, this.tile, {
      title: i18nManager.getLabel(task.TaskTitle, [task.OrderNum]),
      count: club.progressOf(task),
      target: task.OrderNum,
      rewards: rewardsOfProps(task.Reward),
      isClaimable: club.isClaimable(task),
      isTaken: club.isRewarded(task.id),
      claim: () => this.claimAndShow(task),
    });
  }

  private claimAndShow(task: CircleTask): void {
    const rewards = CircleTaskController.instance.claim(task);
    // An empty result means that the task isn't completed or was paid before, so a repeated tap
    // shows no second reward screen.
    if (rewards.length === 0) return;
    this.refresh();
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards);
  }
}
