/*
 * Moves properties of a target a given share of the way from their present state to a goal. Both
 * motions work in two steps: rememberStart stores where the target is now, then show writes the
 * state for a share, where 0 is the start and 1 the goal. Calling show first would use the
 * placeholder start values.
 */
import type { Point } from '../base/geometry';
import { type Color, colorParts } from '../draw/color';
import type { Motion } from './steps';

/**
 * The properties of `T` that a tween can change: numbers and colours, including those of nested
 * objects.
 */
export type Goals<T> = {
  /**
   * Methods are dropped from the keys, and a property of another type, such as a boolean, gets the
   * goal type never.
   */
  readonly [K in keyof T as T[K] extends (...args: never[]) => unknown ? never : K]?: Goal<T[K]>;
};

type Goal<V> = V extends number
  ? number
  : V extends Color
    ? Color
    : V extends object
      ? Goals<V>
      : never;

/**
 * For a nested goal, `owner` is the nested object found at construction. If the target later gets
 * another object there, the old one is still the one that changes.
 */
interface Channel<V> {
  readonly owner: Record<string, V>;
  readonly key: string;
  readonly goal: V;
  from: V;
  to: V;
}

/**
 * Moves numbers and colours of an object to their goals. If `relative` is true, the goals of
 * numbers are added to their values at the start.
 */
export class Change implements Motion {
  private readonly numbers: Channel<number>[] = [];
  private readonly colors: Channel<Color>[] = [];

  constructor(
    target: object,
    goals: object,
    private readonly relative: boolean,
  ) {
    this.add(target, goals);
  }

  rememberStart(): void {
    for (const channel of this.numbers) {
      channel.from = channel.owner[channel.key] as number;
      // A relative goal of 5 on a value of 10 ends at 15; remembering the start again there makes
      // the next end 20.
      channel.to = this.relative ? channel.from + channel.goal : channel.goal;
    }
    for (const channel of this.colors) channel.from = channel.owner[channel.key] as Color;
  }

  show(share: number): void {
    for (const { owner, key, from, to } of this.numbers) {
      // A share above 1 overshoots: from 10 to 20, 1.1 gives 21. At exactly 1 the goal itself is
      // written, free of rounding errors.
      owner[key] = share === 1 ? to : from + (to - from) * share;
    }
    for (const { owner, key, from, to } of this.colors) {
      owner[key] = share === 1 ? to : mixColors(from, to, share);
    }
  }

  private add(target: object, goals: object): void {
    for (const [key, goal] of Object.entries(goals)) {
      const present = (target as Record<string, unknown>)[key];
      if (typeof present === 'number' && typeof goal === 'number') {
        const owner = target as Record<string, number>;
        this.numbers.push({ owner, key, goal, from: 0, to: 0 });
      } else if (typeof present === 'string' && typeof goal === 'string') {
        const owner = target as Record<string, Color>;
        this.colors.push({ owner, key, goal: goal as Color, from: '#', to: goal as Color });
      } else if (present && goal && typeof present === 'object' && typeof goal === 'object') {
        this.add(present, goal);
      } else {
        throw new Error(
          `A tween can't change "${key}" from ${present} to ${goal}: both must be numbers, or both colours.`,
        );
      }
    }
  }
}

function mixColors(from: Color, to: Color, share: number): Color {
  const [a, b] = [colorParts(from), colorParts(to)];
  // Clamping keeps an overshooting share within two hex digits: from 200 to 250, a share of 1.2
  // gives 260, which becomes ff.
  const part = (x: number, y: number): string =>
    Math.round(Math.min(Math.max(x + (y - x) * share, 0), 255))
      .toString(16)
      .padStart(2, '0');
  const rgb = [16, 8, 0].map((shift) => part((a.rgb >> shift) & 255, (b.rgb >> shift) & 255));
  return `#${rgb.join('')}${part(a.alpha * 255, b.alpha * 255)}`;
}

/** Moves the target along a quadratic Bézier curve that begins at its current position. */
export class Curve implements Motion {
  private readonly start: Point = { x: 0, y: 0 };

  constructor(
    private readonly target: Point,
    private readonly control: Point,
    private readonly end: Point,
  ) {}

  rememberStart(): void {
    // Copies the coordinates, because show overwrites the target that they come from.
    this.start.x = this.target.x;
    this.start.y = this.target.y;
  }

  show(share: number): void {
    const { target, start, control, end } = this;
    // The three weights add up to 1. At half way they are 0.25, 0.5 and 0.25, so the control point
    // pulls the curve without being reached.
    const a = (1 - share) ** 2;
    const b = 2 * (1 - share) * share;
    const c = share ** 2;
    target.x = a * start.x + b * control.x + c * end.x;
    target.y = a * start.y + b * control.y + c * end.y;
  }
}
