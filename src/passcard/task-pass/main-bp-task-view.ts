/*
 * Lists the tasks of the `mainLine` pass together with its level, the points bonus and two
 * countdowns. Opening the window and the value-update event both run the full `refresh`, which
 * sorts the tasks and fills reusable rows, while the tick each second rewrites only the
 * countdowns. Both kinds of update are skipped while the window isn't active, and `onOpen` makes
 * up for them. Once `canEarnPoints` turns false, the tick closes this window and shows the pass
 * window.
 */
import { goToMainBoard } from '../../activities/pages';
import { BoardType } from '../../board/model/game-board-define';
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import {
  fadeInNewContent,
  Label,
  Node,
  Prefab,
  ProgressBar,
  registered,
  ScrollView,
  tween,
} from '../../engine';
import { floatPropsForever } from '../../store/gift-packs/offer-motion';
import { BaseView, PLButton, pulseOnce } from '../../ui';
import { passOf } from '../model/pass-card-controller';
import { TrackName } from '../model/pass-define';
import { passWindowOf } from '../window/pass-card-view-controller';
import { MainBPController } from './main-bp-controller';
import { MainBpTaskRow } from './main-bp-task-row';
import { showCount } from './task-looks';
import { BpPassCardViewTriggerType } from './task-pass-windows';
import type { DailyTask } from './task-set';

const tasks = () => MainBPController.instance;

/**
 * Returns a number for sorting the tasks: first open tasks, beginning with the one closest to its
 * goal, then locked tasks, then finished ones.
 */
function sortKeyOf(task: DailyTask): number {
  if (task.entry.received) return 2;
  // The share is negated so that high progress sorts first: 3 of 4 gives -0.75 and comes before 1
  // of 4 with -0.25. Open tasks thus stay at or below 0, under the 1 of a locked task and the 2 of
  // a finished one.
  return tasks().isLocked(task) ? 1 : -task.entry.count / task.row.taskGoal;
}

/** The window with the tasks of the task pass. The rewards are in the common pass window. */
@registered('MainBpTaskView')
export class MainBpTaskView extends BaseView<BpPassCardViewTriggerType> {
  private readonly parts = this.needs({
    scene: Node,
    period: Label,
    level: Label,
    progress: ProgressBar,
    remedy: Node,
    tasks: ScrollView,
    content: Node,
    row: Prefab,
    renewal: Label,
    rewards_btn: PLButton,
    go_btn: PLButton,
  });
  /**
   * Grows when more tasks are listed and never shrinks. The row at an index shows the task at the
   * same place in the sorted list.
   */
  private readonly rows: MainBpTaskRow[] = [];
  /** The ids of the listed tasks, in order. When they change, the list is animated. */
  private order = '';

  override viewPrefabDirectory(): string {
    return 'remote/-passCard/mainLineBp';
  }

  protected override onInit(): void {
    const { scene, rewards_btn, go_btn } = this.parts;
    floatPropsForever(scene);
    rewards_btn.onTouchEnd = () => this.goToPassWindow();
    go_btn.onTouchEnd = () => this.goToBoard();
    this.addEventListener(EventName.MAIN_BP_TASK_VALUE_UPDATE, () => {
      if (this.isActive()) this.refresh();
    });
    this.eachSecond(() => {
      if (!this.isActive()) return;
      if (tasks().canEarnPoints()) this.updateCountdowns();
      else this.goToPassWindow();
    });
  }

  protected override onOpen(trigger: BpPassCardViewTriggerType): void {
    const pass = passOf('mainLine');
    if (trigger !== BpPassCardViewTriggerType.NONE) {
      pass.trackPbEvent(TrackName.BpOpen, {
        trigger_type: trigger,
        current_item_num: pass.passCardValue,
        bp_level: pass.level,
      });
    }
    tasks().RefreshFlag = false;
    this.refresh();
    this.parts.tasks.scrollToTop();
    // This must follow `refresh`, which creates the rows on the first opening. Each row is made
    // transparent at once and fades in 0.04 s after the one before it, so the third row starts at
    // 0.08 s and is fully visible at 0.28 s.
    for (const [index, { node }] of this.rows.entries()) {
      node.opacity = 0;
      tween(node)
        .delay(0.04 * index)
        .to(0.2, { opacity: 255 })
        .start();
    }
  }

  private refresh(): void {
    const { level, progress, remedy } = this.parts;
    const pass = passOf('mainLine');
    const { currentExp, needExp } = pass.passCardDisplayData;
    level.string = String(pass.level);
    showCount(progress, currentExp, needExp);
    remedy.active = tasks().RemedyFactory > 1;
    const bonus = i18nManager.getLabel('main_bp_remedy', [tasks().RemedyFactory]);
    remedy.child('label').component(Label).string = bonus;
    this.updateCountdowns();

    const shown = tasks().allTasks.sort((a, b) => sortKeyOf(a) - sortKeyOf(b));
    // Only the ids count here. Progress that leaves the sequence as it was updates the rows in
    // place, while a task that overtakes another or is replaced makes the list fade in. The first
    // refresh compares with the empty string, so a list with tasks fades in then, too.
    const order = shown.map(({ row }) => row.id).join();
    if (order !== this.order) fadeInNewContent(this.parts.content);
    this.order = order;
    // Indexes rise one by one and `addRow` appends, so a new row lands exactly at the index that
    // was missing.
    for (const [index, task] of shown.entries()) (this.rows[index] ?? this.addRow()).setData(task);
    // Spare rows are hidden and kept for later: with 11 rows and 10 tasks, the row at index 10 is
    // switched off. Rows in use are switched on again here.
    for (const [index, { node }] of this.rows.entries()) node.active = index < shown.length;
  }

  private updateCountdowns(): void {
    const { period, renewal } = this.parts;
    const toEnd = tasks().intervalToClose();
    const toRenewal = tasks().refreshIntervalTime();
    const left = TickManager.formatActivityButtonTime(toEnd);
    period.string = i18nManager.getLabel('main_bp_day', [tasks().currentDay(), left]);
    // If the next renewal comes before the end, more tasks will follow; otherwise, including when
    // both times are equal, the text for the last day is used. With 3600 s to the renewal and
    // 90000 s to the end, it is the renewal text. A renewal time that has just passed is shown as
    // zero, not as a negative time.
    renewal.string = i18nManager.getLabel(
      toRenewal < toEnd ? 'main_bp_renewal' : 'main_bp_last_day',
      [TickManager.formatTimeWithoutUnit(Math.max(toRenewal, 0))],
    );
  }

  private addRow(): MainBpTaskRow {
    const node = this.parts.row.instantiate();
    this.parts.content.addChild(node);
    // The row doesn't know the window's button, so it gets this callback for taps on an open task.
    const pointToBoard = () => pulseOnce(this.parts.go_btn.node);
    const row = this.addChildView(new MainBpTaskRow(pointToBoard)).bindNode(node);
    this.rows.push(row);
    return row;
  }

  private goToPassWindow(): void {
    this.close();
    passWindowOf('mainLine').showView();
  }

  private goToBoard(): void {
    this.close();
    // A player who is on the cup's board stays there, because merges on it count for the tasks,
    // too. Merges on a kitchen's board don't count.
    goToMainBoard([BoardType.MAIN, BoardType.CUP]);
  }
}
