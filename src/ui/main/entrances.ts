import type { RedDotType } from '../red-dot-type';

export type EntranceRole = 'jade' | 'honey' | 'sky' | 'rose' | 'grape' | 'mute';

/** An event's, offer's or feature's way in, at the edge of the room. */
export interface Entrance {
  readonly id: string;
  readonly side: 'left' | 'right';
  /** Lower ones stand higher; what doesn't fit is found in the drawer. */
  readonly order: number;
  readonly role: EntranceRole;
  /** Frame of the common atlas. */
  readonly icon: string;
  /** Key of its name. */
  readonly name: string;
  readonly redDots?: readonly RedDotType[];
  /** Seconds that are left; they stand in place of the name. */
  secondsLeft?(): number;
  /** Asked when levels or events change, and on `EventName.UPDATE_BUTTONS`. */
  isOpen(): boolean;
  open(): void;
}

const all = new Map<string, Entrance>();

/** Features add theirs when they start. */
export function addEntrance(entrance: Entrance): void {
  all.set(entrance.id, entrance);
}

export function removeEntrance(id: string): void {
  all.delete(id);
}

/** In how many places of each side they stand; the right one also has the drawer's button. */
const places = { left: 3, right: 2 } as const;

/** Those that are open now: at the two edges, and the rest. */
export function sortEntrances(): Record<'left' | 'right' | 'rest', Entrance[]> {
  const sorted = { left: [], right: [], rest: [] } as Record<'left' | 'right' | 'rest', Entrance[]>;
  for (const entrance of [...all.values()].sort((a, b) => a.order - b.order)) {
    const { side } = entrance;
    if (!entrance.isOpen()) continue;
    sorted[sorted[side].length < places[side] ? side : 'rest'].push(entrance);
  }
  return sorted;
}
