import { MainBpTaskModel } from '../../config/models';
import { Atlas, Label, Node, type Tween, tween } from '../../engine';
import type { pbMsg } from '../../protocol/messages';
import { ChildView, PLButton } from '../../ui';
import { BpTaskView } from './bp-task-view';
import { showTaskIcon } from './task-looks';
import { BpPassCardViewTriggerType, showTaskPass } from './task-pass-windows';

/** Seconds: a move, and the stay after the last count. */
const MOVE = 0.5;
const STAY = 2.5;

const out = { easing: 'sineOut' } as const;

/** One task over the board, for as long as it counts. */
export class MainBpAchieveTaskItem extends ChildView {
  /** Null while it is free. */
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
    this.parts.click_btn.onTouchEnd = () => showTaskPass(BpPassCardViewTriggerType.CLICKFLOATING);
  }

  /** Shows the count as it is now, and begins the stay anew. */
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
    this.stay?.stop();
    // It may be on its way out.
    this.stay = tween(this.node)
      .to(0.1, { opacity: 255 })
      .delay(STAY)
      .to(0.2, { opacity: 0 })
      .call(() => {
        this.free();
        this.onGone();
      })
      .start();
  }

  slideIn(x: number): void {
    this.node.setPosition(x, 0).setScale(0.3);
    this.show();
    this.slideTo(x);
  }

  slideTo(x: number): void {
    this.motion?.stop();
    this.motion = tween(this.node).to(MOVE, { x, scale: 1 }, out).start();
  }

  /** Makes room. */
  fadeOut(): void {
    this.entry = null;
    this.stay?.stop();
    this.stay = tween(this.node)
      .to(0.15, { opacity: 0 })
      .call(() => this.free())
      .start();
  }

  free(): void {
    this.motion?.stop();
    this.stay?.stop();
    this.entry = null;
    this.hide();
  }
}
