/*
 * Draws a machine over its board cells and turns taps, drops and button presses into calls on the
 * machine model. The model holds the truth; this view remembers only the state it last showed, so
 * `refresh` can run repeatedly and animate just real changes. Actions change the model first, and
 * sounds, flights and effects follow only if the model accepted. Selection belongs to the board,
 * where the machine's first cell stands for the whole machine.
 */
import type { BaseItem } from '../../../board/model/base-item';
import type { GameBoardGrid } from '../../../board/model/game-board-grid';
import { MachineState } from '../../../board/model/item-define';
import { ItemHelper } from '../../../board/model/item-helper';
import type { PutResult } from '../../../board/model/move-items';
import type { GameBoardView } from '../../../board/view/game-board-view';
import { AudioPath } from '../../../core/audio-path';
import { GameUtils } from '../../../core/game-utils';
import { tip } from '../../../core/tips-manager';
import {
  fade,
  Label,
  Node,
  type Point,
  ProgressBar,
  type Rect,
  Skeleton,
  Sprite,
  tween,
  tweens,
  uiSound,
} from '../../../engine';
import { ChildView, playSoundIfPageUncovered } from '../../../ui';
import { vibration } from '../../../ui/settings/vibration';
import type { Machine } from '../machine';
import { ItemIcon } from './item-icon';
import { MachineItemView } from './machine-item-view';
import { showTimeLeft } from './show-time-left';

const loops = {
  [MachineState.NORMAL]: 'wait',
  [MachineState.WORK]: 'work',
  [MachineState.DONE]: 'over',
} as const;

/**
 * One machine on the board. `refresh` compares the machine's state with what is shown, and animates
 * the difference.
 */
export class ChefMachineView extends ChildView {
  private readonly parts = this.needs({
    content: Node,
    spine: Skeleton,
    chosen: Node,
    invitation: Node,
    item_container: Node,
    countdown: ProgressBar,
    label: Label,
    dish: Node,
    dish_icon: Sprite,
  });
  /**
   * In the order of the container's children, so that slot 0 shows the machine's first item, slot
   * 1 its second.
   */
  private slots: readonly MachineItemView[] = [];
  private dishIcon!: ItemIcon;
  /**
   * Null until the first refresh. That tells a machine found in some state when the screen opens
   * from one that has just changed, and only the latter gets sounds and pop-in effects.
   */
  private shownState: MachineState | null = null;

  constructor(
    private readonly board: GameBoardView,
    readonly machine: Machine,
  ) {
    super();
  }

  protected override onInit(): void {
    const { node, parts } = this;
    const { rect, center } = this.machine;
    node.setPosition(center.x, center.y);
    // The smaller ratio keeps the whole machine inside its cells without distortion: a 100 by 100
    // node in a 200 by 150 area is scaled by 1.5.
    node.setScale(Math.min(rect.width / node.width, rect.height / node.height));
    this.dishIcon = new ItemIcon(parts.dish_icon);
    this.slots = parts.item_container.children.map((child) => {
      const slot = this.addChildView(new MachineItemView());
      slot.bindNode(child);
      return slot;
    });
    this.refresh();
  }

  get isSelected(): boolean {
    return this.board.selectItem === this.machine.grids[0];
  }

  getMachineWorldRect(): Rect {
    return this.node.worldBounds;
  }

  refresh(): void {
    const { parts } = this;
    const { data } = this.machine;
    const { state } = data;
    fade(parts.chosen, this.isSelected, 0.1);
    // While the machine cooks, the slots fade out with their last ingredients still visible.
    if (data.isFree()) {
      for (const [index, slot] of this.slots.entries()) {
        // Reads `shownState` before `onMachineStateChange` below sets it, so ingredients already
        // present at the first refresh appear without a pop. A slot past the end of `items` gets
        // undefined and shows its plus.
        slot.setItem(data.items[index]?.itemId, this.shownState !== null);
      }
    }
    if (state !== this.shownState) this.onMachineStateChange(state);
    // The countdown has a meaning only while the machine works; in other states the bar has been
    // faded out.
    if (state !== MachineState.WORK) return;
    showTimeLeft(parts.countdown, data.curWorkCdTime, data.workTime);
    parts.label.string = GameUtils.formatSeconds(data.curWorkCdTime);
  }

  /**
   * Lights the machine up while the player drags an item that it takes and that wouldn't make
   * waste.
   */
  highlightForDrag(item: BaseItem | null): void {
    const { machine, parts } = this;
    const first = machine.data.firstItem;
    const takes = item !== null && machine.refusalReason(item.itemId) === null;
    // An empty machine lights up for whatever it accepts. With one ingredient inside, the dragged
    // item must also form a menu recipe with it for this machine type.
    const fits =
      takes && (!first || ItemHelper.menuConfig(first.itemId, item.itemId, machine.type));
    fade(parts.invitation, Boolean(fits));
  }

  // ---- actions ----

  /**
   * A tap on a filled slot takes the ingredient back. Otherwise the first tap selects the machine,
   * and the next one takes its finished dish.
   */
  onTap(screenPoint: Readonly<Point>): void {
    const { data } = this.machine;
    this.bounce();
    if (data.isFree() && this.slots.some((slot) => slot.isIngredientAt(screenPoint)))
      this.returnIngredient();
    else if (this.isSelected && data.isWorkDone()) this.takeTargetItem();
    else {
      uiSound.play(AudioPath.SFX_BUTTONPRESS);
      this.select();
    }
  }

  /**
   * Moves the cell's item into the machine. Returns the point of the screen to which the item
   * flies, or null if the machine refuses it; a tip then says why.
   */
  putItemIn(grid: GameBoardGrid): Point | null {
    const { machine } = this;
    const refusal = machine.refusalReason(grid.item?.itemId ?? '');
    if (refusal) tip(refusal);
    // Chosen before the item goes in, because that lengthens `items`: with one ingredient inside,
    // the new one belongs in slot 1, but afterwards the length would point to slot 2.
    const slot = this.slots[machine.data.items.length];
    if (!machine.putItemIn(grid)) return null;
    uiSound.play(AudioPath.SFX_BUTTONPRESS);
    vibration.play();
    this.bounce();
    this.select();
    // If this ingredient started the cooking, the slots are about to fade out, so the item flies
    // to the machine as a whole.
    return (slot && machine.data.isFree() ? slot.node : this.node).worldPosition;
  }

  /**
   * Returns whether an ingredient has left. The flight starts at the first slot, whichever slot
   * was tapped. If the board has no room, the selection stays as it was.
   */
  returnIngredient(): boolean {
    if (!this.machine.data.isFree() || this.machine.data.isEmpty) return false;
    const hasLeft = this.flyOutOrExplain(this.machine.returnIngredient(), this.slots[0]?.node);
    if (hasLeft) this.board.resetSelectBoardGrid();
    return hasLeft;
  }

  /**
   * Returns whether the dish has left the machine. The celebration of a new dish depends on the
   * model's result, so a dish that can't be placed brings only the tip.
   */
  takeTargetItem(): boolean {
    if (!this.machine.data.isWorkDone()) return false;
    const served = this.machine.takeTargetItem();
    if (served?.isNew) {
      tip('UI_new_menu');
      uiSound.play(AudioPath.SFX_BINGO);
      this.board.animationLayer.playEffect('open_rare_box', this.machine.center);
    }
    return this.flyOutOrExplain(served, this.parts.dish);
  }

  /** Pays diamonds to finish the dish now. The player has already agreed to the price. */
  payAndFinishDish(): void {
    // If the model declines, neither sound nor effect is played.
    if (!this.machine.payAndFinishDish()) return;
    uiSound.play(AudioPath.SFX_EXTRATIME);
    this.board.animationLayer.playEffect('speed_up', this.machine.center);
    this.board.showChanges();
  }

  // ---- animations ----

  private select(): void {
    const [grid] = this.machine.grids;
    if (grid) this.board.selectBoardGrid(grid);
  }

  /**
   * A null `put` means that the item found no place and nothing moved. The caller names the node
   * where the flight begins; without one it is the machine itself.
   */
  private flyOutOrExplain(put: PutResult | null, from = this.node): boolean {
    if (!put) {
      tip('tishi_qpfull');
      return false;
    }
    uiSound.play(AudioPath.SFX_BUTTONPRESS);
    // The node's position is in world coordinates, while the flight is given in those of the
    // board.
    this.board.moves.flyToPlace(put, this.board.toBoard(from.worldPosition));
    this.board.showChanges();
    return true;
  }

  private onMachineStateChange(state: MachineState): void {
    const { spine, item_container, countdown, dish } = this.parts;
    // Must be read before the next line overwrites `shownState`; otherwise every state would count
    // as news.
    const isNews = this.shownState !== null;
    this.shownState = state;
    fade(item_container, state === MachineState.NORMAL);
    fade(countdown.node, state === MachineState.WORK);
    const isDone = state === MachineState.DONE;
    fade(dish, isDone);
    this.dishIcon.showIfChanged(isDone ? this.machine.data.targetItem : undefined);
    // The start animation leads into the working loop only when cooking begins in view. A machine
    // that was already cooking when the screen opened goes straight to the loop.
    if (isNews && state === MachineState.WORK) {
      spine.play(0, 'start');
      spine.queue(0, loops[state], true);
    } else spine.play(0, loops[state], true);
    // A dish that was finished before the screen opened is simply there, without the bell or the
    // pop.
    if (!isNews || !isDone) return;
    playSoundIfPageUncovered(this, AudioPath.DING);
    tween(dish.setScale(0)).to(0.3, { scale: 1 }, { easing: 'backOut' }).start();
  }

  private bounce(): void {
    const { content } = this.parts;
    // Ends a bounce still under way, so that quick taps don't leave two tweens pulling at the same
    // scale. The new one starts from the current scale and ends at 1.
    tweens.stopAllOf(content);
    tween(content)
      .to(0.06, { scale: 0.94 }, { easing: 'sineOut' })
      .to(0.16, { scale: 1 }, { easing: 'backOut' })
      .start();
  }
}
