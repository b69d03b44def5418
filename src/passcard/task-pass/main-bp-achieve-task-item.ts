import { MainBpTaskModel } from '../../config/models';
import { Atlas, Label, Node, type Tween, tween } from '../../engine';
import type { pbMsg } from '../../protocol/messages';
import { ChildView, PLButton } from '../../ui';
import { BpTaskView } from './bp-task-view';
import { showTaskIcon } from './task-looks';
import { BpPassCardViewTriggerType, openTaskPass } from './task-pass-windows';

/**
 * `MOVE`: seconds that an icon takes to move. `STAY`: seconds for which it stays after its last
 * change.
 */
const MOVE = 0.5;
const STAY = 2.5;

const out = { easing: 'sineOut' } as const;

/**
 * The icon of a task over the board. It appears when the task makes progress, and stays for a
 * moment.
 */
export class MainBpAchieveTaskItem extends ChildView {
  /** Null while the icon isn't in use. */
  entry: pbMsg.BpTaskData | null = null;

  private readonly parts = this.needs({
    task_icon: Node,
    tex: Atlas,
    value: Label,
    done: Node,
    click_btn: PLButton,
  });
  private motion: Tween | null = null;
  private stay: Tween | null = null;

  constructor(private readonly onGone: () => void) {
    super();
  }

  protected override onInit(): void {
    this.parts.click_btn.onTouchEnd = () => openTaskPass(BpPassCardViewTriggerType.CLICKFLOATING);
  }

  setData(entry: pbMsg.BpTaskData): void {
    const { task_icon, tex, value, done } = this.parts;
    const row = MainBpTaskModel.getModelById(entry.id);
    this.entry = entry;
    if (row) showTaskIcon(task_icon, tex, row);
    value.string = `${entry.count}/${row?.taskGoal}`;
    value.node.active = !entry.received;
    done.active = entry.received;
    if (entry.received) {
      BpTaskView.worldPos = this.node.worldPosition;
      tween(done.setScale(0)).to(0.3, { scale: 1.2 }, { easing: 'backOut' }).start();
    }
  }

  /** Shows the icon for a few seconds. A further call starts this time again. */
  showForAWhile(): void {
    this.stay?.stop();
    // Fades the icon in, because it may already have been fading out.
    this.stay = tween(this.node)
      .to(0.1, { opacity: 255 })
      .delay(STAY)
      .to(0.2, { opacity: 0 })
      .call(() => {
        this.hideAtOnce();
        this.onGone();
      })
      .start();
  }

  popInAt(x: number): void {
    this.node.setPosition(x, 0).setScale(0.3);
    this.show();
    this.slideTo(x);
  }

  slideTo(x: number): void {
    this.motion?.stop();
    this.motion = tween(this.node).to(MOVE, { x, scale: 1 }, out).start();
  }

  /** Fades the icon out to make room for another one. */
  fadeOut(): void {
    this.entry = null;
    this.stay?.stop();
    this.stay = tween(this.node)
      .to(0.15, { opacity: 0 })
      .call(() => this.hideAtOnce())
      .start();
  }

  hideAtOnce(): void {
    this.motion?.stop();
    this.stay?.stop();
    this.entry = null;
    this.hide();
  }
}
