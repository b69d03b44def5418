import { FIRST_NPC, ThemeController } from '../../board/model/theme-controller';
import { AssetsManager } from '../../core/assets/assets-manager';
import { gameCache } from '../../core/assets/game-cache';
import { loadWhileWanted } from '../../core/assets/load-while-wanted';
import { Entry } from '../../core/entry';
import { isLost, type Rig, random, type Skeleton } from '../../engine';

/** The character who gives an order. */
export class TaskNPC {
  /** Empty when it has left. */
  name = '';

  constructor(private readonly skeleton: Skeleton) {}

  /** Rises from behind the counter as soon as it is loaded. The first npc stands in for one that is late. */
  async show(name: string, outfit: number): Promise<void> {
    this.name = name;
    this.skeleton.node.active = false;
    const isWanted = () => this.name === name && this.skeleton.isValid;
    let isLate = false;
    const standIn = (error: unknown) => {
      isLate = !isLost(error);
      return loadRig(FIRST_NPC);
    };
    // The card works without an npc, too.
    const load = () => loadRig(name).catch(standIn);
    const first = await loadWhileWanted(`The npc ${name}`, load, isWanted);
    if (!first) return;
    this.showFromCounter(first, outfit);
    if (!isLate) return;
    const own = await loadWhileWanted(`The npc ${name}`, () => loadRig(name), isWanted);
    if (!own || own === first) return;
    await this.skeleton.playOnce('Hide');
    if (isWanted()) this.showFromCounter(own, outfit);
  }

  /** Breathes and looks round. */
  playIdle(): void {
    this.play(random.next() < 0.7 ? 'NormalIdle1' : 'NormalIdle2');
  }

  hop(): void {
    this.play('Hop');
  }

  /** Is pleased, and ducks behind the counter. */
  playCompleteAnim(): void {
    this.name = '';
    if (this.play('NormalIdle3')) this.skeleton.queue(0, 'Hide');
  }

  /** Not every npc has several outfits. */
  private showFromCounter(rig: Rig, outfit: number): void {
    this.skeleton.node.active = true;
    this.skeleton.data = rig;
    this.skeleton.skin = String(outfit);
    this.skeleton.play(0, 'Show');
  }

  /** Returns false while it is still loading. */
  private play(animation: string): boolean {
    if (!this.skeleton.data) return false;
    this.skeleton.play(0, animation);
    return true;
  }
}

/** Npcs come and go all the time. */
const rigCache = gameCache<Promise<Rig>>();

async function loadRig(name: string): Promise<Rig> {
  const rigs = rigCache();
  const path = Entry.require(ThemeController).npcPathWithName(name);
  const rig = rigs.get(path) ?? AssetsManager.instance.loadSpineAsync(path);
  rigs.set(path, rig);
  rig.catch(() => rigs.delete(path));
  return rig;
}

/** For when the player has chosen other npcs: the former ones may have been released. */
export function clearNpcCache(): void {
  rigCache().clear();
}
