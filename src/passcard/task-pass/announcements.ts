/*
 * Shows three announcements about the task pass in windows with the same layout. On opening, the
 * base class lets the subclass fill in texts and pictures, then animates the pictures and plays
 * the effects. The button runs the subclass's `onGo`, closes the window and opens the task pass.
 * Meanwhile a check every second closes a window whose news no longer holds.
 */
import { AudioPath } from '../../core/audio-path';
import { i18nManager } from '../../core/i18n-manager';
import { Atlas, Label, Node, registered, tween, uiSound } from '../../engine';
import { playerHooks } from '../../player/ports';
import { floatPropsForever } from '../../store/gift-packs/offer-motion';
import { BaseView, PLButton } from '../../ui';
import { throwConfetti } from '../../ui/reward/celebration';
import { MainBPController } from './main-bp-controller';
import { RUN_DAYS } from './task-calendar';
import { showTaskIcon } from './task-looks';
import { BpPassCardViewTriggerType, openTaskPass } from './task-pass-windows';

/**
 * A function, so that the controller is looked up at each use and not while this module loads.
 */
const tasks = () => MainBPController.instance;

/**
 * A window with news about the task pass. Its button leads to the tasks. The prefab comes from the
 * kit's `taskPassAnnouncementWindow`.
 */
export abstract class AnnouncementView extends BaseView<undefined> {
  private readonly parts = this.needs({
    scene: Node,
    headline: Label,
    message: Label,
    pictures: Node,
    confetti: Node,
    go_btn: PLButton,
    tex: Atlas,
  });

  protected abstract showContent(): void;
  /**
   * Runs before the window closes and the task pass opens, so a subclass can still change the
   * state that the task pass starts from.
   */
  protected onGo(): void {}
  /**
   * Whether the announcement is still true. If it isn't, the window closes, for example because the
   * run has ended and has no more tasks.
   */
  protected get isStillValid(): boolean {
    return tasks().canEarnPoints();
  }

  override viewPrefabDirectory(): string {
    return 'remote/-passCard/mainLineBp';
  }

  protected override onInit(): void {
    floatPropsForever(this.parts.scene);
    this.parts.go_btn.onTouchEnd = () => {
      this.onGo();
      this.close();
      openTaskPass(BpPassCardViewTriggerType.POP);
    };
    this.scope.add(playerHooks.secondPassed, () => {
      if (this.isActive() && !this.isStillValid) this.close();
    });
  }

  protected override onOpen(): void {
    this.showContent();
    for (const [index, picture] of this.parts.pictures.children.entries()) {
      // The scale drops to 0 at once, which hides the picture until its turn. The first starts to
      // grow after 0.2 seconds, the fourth after 0.5.
      const arrival = tween(picture.setScale(0)).delay(0.2 + 0.1 * index);
      this.play(arrival.to(0.3, { scale: 1 }, { easing: 'backOut' }));
    }
    throwConfetti(this.parts.confetti);
    uiSound.play(AudioPath.PB_LEVEL_SHOW);
  }

  /** Sets both texts. Each of them may contain `figure`. */
  protected setTexts(headlineKey: string, messageKey: string, figure: number): void {
    this.parts.headline.string = i18nManager.getLabel(headlineKey, [figure]);
    this.parts.message.string = i18nManager.getLabel(messageKey, [figure]);
  }

  protected showTaskIcons(): void {
    const { pictures, tex } = this.parts;
    // Keeps one row for each `taskDetail`, so that no icon appears twice for the same kind of
    // task. A repeated key keeps its first position but takes the later row: details A, B, A give
    // A with the third row, then B.
    const rows = [...new Map(tasks().normalTaskArrays.map(({ row }) => [row.taskDetail, row]))];
    for (const [index, disc] of pictures.children.entries()) {
      const row = rows[index]?.[1];
      // With three rows and five pictures, the last two are hidden. Rows beyond the number of
      // pictures are not shown.
      disc.active = row !== undefined;
      if (row) showTaskIcon(disc, tex, row);
    }
  }
}

@registered('MainLineOpenPanelView')
export class MainLineOpenPanelView extends AnnouncementView {
  protected override showContent(): void {
    this.setTexts('main_bp_open_headline', 'main_bp_open_message', RUN_DAYS);
  }

  /**
   * This window comes before the run, which its own button begins, so it stays valid for as long
   * as a run can start.
   */
  protected override get isStillValid(): boolean {
    return tasks().canStartRun();
  }

  protected override onGo(): void {
    tasks().beginFirstRun();
  }
}

@registered('MainLineUnlockView')
export class MainLineUnlockView extends AnnouncementView {
  protected override showContent(): void {
    // Adds up the points of all tasks, not just the normal ones that supply the icons. Tasks worth
    // 10, 20 and 30 points give 60.
    const points = tasks().allTasks.reduce((sum, { row }) => sum + tasks().pointsFor(row), 0);
    this.setTexts('main_bp_unlock_headline', 'main_bp_unlock_message', points);
    this.showTaskIcons();
  }
}

@registered('MainLineWelcomeBackView')
export class MainLineWelcomeBackView extends AnnouncementView {
  /**
   * Unlike the unlock window, this one takes its figure directly from the controller instead of
   * adding up tasks.
   */
  protected override showContent(): void {
    this.setTexts('main_bp_welcome_headline', 'main_bp_welcome_message', tasks().RemedyFactory);
    this.showTaskIcons();
  }
}
