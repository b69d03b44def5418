import { fade, Label, tween, tweens } from '../../../engine';
import { ChildView, pulseOnce } from '../../../ui';
import type { CandyRacer } from '../match-room-data';
import { showMedal, showRacer } from './racer-look';

/**
 * Shows a card for each racer, best first. The cards slide past each other when one racer overtakes
 * another.
 */
export class CandyRankPanel extends ChildView {
  /** The `x` position of the card for each place. */
  private columns: number[] = [];
  private readonly shown = new Map<number, Pick<CandyRacer, 'userId' | 'rankId'>>();
  /**
   * While this is true, the cards keep showing the old numbers of big rewards, because a new reward
   * may still be flying to the player's card.
   */
  isAwaitingPrize = false;

  protected override onInit(): void {
    this.columns = this.node.children.map(({ x }) => x);
  }

  showRacers(racers: readonly CandyRacer[]): void {
    fade(this.node, racers.length > 0);
    for (const racer of racers) {
      const { color, userId, rankId, flag } = racer;
      const card = this.node.children[color - 1];
      if (!card) continue;
      const before = this.shown.get(color);
      const x = this.columns[rankId - 1] ?? 0;
      this.shown.set(color, { userId, rankId });
      if (!this.isAwaitingPrize) card.child('flags').component(Label).string = String(flag);
      showMedal(card.child('medals'), rankId);
      if (before?.userId !== userId) {
        showRacer(card, racer);
        card.x = x;
      } else if (before.rankId !== rankId) {
        tweens.stopAllOf(card);
        tween(card).delay(0.4).to(0.45, { x }, { easing: 'backOut' }).start();
        pulseOnce(card.child('medals'));
      }
    }
  }
}
