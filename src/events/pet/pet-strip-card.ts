/*
 * Runs the cat on the pass's strip card as a small state machine. Its state is `mood`, `bites` and
 * the running tween `motion`. `animateCat` replaces the running tween, and the new one ends in
 * `eatOrWait`, which takes the next bite or returns the cat to hungry. Landed points fill the
 * bowl, a delivered order interrupts with playing, and a timer makes a hungry cat beg. Food left
 * in `bites` is eaten after an interruption.
 */
import { CAT_BEGS_EVERY, CAT_BEGS_PER_MEOW } from '../../../content/tables/tunables';
import { AudioPath } from '../../core/audio-path';
import { EventName } from '../../core/event-name';
import { fade, Node, type Point, type Tween, tween } from '../../engine';
import { PassEntranceView } from '../../passcard/entrance/pass-strip-card';
import { passOf } from '../../passcard/model/pass-card-controller';
import { showBoughtOutfitParts } from '../../passcard/window/skin';
import { playSoundIfPageUncovered, preloadSounds, pulseOnce } from '../../ui';
import { eventPorts } from '../common/ports';

/**
 * These words must match the names of the nodes under `faces`, because `showMood` compares the
 * two.
 */
type Mood = 'hungry' | 'eating' | 'playing';

/**
 * The card of the cat's pass in the row of order cards. The cat begs when it is hungry, eats when
 * points arrive, and plays after one of its orders was delivered.
 */
export class PetEntrance extends PassEntranceView {
  protected readonly pass = passOf('pet');
  private readonly parts = this.needs({
    cat: Node,
    faces: Node,
    bowl: Node,
    food: Node,
  });
  private mood: Mood = 'hungry';
  private motion: Tween<Node> | null = null;
  /** Number of bites left in the bowl. */
  private bites = 0;
  /**
   * Counts performed begs, so that the meow comes at multiples of `CAT_BEGS_PER_MEOW`.
   */
  private begs = 0;

  protected override onInit(): void {
    super.onInit();
    preloadSounds(AudioPath.CAT_EAT, AudioPath.CAT_PLAY, AudioPath.CAT_HUNGER);
    this.addEventListener(EventName.PET_LIMIT_TASK_COMPLETE, this.animatePlaying);
    this.loopCall(CAT_BEGS_EVERY, CAT_BEGS_EVERY, () => this.animateBegging());
    // With `bites` still 0, this shows the hungry face and starts no tween.
    this.eatOrWait();
  }

  protected override onDestroy(): void {
    super.onDestroy();
    // A tween left running could still call `eatOrWait` on the destroyed card.
    this.motion?.stop();
  }

  override updateView(): void {
    super.updateView();
    showBoughtOutfitParts(this.parts.cat, 'pet');
  }

  protected override get landingPoint(): Point {
    return this.parts.bowl.worldPosition;
  }

  /** Fills the bowl. */
  protected override onPointLanded(): void {
    pulseOnce(this.parts.bowl);
    // Refills instead of adding: with three fish and one left, the count becomes 3, not 4.
    this.setBitesLeft(this.parts.food.children.length);
    // A cat that is eating or playing finds the new bites when its tween ends. Begging counts as
    // hungry, so a meal cuts it short.
    if (this.mood === 'hungry') this.eatOrWait();
  }

  private eatOrWait(): void {
    if (this.bites === 0) {
      this.showMood('hungry');
      return;
    }
    this.animateCat('eating', (cat) =>
      cat
        .to(0.2, { y: -16, angle: -10 })
        .call(() => {
          // The bite is taken at the bottom of the dip. If the tween is stopped before this step,
          // the fish stays in the bowl.
          this.setBitesLeft(this.bites - 1);
          playSoundIfPageUncovered(this, AudioPath.CAT_EAT);
        })
        .to(0.3, { y: 0, angle: 0 }, { easing: 'backOut' }),
    );
  }

  private animatePlaying(): void {
    playSoundIfPageUncovered(this, AudioPath.CAT_PLAY);
    this.animateCat('playing', (cat) =>
      cat
        .to(0.25, { y: 26, angle: 16 }, { easing: 'sineOut' })
        .to(0.25, { y: 0, angle: -12 }, { easing: 'sineIn' })
        .to(0.3, { angle: 0 }, { easing: 'backOut' }),
    );
  }

  private animateBegging(): void {
    if (this.mood !== 'hungry' || !this.isActive() || !eventPorts.isBoardWatched()) return;
    if (++this.begs % CAT_BEGS_PER_MEOW === 0) playSoundIfPageUncovered(this, AudioPath.CAT_HUNGER);
    this.animateCat('hungry', (cat) =>
      cat.to(0.2, { angle: 12 }).to(0.3, { angle: 0 }).markDecorative(),
    );
  }

  /**
   * Stopping the old tween also drops its final `eatOrWait`, so two chains don't compete for the
   * cat. The steps use absolute targets, which bring a cat that was stopped halfway back to rest.
   */
  private animateCat(mood: Mood, steps: (cat: Tween<Node>) => Tween<Node>): void {
    this.showMood(mood);
    this.motion?.stop();
    this.motion = steps(tween(this.parts.cat))
      .call(() => this.eatOrWait())
      .start();
  }

  private showMood(mood: Mood): void {
    this.mood = mood;
    for (const face of this.parts.faces.children) face.active = face.name === mood;
  }

  private setBitesLeft(bites: number): void {
    this.bites = bites;
    // Fish are shown from the front: with 2 bites, those at index 0 and 1 stay visible.
    for (const [index, fish] of this.parts.food.children.entries()) fade(fish, index < bites);
  }
}
