import type { InvitePage } from '../../activities/invite/ports';
import { showProps } from '../../activities/mail/prop-view';
import { i18nManager } from '../../core/i18n-manager';
import { Logger } from '../../core/logger';
import { TipsManager } from '../../core/tips-manager';
import { Label, ListView, Node, type Prefab, ProgressBar } from '../../engine';
import { PlatformManager } from '../../platform/platform-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { playerHooks } from '../../player/ports';
import { ChildView, PLButton, RedDotManager, RedDotType } from '../../ui';
import { findParts } from '../../ui/parts';
import { type CircleTask, CircleTaskController } from './circle-task-controller';

const rowNeeds = {
  goal: Label,
  gifts: Node,
  progress: ProgressBar,
  claim_btn: PLButton,
  done: Node,
};

/** The club's tasks, on a page of the invitation window. */
export class ClubPanel extends ChildView implements InvitePage {
  private readonly parts = this.needs({ club_list: ListView, club_btn: Node });
  private tasks: readonly CircleTask[] = [];
  private isInFront = false;

  constructor(private readonly tile: Prefab) {
    super();
  }

  protected override onInit(): void {
    const { club_list } = this.parts;
    club_list.setItemRenderEvent((row, index) => this.fill(row, this.tasks[index] as CircleTask));
    this.scope.add(playerHooks.returned, () => void this.reload());
    this.scope.add(playerHooks.dayBegan, () => this.refresh());
    this.scope.defer(() => this.showClubButton(false));
    this.refresh();
  }

  setInFront(isInFront: boolean): void {
    this.isInFront = isInFront;
    this.showClubButton(isInFront);
    void this.reload();
  }

  /** Only the host's own button leads into the club. It lies over ours, and over any window. */
  private showClubButton(isShown: boolean): void {
    const { platform } = PlatformManager.instance;
    const { club_btn } = this.parts;
    if (isShown && platform.createGameClubBtn(club_btn)) platform.enableGameClubBtn(club_btn);
    else platform.disableGameClubBtn();
  }

  private async reload(): Promise<void> {
    if (!this.isInFront) return;
    try {
      await CircleTaskController.instance.getGameClubData();
      this.refresh();
    } catch (error) {
      Logger.info("The club's data is unknown:", error);
      if (this.isInFront) TipsManager.instance.show('club_unknown');
    }
  }

  private refresh(): void {
    RedDotManager.sendRedDotRefresh([RedDotType.Invite, RedDotType.GameClubTask]);
    if (!this.isValid()) return;
    this.tasks = CircleTaskController.instance.getShowModels();
    this.parts.club_list.numItems = this.tasks.length;
  }

  private fill(row: Node, task: CircleTask): void {
    const { goal, gifts, progress, claim_btn, done } = findParts(row, rowNeeds, 'A club task');
    const club = CircleTaskController.instance;
    const count = club.progressOf(task);
    goal.string = i18nManager.getLabel(task.TaskTitle, [task.OrderNum]);
    done.active = club.isRewarded(task.id);
    showProps(
      gifts,
      this.tile,
      FunctionsUtils.convertConfigPropsToPbDatas(task.Reward),
      done.active,
    );
    claim_btn.node.active = club.isDue(task);
    claim_btn.onTouchEnd = () => this.claim(task);
    progress.node.active = !done.active && !claim_btn.node.active;
    progress.progress = count / task.OrderNum;
    const figure = progress.node.getComponentInChildren(Label);
    if (figure) figure.string = `${count}/${task.OrderNum}`;
  }

  private claim(task: CircleTask): void {
    const rewards = CircleTaskController.instance.claim(task);
    if (rewards.length === 0) return;
    this.refresh();
    this.showClubButton(false);
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards, () =>
      this.showClubButton(this.isInFront),
    );
  }
}
