import { FIRST_NPC, ThemeController } from '../../board/model/theme-controller';
import { AssetsManager } from '../../core/assets/assets-manager';
import { cachePerGame } from '../../core/assets/game-cache';
import { retryLoadWhileWanted } from '../../core/assets/load-while-wanted';
import { Entry } from '../../core/entry';
import { isPermanentFailure, type Rig, random, type Skeleton } from '../../engine';

/** The NPC on an order card. */
export class TaskNPC {
  /** Name of the NPC; empty after it has left the card. */
  name = '';

  constructor(private readonly skeleton: Skeleton) {}

  /**
   * Loads an NPC and lets it rise from behind the counter. If it can't be loaded, the game's first
   * NPC appears instead. After a network error, loading is tried again, and the right NPC replaces
   * the first one.
   */
  async show(name: string, outfit: number): Promise<void> {
    this.name = name;
    this.skeleton.node.active = false;
    const isWanted = () => this.name === name && this.skeleton.isValid;
    let isLate = false;
    const standIn = (error: unknown) => {
      isLate = !isPermanentFailure(error);
      return loadRig(FIRST_NPC);
    };
    // The card doesn't wait for its NPC: the player can already use it.
    const load = () => loadRig(name).catch(standIn);
    const first = await retryLoadWhileWanted(`The npc ${name}`, load, isWanted);
    if (!first) return;
    this.riseFromCounter(first, outfit);
    if (!isLate) return;
    const own = await retryLoadWhileWanted(`The npc ${name}`, () => loadRig(name), isWanted);
    if (!own || own === first) return;
    await this.skeleton.playOnce('Hide');
    if (isWanted()) this.riseFromCounter(own, outfit);
  }

  /** Lets the NPC breathe or look round. */
  playIdle(): void {
    this.playIfLoaded(random.next() < 0.7 ? 'NormalIdle1' : 'NormalIdle2');
  }

  hop(): void {
    this.playIfLoaded('Hop');
  }

  /** Lets the NPC look pleased and disappear behind the counter. */
  playCompleteAnim(): void {
    this.name = '';
    if (this.playIfLoaded('NormalIdle3')) this.skeleton.queue(0, 'Hide');
  }

  /**
   * Shows the NPC as it rises from behind the counter. `outfit` has no effect on an NPC with a
   * single outfit.
   */
  private riseFromCounter(rig: Rig, outfit: number): void {
    this.skeleton.node.active = true;
    this.skeleton.data = rig;
    this.skeleton.skin = String(outfit);
    this.skeleton.play(0, 'Show');
  }

  private playIfLoaded(animation: string): boolean {
    if (!this.skeleton.data) return false;
    this.skeleton.play(0, animation);
    return true;
  }
}

/** Loaded NPCs. They are kept because each new order may bring back any of them. */
const rigCache = cachePerGame<Promise<Rig>>();

async function loadRig(name: string): Promise<Rig> {
  const rigs = rigCache();
  const path = Entry.require(ThemeController).npcPathWithName(name);
  const rig = rigs.get(path) ?? AssetsManager.instance.loadSpineAsync(path);
  rigs.set(path, rig);
  rig.catch(() => rigs.delete(path));
  return rig;
}

/**
 * Forgets the loaded NPCs. Call this when the player has chosen other NPCs, because the previous
 * ones may have been released.
 */
export function clearNpcCache(): void {
  rigCache().clear();
}
