import { player } from '../../board/model/ports';
import { FIRST_NPC, NPC_CHOICE_LEVEL, ThemeController } from '../../board/model/theme-controller';
import { Entry } from '../../core/entry';
import { random } from '../../engine';
import { PlayerPrefs } from '../../player/player-prefs';
import type { OrderKey } from '../base-task';

/**
 * Decides which NPC gives which order of a board. The device saves this, so that a restart doesn't
 * change the NPCs.
 */
export class NpcRoster {
  /** The name of each order's NPC, by the `markStr` of the order. */
  private readonly names: Map<OrderKey, string>;

  constructor(private readonly prefKey: string) {
    const pairs = PlayerPrefs.getString(prefKey, '').split(' ').filter(Boolean);
    this.names = new Map(pairs.map((pair) => pair.split('=') as [string, string]));
  }

  findOrAssignNpc(order: OrderKey): string {
    const known = this.names.get(order);
    const invited = invitedNpcs();
    // The player may have sent the NPC away while another board was on the screen.
    if (known && invited.includes(known)) return known;
    const name = pickNpc(invited, [...this.names.values()]);
    this.names.set(order, name);
    this.save();
    return name;
  }

  forgetOrdersExcept(orders: readonly OrderKey[]): void {
    const gone = [...this.names.keys()].filter((order) => !orders.includes(order));
    for (const order of gone) this.names.delete(order);
    if (gone.length > 0) this.save();
  }

  private save(): void {
    PlayerPrefs.setString(this.prefKey, [...this.names].map((pair) => pair.join('=')).join(' '));
  }
}

function invitedNpcs(): readonly string[] {
  if (player.level() < NPC_CHOICE_LEVEL) return [FIRST_NPC];
  return Entry.require(ThemeController).chosenNPCNames().filter(Boolean);
}

/** Returns a random NPC, if possible one without an order. */
function pickNpc(invited: readonly string[], busy: readonly string[]): string {
  const free = invited.filter((name) => !busy.includes(name));
  const candidates = free.length > 0 ? free : invited;
  return candidates[random.integerBetween(0, candidates.length - 1)] ?? FIRST_NPC;
}
