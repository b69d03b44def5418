import { slot } from '../core/port';
import { faults, registered } from '../engine';
import type { RedDot } from './red-dot';
import { RedDotType } from './red-dot-type';

export { RedDotType };

interface Registration {
  readonly redDot: RedDot;
  readonly id: string;
}

/**
 * What waits for the player behind a button. True means that they can take something there, so a
 * red dot shows. 'news' means that there is only something new to look at, which never shows as a
 * red dot.
 */
export type RedDotState = boolean | 'news';

/**
 * One function for each type of red dot, which says whether something waits for the player. The
 * feature that owns the type provides it. Without a function, nothing waits.
 */
export const redDots = slot<Partial<Record<RedDotType, () => RedDotState>>>('redDots', {
  [RedDotType.Unclaimed]: () => true,
  [RedDotType.ScratchRefresh]: () => true,
});

/**
 * Knows all red dots and decides which of them show. Whether something waits for the player isn't
 * stored here: the feature that owns a type of dot works that out, and requests a refresh whenever
 * it has changed something.
 */
@registered('RedDotManager')
export class RedDotManager {
  static readonly redDotMap = new Map<RedDotType, Registration[]>();

  /**
   * Updates all red dots that have at least one of these types. A dot with several types checks all
   * of them.
   */
  static sendRedDotRefresh(types: readonly RedDotType[]): void {
    const dots = new Set(types.flatMap((type) => RedDotManager.registrationsOf(type)).map(dotOf));
    for (const dot of dots) dot.resetShow();
  }

  static getIsShowByTypes(types: readonly RedDotType[]): boolean {
    return types.some((type) => RedDotManager.showFactor(type) === true);
  }

  /**
   * Returns what waits for the player behind the buttons with this type of red dot. Returns false
   * if the type's function fails.
   */
  static showFactor(type: RedDotType): RedDotState {
    try {
      return redDots[type]?.() ?? false;
    } catch (error) {
      faults.report(error, `red dot ${RedDotType[type]}`);
      return false;
    }
  }

  // ---- the dots ----

  static registerRedDot(types: readonly RedDotType[], redDot: RedDot): void {
    for (const type of types) {
      const entries = RedDotManager.registrationsOf(type);
      if (type === RedDotType.None || entries.some((entry) => entry.redDot === redDot)) continue;
      const id = redDot.id || String(entries.length);
      RedDotManager.redDotMap.set(type, [...entries, { redDot, id }]);
    }
  }

  static unregisterRedDot(types: readonly RedDotType[], redDot: RedDot): void {
    for (const type of types) {
      const others = RedDotManager.registrationsOf(type).filter((entry) => entry.redDot !== redDot);
      if (others.length > 0) RedDotManager.redDotMap.set(type, others);
      else RedDotManager.redDotMap.delete(type);
    }
  }

  /**
   * Returns whether the dot with this type and id shows. Without `id`, the first dot of the type
   * counts.
   */
  static getRedDotActive(type: RedDotType, id?: string): boolean {
    return RedDotManager.find(type, id)?.isOn ?? false;
  }

  private static find(type: RedDotType, id?: string): RedDot | undefined {
    const entries = RedDotManager.registrationsOf(type);
    return entries.find((entry) => id === undefined || entry.id === id)?.redDot;
  }

  /**
   * Returns only the registrations of dots that still exist. A dot that was destroyed before it was
   * ever on the screen can't unregister itself.
   */
  private static registrationsOf(type: RedDotType): readonly Registration[] {
    return (RedDotManager.redDotMap.get(type) ?? []).filter(({ redDot }) => redDot.isValid);
  }
}

const dotOf = ({ redDot }: Registration): RedDot => redDot;
