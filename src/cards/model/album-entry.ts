import { CardState } from './card-define';

/**
 * A card or a group of cards. It is locked at first, then unlocked, and finally its reward is
 * claimed.
 */
export abstract class AlbumEntry {
  state = CardState.LOCKED;
  /** The position of a card in its group, or of a group in its chapter or season. */
  index = 0;

  constructor(readonly id: string) {}

  isLocked(): boolean {
    return this.state === CardState.LOCKED;
  }
  /** Whether the entry is unlocked and its reward hasn't been claimed yet. */
  isUnlocked(): boolean {
    return this.state === CardState.UNLOCK;
  }
  isRewarded(): boolean {
    return this.state === CardState.REWARD;
  }
}
