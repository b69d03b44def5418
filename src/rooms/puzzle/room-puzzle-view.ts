import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { i18nLabel } from '../../core/i18n-label';
import { Logger } from '../../core/logger';
import { tip } from '../../core/tips-manager';
import {
  Node,
  type Rect,
  registered,
  type Tween,
  timers,
  tween,
  tweens,
  uiSound,
} from '../../engine';
import { BaseView, PLButton, preloadSounds } from '../../ui';
import type { BaseRoomView } from '../base-room-view';
import { PassRoomViewController } from '../finished/pass-room-view-controller';
import { roomPuzzles } from '../model/room-puzzles';
import { RoomResourceLoader } from '../model/room-resource-loader';
import { RoomPuzzleStep } from '../model/user-scene-data-model';
import { blinkBorder, blinkThenHide } from './blink';
import { playAnimationsTogether } from './play-choice-animation';
import { choiceSounds, type RoomPuzzle } from './puzzle-data';
import { trackPuzzleProgress } from './report-puzzle';
import { RoomPuzzleViewChoiceItem } from './room-puzzle-view-choice-item';

export interface PuzzleOptions {
  /** The page that shows the room behind the choices. */
  readonly page: BaseRoomView;
  readonly roomId: string;
  readonly puzzle: RoomPuzzle & { readonly step: RoomPuzzleStep };
  /** Whether the player has to choose now, and can't close the choices. */
  readonly force: boolean;
  readonly onSolved: () => void;
}

/** Seconds between the player's choice and the mark that shows whether it was right. */
const SUSPENSE = 0.5;

/** Shows a problem in the room and two choices to solve it. */
@registered('RoomPuzzleView')
export class RoomPuzzleView extends BaseView<PuzzleOptions> {
  private readonly parts = this.needs({
    choice_content: Node,
    choice_item_1: Node,
    choice_item_2: Node,
    question: i18nLabel,
    price_note: Node,
    mask_button: PLButton,
    content_close_button: PLButton,
    top_mask: Node,
    puzzle_happen_tip: Node,
    puzzle_touch_tip_button: PLButton,
  });
  private readonly items = [0, 1].map(
    () => new RoomPuzzleViewChoiceItem((item) => void this.onIconClick(item)),
  );
  private step: RoomPuzzleStep = RoomPuzzleStep.UNSOLVED;
  private price = 0;
  private pulse: Tween | null = null;
  private guidedChoices = 0;
  /** Whether the player can choose now. After a choice, the buttons stay visible for a moment. */
  private isAsking = false;

  override viewPrefabDirectory(): string {
    return 'gameassets/room';
  }

  protected override onInit(): void {
    const { choice_item_1, choice_item_2, mask_button, content_close_button } = this.parts;
    for (const [index, node] of [choice_item_1, choice_item_2].entries()) {
      const item = this.items[index];
      if (item) this.addChildView(item).bindNode(node);
    }
    mask_button.onTouchEnd = () => void this.hideCurrentPuzzle();
    content_close_button.onTouchEnd = () => void this.hideCurrentPuzzle();
    this.parts.puzzle_touch_tip_button.onTouchEnd = () => void this.startRoomPuzzle();
  }

  protected override onOpen({ puzzle, force }: PuzzleOptions): void {
    this.step = puzzle.step;
    preloadSounds(...choiceSounds(puzzle));
    this.isAsking = false;
    this.parts.content_close_button.node.active = !force;
    for (const name of ['choice_content', 'top_mask', 'puzzle_happen_tip'] as const) {
      this.parts[name].active = false;
    }
    this.parts.puzzle_touch_tip_button.node.active = false;
  }

  protected override onDestroy(): void {
    this.pulse?.stop();
  }

  /** Shows the problem in the room: how it begins, or the result of the player's earlier choice. */
  async initPuzzle(): Promise<void> {
    const { puzzle, roomId } = this.param;
    const { initAnimations, fineItem, failItem } = puzzle;
    const scenes = {
      [RoomPuzzleStep.UNSOLVED]: initAnimations,
      [RoomPuzzleStep.ERROR]: failItem.idleAnimations,
      [RoomPuzzleStep.SOLVED]: fineItem.idleAnimations,
    };
    await Promise.all([this.blinkAtProblem(), playAnimationsTogether(scenes[this.step], roomId)]);
  }

  /** Zooms in on the problem, then shows the choices. */
  async startRoomPuzzle(): Promise<void> {
    const { puzzle, page } = this.param;
    const { focusAnimation: focus } = puzzle;
    const { choice_content, question, puzzle_touch_tip_button, mask_button } = this.parts;
    this.pulse?.stop();
    puzzle_touch_tip_button.node.active = false;
    question.string = puzzle.question ?? '';
    const zoom = focus && page.focusNode(focus.focusNode, focus.focusScale, focus.duration);
    await Promise.all([this.fillChoices(), zoom]);
    if (!this.isValid() || this.param.puzzle !== puzzle) return;
    mask_button.node.active = true;
    this.isAsking = true;
    tweens.stopAllOf(choice_content);
    choice_content.active = true;
    choice_content.setScale(0.8).opacity = 0;
    tween(choice_content).to(0.2, { scale: 1, opacity: 255 }, { easing: 'backOut' }).start();
  }

  /** Returns the place of a choice, or null if the player can't choose now. */
  guideEntryRect(choiceNumber: number): Rect | null {
    const { choice_item_1, choice_item_2 } = this.parts;
    if (!this.isAsking) return null;
    const { x, y } = (choiceNumber === 1 ? choice_item_1 : choice_item_2).worldPosition;
    return { x: x - 75, y: y - 75, width: 150, height: 150 };
  }

  /**
   * Makes a choice for the guide. Returns whether the choice was accepted. A wrong choice can be
   * accepted, too.
   */
  async execute(choiceNumber: number): Promise<boolean> {
    const item = this.items[choiceNumber === 1 ? 0 : 1];
    trackPuzzleProgress(this.guidedChoices + 1);
    const isTaken = item !== undefined && (await this.onIconClick(item));
    if (isTaken) this.guidedChoices++;
    return isTaken;
  }

  /**
   * Hides the choices and marks the problem, so that a tap on it shows them again. Does nothing if
   * the player has to choose now.
   */
  private async hideCurrentPuzzle(): Promise<void> {
    if (this.param.force || this.parts.top_mask.active || !this.isAsking) return;
    await this.hideRoomPuzzle();
    if (this.isValid()) this.showReopenButton();
  }

  /**
   * Hides the choices and shows the whole room again. Resolves after that, because nodes in the
   * room are in their places only then.
   */
  private async hideRoomPuzzle(): Promise<void> {
    this.hideChoices();
    this.parts.mask_button.node.active = false;
    const { page, puzzle } = this.param;
    if (puzzle.focusAnimation) await page.defocus(puzzle.focusAnimation.duration);
  }

  private hideChoices(): void {
    if (!this.isAsking) return;
    this.isAsking = false;
    const { choice_content: node } = this.parts;
    tweens.stopAllOf(node);
    tween(node)
      .to(0.15, { opacity: 0, scale: 0.9 }, { easing: 'sineIn' })
      .call(() => {
        node.active = false;
      })
      .start();
  }

  // ---- the player's choice ----

  /**
   * Returns whether the choice was accepted, after its animation has ended. A wrong choice can be
   * accepted, too.
   */
  private async onIconClick(item: RoomPuzzleViewChoiceItem): Promise<boolean> {
    const { param, parts } = this;
    const { puzzle, roomId } = param;
    // Taps are ignored while the result of an earlier choice is shown. `payAndSaveChoice` decides
    // whether the choice counts, and everything after it only shows the result.
    if (parts.top_mask.active || !this.isAsking) return false;
    if (this.wasChosenLast(item.isFine)) {
      tip('room_not_quite');
      return false;
    }
    const wasWrong = this.step === RoomPuzzleStep.ERROR;
    if (!roomPuzzles.payAndSaveChoice(puzzle.id, item.isFine, this.price)) {
      this.refreshPrice();
      return false;
    }
    this.step = item.isFine ? RoomPuzzleStep.SOLVED : RoomPuzzleStep.ERROR;
    parts.top_mask.active = true;
    item.showAsChosen();
    await timers.sleep(SUSPENSE);
    if (this.isValid()) item.showWhetherRight();
    await timers.sleep(SUSPENSE);
    if (this.isValid()) this.hideChoices();
    const { fineItem, failItem } = puzzle;
    const fromFail = wasWrong ? (fineItem.choiceAnimationsFromFail ?? []) : [];
    const right = fromFail.length > 0 ? fromFail : fineItem.choiceAnimations;
    await playAnimationsTogether(item.isFine ? right : failItem.choiceAnimations, roomId);
    if (!item.isFine) await Entry.require(PassRoomViewController).showMessage('room_not_quite');
    if (!this.isValid()) return true;
    parts.top_mask.active = false;
    if (item.isFine) {
      await this.hideRoomPuzzle();
      param.onSolved();
    } else await this.startRoomPuzzle();
    return true;
  }

  // ---- icons, prices and the marks of the problem ----

  private refreshPrice(): void {
    this.price = roomPuzzles.priceIfAffordable(this.param.puzzle.id);
    this.parts.price_note.active = this.price > 0 && !this.wasChosenLast(false);
    for (const item of this.items) item.setPrice(this.wasChosenLast(item.isFine) ? 0 : this.price);
  }

  /** Shows the pictures of the two choices when they are loaded, and what a choice costs. */
  private async fillChoices(): Promise<void> {
    const { roomId, puzzle } = this.param;
    const loading = RoomResourceLoader.roomLoaderWithId(roomId).loadPuzzleAtlas();
    const atlas = await loading.catch((error: unknown) => {
      Logger.warn("The icons of a puzzle can't be loaded:", error);
      return null;
    });
    for (const [index, item] of this.items.entries()) {
      const isFine = (index === 0) !== (puzzle.failForward ?? false);
      const icon = atlas?.frame(`puzzle_${puzzle.id}_${isFine ? 'right' : 'wrong'}`) ?? null;
      item.updateIcon(icon, isFine, this.wasChosenLast(isFine));
    }
    this.refreshPrice();
  }

  /**
   * Whether the player's last choice was the solution that `isFine` selects: the right one or the
   * wrong one. The same choice can't be repeated.
   */
  private wasChosenLast(isFine: boolean): boolean {
    return this.step === (isFine ? RoomPuzzleStep.SOLVED : RoomPuzzleStep.ERROR);
  }

  private async blinkAtProblem(): Promise<void> {
    const { puzzle_happen_tip: tip } = this.parts;
    if (this.step !== RoomPuzzleStep.UNSOLVED) return;
    uiSound.play(AudioPath.PUZZLE_SHOW);
    this.placeOverProblem(tip);
    tip.active = true;
    await Promise.all([blinkThenHide(tip), blinkBorder(this.param.puzzle, this.param.roomId)]);
    if (tip.isValid) tip.active = false;
  }

  private showReopenButton(): void {
    const { node } = this.parts.puzzle_touch_tip_button;
    this.placeOverProblem(node);
    node.active = true;
    node.scale = 1;
    this.pulse = tween(node)
      .to(0.8, { scale: 1.1 }, { easing: 'sineInOut' })
      .to(0.8, { scale: 0.95 }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }

  private placeOverProblem(node: Node): void {
    const { wrongNode } = this.param.puzzle;
    if (!wrongNode?.isValid) return;
    const { x, y } = this.node.toLocal(wrongNode.worldPosition);
    node.setPosition(x, y);
  }
}
