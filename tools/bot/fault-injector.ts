import type { RandomGenerator } from '../../src/core/random-generator';
import { type FaultName, faultGroups } from './faults';
import { type FaultContext, OFTEN } from './faults/fault';
import type { Move } from './feature';
import type { Session } from './session';

/** A fault is this many times as likely with a rare move as with a common one. */
const RARE_MOVE_FACTOR = 6;
/**
 * When the bot finds a fault of the game, its report lists this many of the rare things that
 * happened before, and the same number of common ones.
 */
const MAX_STORY_EVENTS = 8;

type Moment = 'any' | 'playing' | 'waking';

interface Event {
  readonly moment: Moment;
  /** Earliest time of the event, in the world's milliseconds. */
  readonly time: number;
  readonly name: string;
  act(): unknown;
}

/** Makes things go wrong around the game, at random and at the worst moments. */
export class FaultInjector {
  private readonly groups;
  private readonly faults;
  /** Events that are planned, but haven't happened yet. */
  private agenda: Event[] = [];
  private readonly story: { readonly text: string; readonly isSeldom: boolean }[] = [];

  constructor(
    private readonly session: Session,
    names: readonly FaultName[],
    private readonly random: RandomGenerator,
  ) {
    const randomBelow = (limit: number) => Math.floor(random.random() * limit);
    const plan = (moment: Moment) => (seconds: number, name: string, act: () => unknown) => {
      this.agenda.push({ moment, time: session.world.now + seconds * 1000, name, act });
    };
    const context: FaultContext = {
      session,
      randomBelow,
      pickOne: (choices) => choices[randomBelow(choices.length)]!,
      schedule: plan('any'),
      scheduleWhilePlaying: plan('playing'),
      scheduleAtWakeUp: (name, act) => plan('waking')(0, name, act),
    };
    this.groups = names.map((name) => faultGroups[name](context));
    this.faults = this.groups.flatMap(({ faults }) => faults);
  }

  /**
   * Makes one fault happen during this move, or none, at random. Returns the fault's name, or
   * undefined if none happens.
   */
  async maybeStrike(move: Move): Promise<string | undefined> {
    const weight = this.session.tally.isRareMove(move.name) ? RARE_MOVE_FACTOR : 1;
    let draw = this.random.random();
    for (const { name, odds, strike } of this.faults) {
      draw -= odds * weight;
      if (draw >= 0) continue;
      this.addToStory(`${name} ${(await strike()) ?? ''}`, odds < OFTEN);
      return name;
    }
    return undefined;
  }

  /**
   * Runs all planned events that are due and that may happen at the current moment, such as between
   * two moves.
   */
  async runDueEvents(currentMoment: Moment = 'any'): Promise<void> {
    for (const group of this.groups) await group.backUpServerIfDue?.();
    const { now } = this.session.world;
    const isDue = ({ moment, time }: Event) =>
      time <= now && (moment === 'any' || moment === currentMoment);
    const due = this.agenda.filter(isDue);
    if (due.length === 0) return;
    this.agenda = this.agenda.filter((event) => !due.includes(event));
    for (const { name, act } of due) {
      this.session.tally.events.add(name, 1);
      this.addToStory(`${name} ${(await act()) ?? ''}`);
    }
  }

  isExpectedError(error: string): boolean {
    return this.groups.some((group) => group.isExpectedError?.(error));
  }

  /**
   * Lists what went wrong last, because that may be the cause of a fault that the bot has found in
   * the game.
   */
  toString(): string {
    const latest = [true, false].flatMap((isSeldom) =>
      this.story.filter((event) => event.isSeldom === isSeldom).slice(-MAX_STORY_EVENTS),
    );
    const events = this.story.filter((event) => latest.includes(event)).map(({ text }) => text);
    return ['What went wrong before:', ...events].join('\n  ');
  }

  private addToStory(event: string, isSeldom = true): void {
    const { world, secondsPlayed } = this.session;
    const [day, hour] = [Math.floor(world.days) + 1, world.hourOfDay];
    const minute = String(Math.floor((hour % 1) * 60)).padStart(2, '0');
    const time = `day ${day}, ${Math.floor(hour)}:${minute}, ${Math.round(secondsPlayed)} s played`;
    this.story.push({ text: `${time}: ${event}`.trimEnd(), isSeldom });
  }
}
