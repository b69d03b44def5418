/*
 * Fills one row of the task list and answers taps on it. The owner passes a task to `setData`,
 * which writes the icon, labels and bar and switches the state nodes on or off. The tap handler
 * keeps no copy of the task but reads those nodes, so what a tap does depends on the latest
 * `setData` call.
 */
import { Atlas, Label, Node, ProgressBar } from '../../engine';
import { ChildView, PLButton, pulseOnce } from '../../ui';
import { MainBPController } from './main-bp-controller';
import { getTaskNameLabel, showCount, showTaskIcon } from './task-looks';
import type { DailyTask } from './task-set';
import { TaskType } from './task-type';

export class MainBpTaskRow extends ChildView {
  private readonly parts = this.needs({
    open_bg: Node,
    done_bg: Node,
    done: Node,
    locked: Node,
    repeats: Node,
    challenge: Node,
    task_icon: Node,
    tex: Atlas,
    name: Label,
    progress: ProgressBar,
    points: Label,
  });

  constructor(private readonly pointToBoard: () => void) {
    super();
  }

  protected override onInit(): void {
    const { locked, done } = this.parts;
    this.node.component(PLButton).onTouchEnd = () => {
      // The lock is checked first. A finished row ignores taps.
      if (locked.active) pulseOnce(locked);
      else if (!done.active) this.pointToBoard();
    };
  }

  setData(task: DailyTask): void {
    const { parts } = this;
    const { row, entry } = task;
    const tasks = MainBPController.instance;
    showTaskIcon(parts.task_icon, parts.tex, row);
    showCount(parts.progress, entry.count, row.taskGoal);
    parts.name.string = getTaskNameLabel(row);
    parts.points.string = `+${tasks.pointsFor(row)}`;
    parts.repeats.active = row.taskType === TaskType.FIXED;
    parts.challenge.active = row.taskType === TaskType.HIGHLEVEL;
    parts.locked.active = tasks.isLocked(task);
    // Reads the node that was switched one line above, so it must stay below that line. A locked
    // row shows no bar.
    parts.progress.node.active = !parts.locked.active;
    parts.open_bg.active = !entry.received;
    parts.done_bg.active = entry.received;
    parts.done.active = entry.received;
  }
}
