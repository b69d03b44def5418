import type { RandomGenerator } from '../../src/core/random-generator';
import { type FaultName, faultGroups } from './faults';
import { OFTEN, type Stage } from './faults/fault';
import type { Move } from './feature';
import type { Session } from './session';

/** How much more often a fault comes with a rare move than with a common one. */
const RARE = 6;
/** So many events of the story are told with a finding, of the seldom ones and of all others. */
const LATEST = 8;

interface Event {
  /** In the world's milliseconds; none for what comes at the end of the next sleep. */
  readonly time: number | null;
  readonly name: string;
  act(): unknown;
}

/** All that can go wrong round a game, by chance and at the worst moment. */
export class FaultInjector {
  private readonly groups;
  private readonly faults;
  /** What is still to happen. */
  private agenda: Event[] = [];
  private readonly story: { readonly text: string; readonly isSeldom: boolean }[] = [];

  constructor(
    private readonly session: Session,
    names: readonly FaultName[],
    private readonly random: RandomGenerator,
  ) {
    const below = (limit: number) => Math.floor(random.random() * limit);
    const stage: Stage = {
      session,
      below,
      oneOf: (choices) => choices[below(choices.length)]!,
      later: (seconds, name, act) => {
        this.agenda.push({ time: session.world.now + seconds * 1000, name, act });
      },
      atWaking: (name, act) => {
        this.agenda.push({ time: null, name, act });
      },
    };
    this.groups = names.map((name) => faultGroups[name](stage));
    this.faults = this.groups.flatMap(({ faults }) => faults);
  }

  /** Perhaps lets something go wrong for this move, and returns what. */
  async strike(move: Move): Promise<string | undefined> {
    const weight = this.session.tally.isRare(move.name) ? RARE : 1;
    let draw = this.random.random();
    for (const { name, odds, strike } of this.faults) {
      draw -= odds * weight;
      if (draw >= 0) continue;
      this.tell(`${name} ${(await strike()) ?? ''}`, odds < OFTEN);
      return name;
    }
    return undefined;
  }

  /** Lets happen what is due by now: between two moves, or while the player is away. */
  async meanwhile(): Promise<void> {
    const { now } = this.session.world;
    await this.carryOut(({ time }) => time !== null && time <= now);
    for (const group of this.groups) await group.watch?.();
  }

  /** The player is about to look at the game again. */
  wake(): Promise<void> {
    return this.carryOut(({ time }) => time === null);
  }

  private async carryOut(isDue: (event: Event) => boolean): Promise<void> {
    const due = this.agenda.filter(isDue);
    if (due.length === 0) return;
    this.agenda = this.agenda.filter((event) => !due.includes(event));
    for (const { name, act } of due) {
      this.session.tally.events.add(name, 1);
      this.tell(`${name} ${(await act()) ?? ''}`);
    }
  }

  explains(error: string): boolean {
    return this.groups.some((group) => group.explains?.(error));
  }

  /** The latest of all that went wrong, for whoever looks into a finding. */
  toString(): string {
    const latest = [true, false].flatMap((isSeldom) =>
      this.story.filter((event) => event.isSeldom === isSeldom).slice(-LATEST),
    );
    const events = this.story.filter((event) => latest.includes(event)).map(({ text }) => text);
    return ['What went wrong before:', ...events].join('\n  ');
  }

  private tell(event: string, isSeldom = true): void {
    const { world, played } = this.session;
    const [day, hour] = [Math.floor(world.days) + 1, world.hour];
    const minute = String(Math.floor((hour % 1) * 60)).padStart(2, '0');
    const time = `day ${day}, ${Math.floor(hour)}:${minute}, ${Math.round(played)} s played`;
    this.story.push({ text: `${time}: ${event}`.trimEnd(), isSeldom });
  }
}
