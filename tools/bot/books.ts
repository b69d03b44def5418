import { actsSinceAppStart } from '../../src/core/acts';
import type { BotFeature, Explanation, Move } from './feature';
import { type Amounts, Ledger } from './ledger';
import type { SettlementBook } from './settlements';
import type { World } from './world';

/** Milliseconds of play that may be lost when the app is killed. */
const MAX_UNSAVED_TIME = 1000;

/**
 * What the player owns: one list for each feature, always in the same order. From one moment to the
 * next, usually only one or two of the lists change.
 */
type Holdings = readonly (readonly (readonly [name: string, amount: number])[])[];

/** What the player owned at one moment, and functions that explain later changes. */
export interface Snapshot {
  readonly holdings: Holdings;
  readonly explanations: readonly (Explanation | undefined)[];
}

/**
 * The player's books: the bot's own account of what the player must own. Every gain and loss needs
 * a reason; otherwise the game has lost something or paid it twice.
 */
export class Books {
  private previous!: Snapshot;
  /** The state at the latest complete save on the phone. */
  private saved!: Snapshot;
  /** Value of the game's counter of the player's acts at the latest call of `forgetActs`. */
  private forgottenActs = 0;
  /**
   * When the bot first saw a change that isn't saved yet, in the world's milliseconds. Null if
   * everything is saved.
   */
  private unsavedSince: number | null = null;

  private readonly holders: readonly BotFeature[];
  /**
   * Everything that can explain a change in what the player owns. The first in the list is asked
   * first.
   */
  private readonly explainers: readonly BotFeature[];

  constructor(
    features: readonly BotFeature[],
    settlements: SettlementBook,
    private readonly world: World,
  ) {
    this.holders = features.filter(({ holdings }) => holdings);
    const first = features.filter(({ explainsFirst }) => explainsFirst);
    const others = features.filter(({ explainsFirst }) => !explainsFirst);
    this.explainers = [settlements, ...first, ...others].filter(
      (explainer) => explainer.explainChangesFromNow,
    );
  }

  /** Starts the books with what the player owns now, without a check. */
  open(): void {
    this.noteSave();
    this.previous = this.saved;
    this.forgetActs();
  }

  forgetActs(): void {
    this.forgottenActs = actsSinceAppStart();
  }

  /** Whether the player has done something that counts as play since `forgetActs`. */
  get hasActed(): boolean {
    return actsSinceAppStart() > this.forgottenActs;
  }

  holdings(): Holdings {
    return this.holders.map((feature) => listOf(feature.holdings?.() ?? []));
  }

  changeSince(before: Holdings): Ledger {
    return changeBetween(before, this.holdings());
  }

  noteSave(): Snapshot {
    this.saved = this.takeSnapshot();
    this.unsavedSince = null;
    return this.saved;
  }

  /** Returns all changes since the previous audit that neither the move nor a feature explains. */
  audit(move: Move | null = null): Ledger {
    const { holdings, explanations } = this.previous;
    const now = this.holdings();
    const open = changeBetween(holdings, now);
    open.explain(move?.change ?? []);
    for (const explain of explanations) explain?.(open, move);
    const { names = [], least = 0, most = 0 } = move?.randomGains ?? {};
    if (open.explainGains(names, most) < least) open.add(`one of ${names.join('/')}`, -1);
    this.previous = this.takeSnapshot(now);
    return open;
  }

  /**
   * Returns how the restarted game differs from the state that it had to load. Changes that come
   * with time are left out.
   */
  auditRestart(state: Snapshot): Ledger {
    this.previous = state;
    return this.audit();
  }

  /** Gives the game a whole second again to save its changes. Called while the game can't save. */
  extendSaveDeadline(): void {
    this.unsavedSince = this.world.now;
  }

  /**
   * Returns the changes that would be lost if the app were killed now, but only if the game has
   * already had a second to save them.
   */
  findOverdueChanges(): Ledger {
    const unsaved = changeBetween(this.saved.holdings, this.previous.holdings);
    if (unsaved.size === 0) this.unsavedSince = null;
    else this.unsavedSince ??= this.world.now;
    const age = this.world.now - (this.unsavedSince ?? this.world.now);
    return age > MAX_UNSAVED_TIME ? unsaved : new Ledger();
  }

  takeSnapshot(holdings = this.holdings()): Snapshot {
    return {
      holdings,
      explanations: this.explainers.map((explainer) => explainer.explainChangesFromNow?.()),
    };
  }
}

const listOf = (amounts: Amounts): Holdings[number] =>
  Array.isArray(amounts) ? amounts : [...amounts];

function changeBetween(before: Holdings, after: Holdings): Ledger {
  const change = new Ledger();
  for (let at = 0; at < after.length; at++) {
    const [old = [], now = []] = [before[at], after[at]];
    if (!isSame(old, now)) change.explain(old).addAll(now);
  }
  return change;
}

function isSame(a: Holdings[number], b: Holdings[number]): boolean {
  if (a.length !== b.length) return false;
  for (let at = 0; at < a.length; at++) {
    const [one, other] = [a[at], b[at]];
    if (one?.[1] !== other?.[1] || one?.[0] !== other?.[0]) return false;
  }
  return true;
}
