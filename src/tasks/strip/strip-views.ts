import type { Hook } from '../../core/port';
import { callSafely, type Node, timers, tween } from '../../engine';
import type { pbMsg } from '../../protocol/messages';
import { entranceOrder, type StripViewKind } from '../ports';
import { createHiddenPart, type LoadedPart, loadPart, RETRY_DELAY } from './lazy-part';
import type { StripHost, StripView } from './strip-view';

/** Seconds in which a view shrinks after its event has ended. */
const LEAVE = 0.14;

interface Entry {
  /** Resolves when the view is loaded, or when loading has failed. */
  loading?: Promise<void>;
  part?: LoadedPart<StripView>;
  view?: StripView;
}

/**
 * The views that features add at one end of the strip. A view is created when its kind becomes
 * valid, and removed when its kind is no longer valid.
 */
export class StripViews {
  /**
   * The views by their kinds, in the order in which the kinds became valid. Those that became valid
   * together are in the order of `entranceOrder`. How long a view takes to load doesn't matter.
   */
  private readonly entries = new Map<StripViewKind, Entry>();
  private retry = 0;

  constructor(
    private readonly kinds: Hook<StripViewKind>,
    private readonly strip: StripHost,
    private readonly parent: Node,
  ) {}

  get views(): StripView[] {
    return [...this.entries.values()].flatMap(({ view }) => view ?? []);
  }

  viewOf<V extends StripView>(kind: StripViewKind<V>): V | undefined {
    return this.entries.get(kind)?.view as V | undefined;
  }

  viewOfEvent(wanted: pbMsg.EnActivityType): StripView | undefined {
    return [...this.entries].find(([{ event }]) => event === wanted)?.[1].view;
  }

  /**
   * Creates the views that are valid now, and removes the others. Resolves when the new views are
   * loaded. If one fails to load, it is tried again later.
   */
  async updateFeatureViews(): Promise<void> {
    const valid = new Set<StripViewKind>();
    for (const kind of this.kinds.all) {
      callSafely(kind.prefab, () => kind.isValid(this.strip.boardType) && valid.add(kind));
    }
    const over = [...this.entries.keys()].filter((kind) => !valid.has(kind));
    for (const kind of over) this.remove(kind, true);
    // Close the gaps at once, so that no frame shows them.
    if (over.length > 0) this.strip.refresh();
    for (const kind of valid) {
      if (this.entries.has(kind)) continue;
      const entry: Entry = {};
      this.entries.set(kind, entry);
      entry.loading = this.create(kind, entry);
    }
    this.sortNewViews();
    await Promise.all([...this.entries.values()].map(({ loading }) => loading));
  }

  /**
   * Sorts the views after the last one that has appeared. Events that open at the same moment may
   * become valid one after the other, but the player hasn't seen any of these views yet.
   */
  private sortNewViews(): void {
    const entries = [...this.entries];
    const firstNew = entries.findLastIndex(([, { view }]) => view) + 1;
    const sorted = entries.slice(firstNew).sort(([one], [other]) => placeOf(one) - placeOf(other));
    for (const [kind, entry] of sorted) {
      this.entries.delete(kind);
      this.entries.set(kind, entry);
    }
  }

  vm_destroy(): void {
    timers.cancel(this.retry);
    for (const kind of this.entries.keys()) this.remove(kind);
  }

  private async create(kind: StripViewKind, entry: Entry): Promise<void> {
    const part = await loadPart(kind);
    if (this.entries.get(kind) !== entry) return part?.release();
    if (part) {
      entry.part = part;
      callSafely(kind.prefab, () => {
        entry.view = createHiddenPart(part, this.parent, this.strip);
      });
    } else {
      timers.cancel(this.retry);
      this.retry = timers.delay(RETRY_DELAY, () => void this.updateFeatureViews());
    }
    if (entry.view) this.strip.refresh();
    else this.remove(kind);
  }

  private remove(kind: StripViewKind, animated = false): void {
    const { view, part } = this.entries.get(kind) ?? {};
    this.entries.delete(kind);
    view?.vm_destroy();
    const free = () => {
      view?.node.destroy();
      part?.release();
    };
    if (!animated || !view?.node.activeInHierarchy) {
      free();
      return;
    }
    view.node.addTouchBlock();
    tween(view.node).to(LEAVE, { scale: 0.2 }, { easing: 'sineIn' }).start();
    // This timer also runs if the strip is destroyed meanwhile.
    timers.delay(LEAVE, free);
  }
}

const placeOf = ({ name }: StripViewKind): number =>
  name ? entranceOrder.indexOf(name) : entranceOrder.length;
