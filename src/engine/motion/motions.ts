import type { Point } from '../base/geometry';
import type { Motion } from './steps';

/** Numbers of `T` that a tween can move, its inner objects' included. */
export type Goals<T> = {
  readonly [K in keyof T as T[K] extends (...args: never[]) => unknown ? never : K]?: T[K] extends
    | number
    | undefined
    ? number
    : T[K] extends object
      ? Goals<T[K]>
      : never;
};

interface Channel {
  readonly owner: Record<string, number>;
  readonly key: string;
  readonly goal: number;
  from: number;
  to: number;
}

/** Moves numbers of an object to their goals, or by them. */
export class Change implements Motion {
  private readonly channels: Channel[] = [];

  constructor(
    target: object,
    goals: object,
    private readonly relative: boolean,
  ) {
    this.add(target as Record<string, unknown>, goals);
  }

  begin(): void {
    for (const channel of this.channels) {
      channel.from = channel.owner[channel.key] as number;
      channel.to = this.relative ? channel.from + channel.goal : channel.goal;
    }
  }

  show(share: number): void {
    for (const { owner, key, from, to } of this.channels) {
      owner[key] = share === 1 ? to : from + (to - from) * share;
    }
  }

  private add(owner: Record<string, unknown>, goals: object): void {
    for (const [key, goal] of Object.entries(goals)) {
      const present = owner[key];
      if (typeof goal === 'number' && typeof present === 'number') {
        this.channels.push({ owner: owner as Channel['owner'], key, goal, from: 0, to: 0 });
      } else if (goal && typeof goal === 'object' && present && typeof present === 'object') {
        this.add(present as Record<string, unknown>, goal);
      } else {
        throw new Error(`A tween can't take "${key}" from ${present} to ${goal}.`);
      }
    }
  }
}

/** Follows a quadratic Bézier curve from where the target is. */
export class Curve implements Motion {
  private readonly start: Point = { x: 0, y: 0 };

  constructor(
    private readonly target: Point,
    private readonly control: Point,
    private readonly end: Point,
  ) {}

  begin(): void {
    this.start.x = this.target.x;
    this.start.y = this.target.y;
  }

  show(share: number): void {
    const { target, start, control, end } = this;
    const a = (1 - share) ** 2;
    const b = 2 * (1 - share) * share;
    const c = share ** 2;
    target.x = a * start.x + b * control.x + c * end.x;
    target.y = a * start.y + b * control.y + c * end.y;
  }
}
