/*
 * Shows the savings on a card and chooses, when the bank changes, between a plain refresh and an
 * animation that can lead to the bank's window. `onBankProgressUpdate` makes that choice,
 * `playSaving` runs the animation, and `updateView` sets the final state. They share
 * `isAnimating`: while it is set, `updateView` does nothing, so a refresh can't overwrite the
 * number that is counting up.
 */
import { BoardController } from '../../board/model/board-controller';
import { tunables } from '../../config/tunables';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import { TickManager } from '../../core/tick-manager';
import { fade, Label, Node, ProgressBar, Skeleton, type Tween, tween, uiSound } from '../../engine';
import { StripView } from '../../tasks/strip/strip-view';
import { PLButton, preloadSounds } from '../../ui';
import { BankController } from './bank-controller';
import { type BankProgress, BankTriggerType } from './bank-define';
import { BankViewController } from './bank-view-controller';
import { flyDiamonds, getPigHitSpine, getPigSpine } from './pig';

/**
 * Seconds of each step: the strip scrolls to the card, diamonds fly there, the number counts up,
 * and a pause follows.
 */
const ARRIVAL_SECONDS = 0.35;
const FLIGHT_SECONDS = 0.65;
const COUNT_SECONDS = 0.8;
const END_SECONDS = 0.5;

const bank = () => BankController.instance;
const bankWindow = () => Entry.require(BankViewController);

/** The piggy bank's card at the end of the order strip. */
export class BankTaskView extends StripView {
  private readonly parts = this.needs({
    pig_spine: Skeleton,
    progress: ProgressBar,
    progress_text: Label,
    click_btn: PLButton,
    dot: Node,
  });
  /**
   * Time at which a full bank last asked to open its window. The bank asks again only after a
   * while.
   */
  private lastFullBankOpening = 0;
  private animation: Tween | null = null;

  protected override onInit(): void {
    preloadSounds(AudioPath.PACK_STAGE_CLAIM, AudioPath.PACK_STAGE_MOVE);
    this.parts.click_btn.onTouchEnd = () => bankWindow().displayView(BankTriggerType.TASK);
    this.addEventListener(EventName.BANK_PROGRESS_UPDATE, this.onBankProgressUpdate);
    this.updateView();
  }

  protected override onDestroy(): void {
    // Also prevents the last step from asking for the bank's window after the card is gone.
    this.animation?.stop();
  }

  override updateView(): void {
    if (this.isAnimating) return;
    const { pig_spine, dot } = this.parts;
    // Playing the same animation again on each refresh would start it over, so this happens only
    // when the pig needs a different one.
    if (pig_spine.animation !== getPigSpine()) pig_spine.play(0, getPigSpine(), true);
    fade(dot, bank().canTakeReward());
    this.showValue(bank().bankValue);
  }

  /**
   * Updates the card. After important progress, the card first shows how the savings grow, and then
   * the bank's window may open.
   */
  private onBankProgressUpdate(progress?: BankProgress): void {
    // Progress is missing when a gift was claimed or the first bank has started. A card that
    // belongs to another board than the current one only refreshes, too.
    if (!progress?.showWindow || this.boardType !== BoardController.curBoardType) {
      this.updateView();
      return;
    }
    if (!bank().isFull()) {
      // Lets the bank ask at once when it is next full, without waiting for the pause to pass.
      this.lastFullBankOpening = 0;
      // `CAN_BUY` also covers savings that have reached a gift below the amount that can be
      // bought.
      this.playSaving(progress, progress.showBankView ? BankTriggerType.CAN_BUY : null);
    } else if (TickManager.timestamp - this.lastFullBankOpening >= tunables.fullBankPause) {
      this.lastFullBankOpening = TickManager.timestamp;
      const { LIMIT, LIMIT_FIRST } = BankTriggerType;
      // The window's controller exempts `LIMIT_FIRST` from its daily limit but counts `LIMIT`, so
      // the first time must be told apart from later ones.
      this.playSaving(progress, progress.isFirstLimit ? LIMIT_FIRST : LIMIT);
    }
  }

  private playSaving(
    { savingValue: from, startPosition }: BankProgress,
    trigger: BankTriggerType | null,
  ): void {
    const { pig_spine } = this.parts;
    uiSound.play(AudioPath.PACK_STAGE_CLAIM);
    uiSound.play(AudioPath.PACK_STAGE_MOVE);
    // The replaced animation doesn't reach its last step, so its trigger is dropped and the new
    // one takes its place.
    this.animation?.stop();
    this.isAnimating = true;
    this.showValue(from);
    const steps = tween(this).delay(ARRIVAL_SECONDS);
    // An order for a bank that was already full adds nothing. The flight and the counting are then
    // left out, and the steps take 0.85 seconds instead of 2.3.
    if (from < bank().bankValue) {
      steps
        .call(() => {
          // The card may have been hidden while the strip was scrolling.
          if (this.isActive()) flyDiamonds(startPosition, pig_spine.node);
        })
        .delay(FLIGHT_SECONDS)
        .call(() => void pig_spine.playOnce(getPigHitSpine(), getPigSpine()))
        .animate(COUNT_SECONDS, (share) =>
          this.showValue(from + (bank().bankValue - from) * share),
        );
    }
    this.animation = steps
      .delay(END_SECONDS)
      .call(() => {
        // Has to be cleared first, because `updateView` would otherwise return at once and leave
        // the dot as it was.
        this.isAnimating = false;
        this.updateView();
        if (trigger !== null) bankWindow().tryAutoShowView(trigger);
      })
      .start();
  }

  /**
   * While the number counts up, `value` can be a fraction. The bar uses it as it is and the text
   * rounds it down: 37.5 of 150 fills a quarter of the bar and reads 37/150.
   */
  private showValue(value: number): void {
    const { limitScore } = bank();
    this.parts.progress.progress = value / limitScore;
    this.parts.progress_text.string = `${Math.floor(value)}/${limitScore}`;
  }
}
