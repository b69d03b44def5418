import { slot } from '../core/port';
import { faults, registered } from '../engine';
import type { RedDot } from './red-dot';
import { RedDotType } from './red-dot-type';

export { RedDotType };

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
  private static readonly dots = new Map<RedDotType, readonly RedDot[]>();

  /** Recomputes the dots that carry any of the types, each by all of its own types. */
  static sendRedDotRefresh(types: readonly RedDotType[]): void {
    const dots = new Set(types.flatMap((type) => RedDotManager.dotsOf(type)));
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
      const dots = RedDotManager.dotsOf(type);
      if (!dots.includes(redDot)) RedDotManager.dots.set(type, [...dots, redDot]);
    }
  }

  static unregisterRedDot(types: readonly RedDotType[], redDot: RedDot): void {
    for (const type of types) {
      const others = RedDotManager.dotsOf(type).filter((dot) => dot !== redDot);
      RedDotManager.dots.set(type, others);
    }
  }

  /** Of the first dot of that type. */
  static getRedDotActive(type: RedDotType): boolean {
    return RedDotManager.dotsOf(type)[0]?.node.active ?? false;
  }

  /** A dot may have been destroyed before it was ever on the screen. */
  private static dotsOf(type: RedDotType): readonly RedDot[] {
    return (RedDotManager.dots.get(type) ?? []).filter(({ isValid }) => isValid);
  }
}
