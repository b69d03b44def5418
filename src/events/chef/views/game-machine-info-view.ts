import { ItemHelper } from '../../../board/model/item-helper';
import { player } from '../../../board/model/ports';
import type { GameItemInfoView } from '../../../board/view/panel/game-item-info-view';
import { GameUtils } from '../../../core/game-utils';
import { i18nLabel } from '../../../core/i18n-label';
import {
  Atlas,
  clock,
  fade,
  fadeInNewContent,
  Label,
  Node,
  ProgressBar,
  Sprite,
} from '../../../engine';
import { ChildView, PLButton } from '../../../ui';
import type { ChefMachineView } from './chef-machine-view';
import { ItemIcon } from './item-icon';
import { showTimeLeft } from './show-time-left';

/**
 * Seconds for which the serve button ignores taps after a speed-up. The button appears under the
 * finger, and the second half of a double tap would hit it.
 */
const DOUBLE_TAP_GUARD = 0.4;
/** Seconds in which this panel and the item panel replace each other. */
const PANEL_FADE = 0.12;

/** Replaces the board's item panel while a machine with contents is selected. */
export class GameMachineInfoView extends ChildView {
  private readonly parts = this.needs({
    board_textures: Atlas,
    machine_icon: Sprite,
    free_container: Node,
    item_icon: Sprite,
    icon_remove: PLButton,
    work_container: Node,
    target_item: Sprite,
    target_item_question: Node,
    clock: ProgressBar,
    machine_countdown: Label,
    machine_speedup: PLButton,
    speedup_cost_label: i18nLabel,
    ready: Node,
    serve_btn: PLButton,
  });
  private view: ChefMachineView | undefined;
  private ingredient!: ItemIcon;
  private dish!: ItemIcon;
  private spedUpAt = Number.NEGATIVE_INFINITY;

  constructor(private readonly panel: GameItemInfoView) {
    super();
  }

  protected override onInit(): void {
    const { parts } = this;
    this.ingredient = new ItemIcon(parts.item_icon);
    this.dish = new ItemIcon(parts.target_item);
    this.onClick(parts.icon_remove, (view) => view.returnIngredient());
    this.onClick(parts.machine_speedup, (view) => this.askAndSpeedUp(view));
    this.onClick(parts.serve_btn, (view) => {
      if (clock.time - this.spedUpAt >= DOUBLE_TAP_GUARD) view.takeTargetItem();
    });
    this.hide();
  }

  /**
   * Shows a machine in place of the item panel. Without a machine, or if the machine is empty, the
   * item panel returns.
   */
  showMachine(view: ChefMachineView | undefined): void {
    const shown = this.view;
    this.view = view?.machine.data.isEmpty ? undefined : view;
    fade(this.node, this.view !== undefined, PANEL_FADE);
    fade(this.panel.node, !this.view, PANEL_FADE);
    // A different machine appears at once, because the player has just tapped it.
    if (this.view) this.redraw(this.view, this.view === shown ? undefined : 0);
  }

  private redraw({ machine }: ChefMachineView, fadeSeconds?: number): void {
    const { parts } = this;
    const { data } = machine;
    parts.machine_icon.frame = parts.board_textures.frame(`machine/icon_${data.machineName}`);
    fade(parts.free_container, data.isFree(), fadeSeconds);
    fade(parts.work_container, !data.isFree(), fadeSeconds);
    this.ingredient.showIfChanged(data.firstItem?.itemId);
    if (data.isFree()) return;

    const { targetItem, curWorkCdTime: left } = data;
    const isWorking = data.isWorking();
    const isSurprise =
      isWorking && ItemHelper.isItemOnMenu(targetItem) && !player.hasDiscovered(targetItem);
    const isNews = this.dish.showIfChanged(isSurprise ? undefined : targetItem);
    if (isNews && fadeSeconds !== 0) fadeInNewContent(parts.target_item.node);
    fade(parts.target_item_question, isSurprise, fadeSeconds);
    for (const { node } of [parts.clock, parts.machine_speedup]) fade(node, isWorking, fadeSeconds);
    fade(parts.ready, !isWorking, fadeSeconds);
    if (!isWorking) return;
    showTimeLeft(parts.clock, left, data.workTime);
    parts.machine_countdown.string = GameUtils.formatSeconds(left);
    const { speedup_cost_label: price } = parts;
    if (price.params[0] !== machine.speedUpPrice) price.params = [machine.speedUpPrice];
  }

  private onClick(button: PLButton, act: (view: ChefMachineView) => void): void {
    button.chooseActionOnPress(() => {
      const { view } = this;
      return view ? () => act(view) : undefined;
    });
  }

  private askAndSpeedUp(view: ChefMachineView): void {
    this.spedUpAt = clock.time;
    this.panel.confirmSpeedUpIfNeeded(view.machine.speedUpPrice, () => view.payAndFinishDish());
  }
}
