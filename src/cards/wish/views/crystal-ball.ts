/*
 * Keeps the wished card hovering in the ball and plays the effects around it. onInit starts the
 * endless motions, and showWish then updates the card, the hint for no wish, the aura and the
 * pulse together. playMerge animates the same card node and aura, and leaves the aura enlarged
 * until showWish runs again.
 */
import { AudioPath } from '../../../core/audio-path';
import { fade, Node, type Tween, tween, tweens, uiSound } from '../../../engine';
import { ChildView } from '../../../ui';
import { SingleCardView } from '../../face/single-card-view';
import type { CardData } from '../../model/card-data';
import { Pulse } from './pulse';
import { shakeTween } from './shake';

/** The crystal ball in which the wished card floats. */
export class CrystalBall extends ChildView {
  private readonly parts = this.needs({
    card: Node,
    card_body: Node,
    no_wish: Node,
    aura: Node,
    mist: Node,
    whirl: Node,
  });
  private readonly face = this.addChildView(new SingleCardView());
  private pulse!: Pulse;
  private wish: CardData | undefined;
  private change: Tween | null = null;

  protected override onInit(): void {
    const { card, card_body, mist } = this.parts;
    this.face.bindNode(card_body);
    this.face.doNotShowTags();
    this.pulse = new Pulse(card, 1.05);
    tween(mist).by(24, { angle: -360 }).repeatForever().start();
    tween(card_body)
      .to(1.6, { y: 8 }, { easing: 'sineInOut' })
      .to(1.6, { y: -8 }, { easing: 'sineInOut' })
      .repeatForever()
      .start();
  }

  showWish(wish: CardData | undefined): void {
    const { card_body, no_wish, aura } = this.parts;
    // A different wish fades the old card out in 0.12 seconds, swaps the data while nothing is
    // visible and fades the new card in. Without an old card, the first step takes no time. An
    // unchanged wish only refreshes the face, unless a change is still running.
    if (wish !== this.wish) {
      this.change?.stop();
      this.change = tween(card_body)
        .to(this.wish ? 0.12 : 0, { opacity: 0 })
        .call(() => this.face.setData(wish))
        .to(0.15, { opacity: 255 })
        .start();
    } else if (!this.change?.isRunning) this.face.setData(wish);
    // Set only now, because the fade-out time above depends on the previous wish.
    this.wish = wish;
    fade(no_wish, !wish);
    this.pulse.isOn = !wish;
    tweens.stopAllOf(aura);
    tween(aura)
      .to(0.3, { opacity: wish ? 230 : 90, scale: 1 })
      .start();
  }

  /**
   * Plays the merge after the materials have flown into the crystal ball: the mist whirls, and the
   * wish trembles.
   */
  async playMerge(): Promise<void> {
    const { card, aura, whirl } = this.parts;
    uiSound.play(AudioPath.MERGE);
    await tween(this.node)
      .parallel(
        shakeTween(card, 18),
        tween(aura).to(1.1, { scale: 1.7, opacity: 255 }, { easing: 'sineIn' }),
        tween(whirl).by(1.1, { angle: -900 }, { easing: 'sineIn' }),
        tween(whirl).to(1.1, { opacity: 255 }, { easing: 'sineOut' }),
      )
      .call(() => {
        // Runs on its own, so playMerge finishes without waiting for the whirl to fade.
        tween(whirl).to(0.1, { opacity: 0 }).start();
      })
      .start().done;
  }
}
