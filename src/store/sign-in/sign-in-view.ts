/*
 * Shows the seven days of the calendar and the button, mark, clock or note below them. Taps go
 * through the view controller to the rules, which change the saved days and send an event; that
 * event, a timer and each opening lead to `refresh`. `refresh` reads everything anew from
 * `SignInController`, so the view keeps no copy of the state.
 */
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { fade, Label, Node, Prefab, registered, Skeleton, tween } from '../../engine';
import { playerPorts } from '../../player/ports';
import { BaseView, PLButton } from '../../ui';
import { popUpAndPulseTween } from '../../ui/reward/celebration';
import { ActivitySignInItem } from './activity-sign-in-item';
import { SignInController } from './sign-in-controller';
import type { SignInViewController, SignOpenType } from './sign-in-view-controller';

/** The sign-in window: a wall calendar with seven days. */
@registered('SignInView')
export class SignInView extends BaseView<SignOpenType> {
  declare viewController: SignInViewController;
  private readonly parts = this.needs({
    items: Node,
    gift_box_goods: Prefab,
    signin_btn: PLButton,
    invitation: Node,
    signined_btn: Node,
    note: Label,
    clock: Node,
    time_label: Label,
    title_light: Node,
    host: Skeleton,
  });
  private days: readonly ActivitySignInItem[] = [];

  override viewPrefabDirectory(): string {
    return 'remote/signin/prefab';
  }

  protected override onInit(): void {
    const { items, gift_box_goods, signin_btn, invitation, title_light } = this.parts;
    // The position of a child in `items` is the index of its day, so the nodes must stand in
    // calendar order.
    this.days = items.children.map((node, day) => {
      const makeUp = () => void this.viewController.claimMissedDayByVideo(day);
      const cell = new ActivitySignInItem(day, () => this.signToday(), makeUp);
      this.addChildView(cell).bindNode(node);
      cell.showRewards(gift_box_goods, SignInController.instance.getRewardByIndex(day));
      return cell;
    });
    signin_btn.onTouchEnd = () => this.signToday();
    this.addEventListener(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, () => this.refresh());
    // Midnight or the end of the activity can come while the window is open.
    this.eachSecond(() => this.isActive() && this.refresh());
    tween(title_light).by(24, { angle: -360 }).repeatForever().start();
    popUpAndPulseTween(invitation, 0.2).start();
  }

  protected override onOpen(type: SignOpenType): void {
    // Keeps the automatic popup from opening the window again today, also when the player opened
    // it with the button.
    SignInController.instance.todayIsOpened = true;
    playerPorts.report('check_open', { trigger_type: type });
    this.refresh();
    // Comes after the refresh, so the days pop in with their current state.
    for (const day of this.days) day.popIn();
  }

  /** Called when the player taps the button or today's page of the calendar. */
  private signToday(): void {
    this.viewController.signToday();
    void this.parts.host.playOnce('Hop', 'NormalIdle1');
  }

  private refresh(): void {
    const { signin_btn, signined_btn, note, clock, time_label } = this.parts;
    const rules = SignInController.instance;
    const states = rules.dayStates;
    const today = rules.getTodayIndex();
    const isOpen = rules.canShow();
    for (const [day, state] of states.entries()) {
      this.days[day]?.refresh(state, day === today, isOpen);
    }
    const isDue = rules.canSignToday();
    // After the seventh day `today` is beyond the list, so this is false and the note appears.
    const isSigned = states[today] === 'signed';
    fade(signin_btn.node, isDue);
    // The "signed in" mark and the clock disappear quickly, because the button for the next day
    // takes their place.
    const pace = isDue ? 0.05 : undefined;
    fade(signined_btn, isSigned, pace);
    // The clock counts down to the next reward, so it is left out once no day is ahead, as on the
    // seventh day.
    fade(clock, isSigned && states.includes('ahead'), pace);
    time_label.string = TickManager.formatTimeWithoutUnit(rules.getNextSignTime());

    // The note fills the place when today is neither due nor signed. It invites the player to make
    // up missed days if that is still possible, and otherwise uses the label for the end of the
    // calendar.
    fade(note.node, !isDue && !isSigned);
    const hasMissed = isOpen && states.includes('missed');
    note.string = i18nManager.getLabel(hasMissed ? 'sign_in_make_up_note' : 'sign_in_over');
  }
}
