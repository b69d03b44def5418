import { CardState } from './card-define';

/** A card or a group of cards: first locked, then unlocked, and at last its reward is taken. */
export abstract class AlbumEntry {
  state = CardState.LOCKED;
  /** Its position: a card's in its group, a group's in its area. */
  index = 0;

  constructor(readonly id: string) {}

  isLocked(): boolean {
    return this.state === CardState.LOCKED;
  }
  isUnlocked(): boolean {
    return this.state === CardState.UNLOCK;
  }
  isRewarded(): boolean {
    return this.state === CardState.REWARD;
  }
}
