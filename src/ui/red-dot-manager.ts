import { slot } from '../core/port';
import { faults, registered } from '../engine';
import type { RedDot } from './red-dot';
import { RedDotType } from './red-dot-type';

export { RedDotType };

interface Registration {
  readonly redDot: RedDot;
  readonly id: string;
}

/** True: the player can take something there. News only ask for a look, and never as a red dot. */
export type Waiting = boolean | 'news';

/** What waits for the player, by the feature that owns the type. Without an owner: nothing. */
export const redDots = slot<Partial<Record<RedDotType, () => Waiting>>>('redDots', {
  [RedDotType.Unclaimed]: () => true,
  [RedDotType.ScratchRefresh]: () => true,
});

/**
 * Knows all red dots and when they show. Whether something waits for the player is stored nowhere:
 * the feature that owns a type works it out, and asks for a refresh after it changed something.
 */
@registered('RedDotManager')
export class RedDotManager {
  static readonly redDotMap = new Map<RedDotType, Registration[]>();

  /** Recomputes the dots that carry any of the types, each by all of its own types. */
  static sendRedDotRefresh(types: readonly RedDotType[]): void {
    const dots = new Set(types.flatMap((type) => RedDotManager.registrationsOf(type)).map(dotOf));
    for (const dot of dots) dot.resetShow();
  }

  static getIsShowByTypes(types: readonly RedDotType[]): boolean {
    return types.some((type) => RedDotManager.showFactor(type) === true);
  }

  static hasNews(types: readonly RedDotType[]): boolean {
    return types.some((type) => RedDotManager.showFactor(type) === 'news');
  }

  static showFactor(type: RedDotType): Waiting {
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

  /** Of the first dot of that type when no id is given. */
  static getRedDotActive(type: RedDotType, id?: string): boolean {
    return RedDotManager.find(type, id)?.isOn ?? false;
  }

  private static find(type: RedDotType, id?: string): RedDot | undefined {
    const entries = RedDotManager.registrationsOf(type);
    return entries.find((entry) => id === undefined || entry.id === id)?.redDot;
  }

  /** A dot may have been destroyed before it was ever on the screen. */
  private static registrationsOf(type: RedDotType): readonly Registration[] {
    return (RedDotManager.redDotMap.get(type) ?? []).filter(({ redDot }) => redDot.isValid);
  }
}

const dotOf = ({ redDot }: Registration): RedDot => redDot;
