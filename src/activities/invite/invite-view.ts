import { i18nManager } from '../../core/i18n-manager';
import { TipsManager } from '../../core/tips-manager';
import { Label, ListView, Node, Prefab, ProgressBar, registered } from '../../engine';
import { playerHooks } from '../../player/ports';
import { BaseView, PLButton } from '../../ui';
import { findParts } from '../../ui/parts';
import { playGreeting } from '../mail/greeting';
import { showProps } from '../mail/prop-view';
import { Invitations, type InviteStep } from './invitations';
import { InviteStatus } from './invite-status';
import type { InviteViewController } from './invite-view-controller';

const rowNeeds = {
  goal: Label,
  gifts: Node,
  progress: ProgressBar,
  claim_btn: PLButton,
  done: Node,
};

/** What friends bring, and the way to invite them. */
@registered('InviteView')
export class InviteView extends BaseView {
  declare viewController: InviteViewController;
  private readonly parts = this.needs({
    banner: Node,
    list: ListView,
    invite_btn: PLButton,
    prop_view: Prefab,
  });
  private steps: readonly InviteStep[] = [];

  override viewPrefabDirectory(): string {
    return 'remote/-views/invite';
  }

  protected override onInit(): void {
    const { banner, list, invite_btn } = this.parts;
    list.setItemRenderEvent((row, index) => this.fill(row, this.steps[index] as InviteStep));
    invite_btn.onTouchEnd = () => this.viewController.invite();
    // The player comes back from the chat in which a friend may have followed the link.
    this.scope.add(playerHooks.returned, () => void this.reload());
    playGreeting(banner);
  }

  protected override onOpen(): void {
    this.refresh();
    void this.reload();
  }

  private async reload(): Promise<void> {
    if (await Invitations.instance.refresh()) this.refresh();
    else if (this.isActive()) TipsManager.instance.show('inbox_offline');
  }

  private refresh(): void {
    if (!this.isValid()) return;
    this.steps = Invitations.instance.steps;
    this.parts.list.numItems = this.steps.length;
  }

  private fill(row: Node, step: InviteStep): void {
    const { goal, gifts, progress, claim_btn, done } = findParts(row, rowNeeds, 'An invite step');
    const { instance } = Invitations;
    const { count, rewards, status } = step;
    goal.string = i18nManager.getLabel('invite_step', [count]);
    showProps(gifts, this.parts.prop_view, rewards, status === InviteStatus.Taken);
    progress.node.active = status === InviteStatus.Open;
    progress.progress = instance.inviteCount / count;
    const figure = progress.node.getComponentInChildren(Label);
    if (figure) figure.string = `${instance.inviteCount}/${count}`;
    claim_btn.node.active = status === InviteStatus.Reached;
    claim_btn.onTouchEnd = () => void instance.take(step).then(() => this.refresh());
    done.active = status === InviteStatus.Taken;
  }
}
