import { PlayerPrefs } from '../../player/player-prefs';
import type { CardGroupData } from './card-group-data';

const KEY = 'unseen_card_groups';

/**
 * The unlocked groups that still had their locks when the player last saw them. A card box or a
 * friend's card can unlock groups long before the player opens the album.
 */
export class UnseenUnlocks {
  private readonly ids = new Set<string>(PlayerPrefs.getString(KEY, '').match(/\S+/g));

  add(groups: readonly CardGroupData[]): void {
    for (const { id } of groups) this.ids.add(id);
    this.save();
  }

  has({ id }: CardGroupData): boolean {
    return this.ids.has(id);
  }

  /** Removes the group. Call this when the player sees its lock fall off. */
  remove({ id }: CardGroupData): void {
    if (this.ids.delete(id)) this.save();
  }

  private save(): void {
    PlayerPrefs.setString(KEY, [...this.ids].join(' '));
  }
}
