import { player } from '../board/model/ports';
import { ThemeController } from '../board/model/theme-controller';
import { AssetsManager } from '../core/assets/assets-manager';
import { keptWithGame } from '../core/assets/kept-with-game';
import { Entry } from '../core/entry';
import { type Rig, random, type Skeleton } from '../engine';

/** The one who greets new players. */
const FIRST = 'NPC1';
/** Up to this level a single order is always theirs. */
const FIRST_LEVELS = 3;

/** Somebody of the lane who stands at a stall. */
export class TaskNPC {
  /** Nobody when it is empty. */
  name = '';

  constructor(private readonly skeleton: Skeleton) {}

  /** Rises from behind the counter as soon as the pictures are here. */
  async come(name: string): Promise<void> {
    this.name = name;
    this.skeleton.node.active = false;
    // Without any pictures the stall does its work alone.
    const rig = await rigOf(name).catch(() => rigOf(FIRST).catch(() => null));
    if (!rig || this.name !== name || !this.skeleton.isValid) return;
    this.skeleton.node.active = true;
    this.skeleton.data = rig;
    this.skeleton.play(0, 'Show');
  }

  /** Breathes and looks round. */
  stay(): void {
    this.play(random.next() < 0.7 ? 'NormalIdle1' : 'NormalIdle2');
  }

  hop(): void {
    this.play('Hop');
  }

  /** Is pleased, and ducks behind the counter. */
  leave(): void {
    this.name = '';
    if (!this.play('NormalIdle3')) return;
    this.skeleton.queue(0, 'Hide');
  }

  /** False while the pictures are on their way. */
  private play(animation: string): boolean {
    if (!this.skeleton.data) return false;
    this.skeleton.play(0, animation);
    return true;
  }
}

/** Loaded once and kept: they come and go all the time. */
const keptRigs = keptWithGame<Promise<Rig>>();

async function rigOf(name: string): Promise<Rig> {
  const rigs = keptRigs();
  const path = Entry.require(ThemeController).npcPathWithName(name);
  const rig = rigs.get(path) ?? AssetsManager.instance.loadSpineAsync(path);
  rigs.set(path, rig);
  rig.catch(() => rigs.delete(path));
  return rig;
}

/** Other neighbours were chosen, and those that were not may have been given back. */
export function forgetNeighbours(): void {
  keptRigs().clear();
}

/** Somebody who doesn't stand at another stall, as long as there is anybody. */
export function nextNeighbour(present: readonly string[]): string {
  if (present.length === 0 && player.level() <= FIRST_LEVELS) return FIRST;
  const chosen = Entry.getController(ThemeController)?.chosenNPCNames().filter(Boolean) ?? [];
  const free = chosen.filter((name) => !present.includes(name));
  const from = free.length > 0 ? free : chosen;
  return from[random.between(0, from.length - 1)] ?? FIRST;
}
