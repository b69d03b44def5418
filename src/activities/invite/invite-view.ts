/*
 * Shows the steps of `Invitations` as rows and, if there is a game club, its page on a second tab.
 * A login reply, a reload or a claim replaces the state in `Invitations`; its `changed` hook then
 * calls `refresh`, which takes over the new steps and updates the list. Opening the window and
 * choosing a tab both go through `showPage`, which also switches the club's button on or off.
 */
import { i18nLabel } from '../../core/i18n-label';
import { i18nManager } from '../../core/i18n-manager';
import { tip } from '../../core/tips-manager';
import {
  fadeInNewContent,
  Label,
  ListView,
  Node,
  Prefab,
  registered,
  ToggleGroup,
} from '../../engine';
import { playerHooks } from '../../player/ports';
import { BaseView, PLButton } from '../../ui';
import { startGreeting } from '../../ui/greeting';
import { showGoal } from './goal-row';
import { Invitations, type InviteStep } from './invitations';
import { InviteStatus } from './invite-status';
import type { InviteViewController } from './invite-view-controller';
import { gameClubPorts, type InvitePage } from './ports';

/** The invitation window: the rewards for invited friends, and the button to invite more. */
@registered('InviteView')
export class InviteView extends BaseView<'club' | undefined> {
  declare viewController: InviteViewController;
  private readonly parts = this.needs({
    title: i18nLabel,
    banner: Node,
    greeting: Label,
    tabs: ToggleGroup,
    friends_page: Node,
    club_page: Node,
    list: ListView,
    invite_btn: PLButton,
    prop_view: Prefab,
  });
  /**
   * The list's rows are looked up here by index, so `refresh` replaces the steps before it sets
   * the number of rows.
   */
  private steps: readonly InviteStep[] = [];
  private clubPage: InvitePage | null = null;
  /**
   * True from the end of the opening animation until the window closes.
   */
  private isOpened = false;

  override viewPrefabDirectory(): string {
    return 'remote/-views/invite';
  }

  protected override onInit(): void {
    const { banner, list, invite_btn } = this.parts;
    list.setItemRenderEvent((row, index) => this.fillRow(row, this.steps[index] as InviteStep));
    invite_btn.onTouchEnd = () => this.viewController.invite();
    // The player may have been in a chat, and a friend may have followed the link there. So the
    // number of invited friends is loaded again.
    this.scope.add(playerHooks.appReturned, () => void this.reload());
    this.scope.add(Invitations.instance.changed, () => this.refresh());
    startGreeting(banner);
    this.setUpTabsAndClubPage();
  }

  protected override onOpen(page: 'club' | undefined): void {
    // 'club' gives 1, the club's tab, and undefined gives 0, the friends' tab.
    this.parts.tabs.selectedIndex = Number(page === 'club');
    this.showPage();
    // Shows the steps that are already known, so the list isn't empty while the server is asked.
    this.refresh();
    void this.reload();
  }

  protected override onOpenAnimationComplete(): void {
    this.isOpened = true;
    // The call in `onOpen` came while `isOpened` was still false, so a club page selected from the
    // start gets its button only now.
    this.showPage();
  }

  protected override onClose(): void {
    this.isOpened = false;
    this.clubPage?.disableClubButton();
  }

  private setUpTabsAndClubPage(): void {
    const { tabs, club_page, prop_view } = this.parts;
    this.clubPage = gameClubPorts.hasClub() ? gameClubPorts.createClubPage(prop_view) : null;
    tabs.node.active = this.clubPage !== null;
    tabs.onSelect = (page) => {
      this.showPage();
      fadeInNewContent(page === 1 ? club_page : this.parts.friends_page);
    };
    if (this.clubPage) this.addChildView(this.clubPage).bindNode(club_page);
  }

  private showPage(): void {
    const { title, tabs, friends_page, club_page, greeting } = this.parts;
    const isClub = tabs.selectedIndex === 1;
    friends_page.active = !isClub;
    club_page.active = isClub;
    title.string = isClub ? 'club_tab' : 'invite_title';
    greeting.string = i18nManager.getLabel(isClub ? 'club_host' : 'invite_host');
    // During the opening animation the club tab can be selected already, but its button stays off.
    if (isClub && this.isOpened) this.clubPage?.enableClubButtonAndReload();
    else this.clubPage?.disableClubButton();
  }

  private async reload(): Promise<void> {
    // The reply can take a while, so the tip is left out if the window is no longer active by
    // then.
    if (!(await Invitations.instance.tryRefresh()) && this.isActive()) tip('inbox_offline');
  }

  private refresh(): void {
    // The state can also change through a login reply, at a time when this view is no longer
    // valid.
    if (!this.isValid()) return;
    this.steps = Invitations.instance.steps;
    this.parts.list.numItems = this.steps.length;
  }

  private fillRow(row: Node, step: InviteStep): void {
    const { instance } = Invitations;
    // With 2 friends invited and a step that requires 5, the bar is filled to 2 / 5 = 0.4 and its
    // label reads "2/5". Once the step is reached or taken, the bar is hidden.
    showGoal(row, this.parts.prop_view, {
      title: i18nManager.getLabel('invite_step', [step.count]),
      count: instance.inviteCount,
      target: step.count,
      rewards: step.rewards,
      isClaimable: step.status === InviteStatus.Reached,
      isTaken: step.status === InviteStatus.Taken,
      // The row isn't changed here: a successful claim updates `Invitations`, and `refresh` then
      // fills the list again.
      claim: () => void instance.claimStep(step),
    });
  }
}
