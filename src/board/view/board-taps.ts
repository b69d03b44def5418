import { tunables } from '../../config/tunables';
import { AudioPath } from '../../core/audio-path';
import { Logger } from '../../core/logger';
import { tip } from '../../core/tips-manager';
import { type Point, strayTaps, tween, uiSound } from '../../engine';
import { vibration } from '../../ui/settings/vibration';
import type { BaseItem } from '../model/base-item';
import { type BornResult, bornResult } from '../model/born-result';
import type { GameBoardGrid } from '../model/game-board-grid';
import { BornActionResult, CustomBoxType, TouchResult } from '../model/item-define';
import { AutoProduceItem, CustomBoxItem, ResourceItem, TapProduceItem } from '../model/item-kinds';
import {
  type CardBox,
  checkCardDraw,
  giveLessonProduct,
  isCardBox,
  itemBorn,
  replaceBoxWithChosenItem,
  takeCardFromBox,
} from '../model/use-items';
import type { GameBoardView } from './game-board-view';
import { boardPorts, boardViewHooks } from './ports';

const tips: Readonly<Partial<Record<BornActionResult, string>>> = {
  [BornActionResult.BoardFull]: 'tishi_qpfull',
  [BornActionResult.EnergyNotEnough]: 'tishi_tilibuzhu',
  [BornActionResult.ItemNoStore]: 'tishi_cd',
  [BornActionResult.BoxIsUnlocking]: 'tishi_opening',
  [BornActionResult.ActivityOffline]: 'tishi_offline',
  [BornActionResult.CardLevelNotEnough]: 'function_need_upgrade',
  [BornActionResult.BoardClosed]: 'cup_closed',
};

/** Whether the item can be tapped again and again, so that one tap too many does no harm. */
const isLasting = (item: BaseItem | null): boolean =>
  item instanceof TapProduceItem || item instanceof AutoProduceItem;

/** Handles taps. The first tap chooses an item, and the next one uses it. */
export class BoardTaps {
  /** Items whose use waits for an answer of the player or the server. */
  private readonly inQuestion = new Set<BaseItem>();
  /**
   * A cell that the player keeps tapping although its item, or the button of a window above it, is
   * gone. These taps weren't meant for the item that lies there now, so they only choose it.
   */
  private strayGrid: GameBoardGrid | null = null;

  constructor(private readonly board: GameBoardView) {}

  onTouch(point: Readonly<Point>): void {
    const { board } = this;
    board.hints.restart();
    const bubble = board.bubbleLayer.hitTest(point);
    if (bubble) {
      uiSound.play(AudioPath.SFX_BUTTONPRESS);
      bubble.bounceThenBob();
      board.selectBubble(bubble.bubble);
      return;
    }
    if (boardViewHooks.tapped.some(board, point)) return;
    const grid = board.cellAt(point)?.grid;
    if (!grid) return;
    const isStray = this.wasMeantForPreviousItem(grid, board.toScreen(point));
    const touch = board.touchItemHandler.predictTouchResult(grid);
    this.selectOrUse(isStray && touch !== TouchResult.None ? TouchResult.Select : touch, grid);
  }

  private wasMeantForPreviousItem(grid: GameBoardGrid, screenPoint: Point): boolean {
    if (strayTaps.wasButtonJustClicked(screenPoint) && !isLasting(grid.item)) this.strayGrid = grid;
    if (grid !== this.strayGrid || !strayTaps.wasJustTapped(screenPoint)) this.strayGrid = null;
    return this.strayGrid !== null;
  }

  private selectOrUse(touch: TouchResult, grid: GameBoardGrid): void {
    const { item } = grid;
    if (touch === TouchResult.Select) {
      this.board.selectBoardGrid(grid);
      uiSound.play(AudioPath.SFX_BUTTONPRESS);
    } else if (touch === TouchResult.Born) this.useOrStartOpening(grid);
    else if (touch !== TouchResult.None && item) void this.useAfterAsking(item);
  }

  /**
   * Uses the item in a cell, or starts opening it if it is a closed box. Returns false if it gave
   * nothing.
   */
  useOrStartOpening(grid: GameBoardGrid): boolean {
    const result = itemBorn(this.board.boardData, grid);
    if (result.actionResult !== BornActionResult.Success) {
      if (result.unlockBox) this.board.operations.startOpeningBox(result.bornGrid);
      else this.showRefusal(result);
      return false;
    }
    this.showItemUse(result);
    vibration.play();
    return true;
  }

  /**
   * Lets a producer give the item that a lesson needs, at no cost. Returns false if the board is
   * full.
   */
  giveLessonProduct(grid: GameBoardGrid, itemId: string): boolean {
    const result = giveLessonProduct(this.board.boardData, grid, itemId);
    if (!result) return false;
    this.showItemUse(result);
    vibration.play();
    return true;
  }

  private showItemUse(result: BornResult): void {
    const { puts, bornGrid: grid } = result;
    if (puts.some(({ putGrid }) => putGrid === grid)) this.strayGrid = grid;
    this.board.moves.showItemUse(result);
    this.board.showChanges();
    uiSound.play(result.audio ?? AudioPath.SFX_BUTTONPRESS);
  }

  private showRefusal(result: BornResult): void {
    const { actionResult, bornGrid } = result;
    // A tap on an ordinary item isn't a mistake, although the item has no use. So only the usual
    // sound of a tap is played.
    if (actionResult === BornActionResult.Failure) {
      uiSound.play(AudioPath.SFX_BUTTONPRESS);
      return;
    }
    this.board.cellOf(bornGrid).itemView.play('refuse');
    if (actionResult === BornActionResult.BoxIsUnlocking) this.board.delegate?.btnFlash();
    else vibration.play('medium');
    const isOffered =
      actionResult === BornActionResult.EnergyNotEnough && boardViewHooks.offerEnergy.some();
    const text = tips[actionResult];
    if (text && !isOffered) tip(text, [tunables.cardLevel]);
  }

  // ---- uses that ask the player or the server first ----

  // While the answer is awaited, the item may move to another cell or leave the board.

  private async useAfterAsking(item: BaseItem): Promise<void> {
    if (this.inQuestion.has(item)) return;
    this.inQuestion.add(item);
    try {
      if (item instanceof CustomBoxItem) await this.openCustomBox(item);
      else if (isCardBox(item)) await this.openCardBox(item);
      else if (item instanceof ResourceItem) await this.useUnlessDeclined(item);
    } catch (error) {
      Logger.error(
        `Item ${item.itemId} was not used, because asking the player or the server failed:`,
        error,
      );
    } finally {
      this.inQuestion.delete(item);
    }
  }

  private async useUnlessDeclined(item: ResourceItem): Promise<void> {
    const isSure = (await boardViewHooks.confirmUse.first(item)) ?? true;
    const grid = this.findGrid(item);
    if (isSure && grid) this.useOrStartOpening(grid);
  }

  private async openCustomBox(box: CustomBoxItem): Promise<void> {
    if (!box.hasShow) await this.animateBoxOpening(box);
    // During the animation, the player may have left the board or stored the box.
    if (!this.board.isActive() || !this.findGrid(box)) return;
    const itemId = await boardPorts.chooseFromBox(box);
    const grid = this.findGrid(box);
    if (itemId && grid)
      this.showItemUse(replaceBoxWithChosenItem(this.board.boardData, grid, itemId));
  }

  private async animateBoxOpening(box: CustomBoxItem): Promise<void> {
    const { board } = this;
    const grid = this.findGrid(box);
    if (!grid) return;
    uiSound.play(AudioPath.OPEN_BOX);
    board.cellOf(grid).itemView.play('rattle');
    const burst = box.boxType === CustomBoxType.RARE ? 'open_rare_box' : 'open_box';
    await tween(board.node)
      .delay(0.27)
      .call(() => board.animationLayer.playEffect(burst, grid.center))
      .delay(0.3)
      .start().done;
  }

  private async openCardBox(box: CardBox): Promise<void> {
    const actionResult = checkCardDraw(box);
    const grid = this.findGrid(box);
    if (actionResult !== BornActionResult.Success) {
      if (grid) this.showRefusal(bornResult(grid, { actionResult }));
      return;
    }
    // The sound answers the tap at once. The card arrives only with the server's reply.
    uiSound.play(AudioPath.SFX_BUTTONPRESS);
    const cardId = await boardPorts.drawCard(box);
    if (!cardId) return;
    const place = takeCardFromBox(this.board.boardData, box, cardId);
    if (place && place.item !== box && this.board.isActive()) {
      this.board.animationLayer.playVanishing(box, place.center);
    }
    this.board.showChanges();
  }

  private findGrid(item: BaseItem): GameBoardGrid | null {
    return this.board.boardData.gameBoard.gridOf(item);
  }
}
