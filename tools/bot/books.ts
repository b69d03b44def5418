import { actCount } from '../../src/core/acts';
import type { BotFeature, Explanation, Move } from './feature';
import { type Amounts, Ledger } from './ledger';
import type { SettlementBook } from './settlements';
import type { World } from './world';

/** Milliseconds of play that the game may forget when it is killed. */
const MAX_UNSAVED_TIME = 1000;

/** What each feature has told, in the same order. Two states mostly differ in one or two of them. */
type Holdings = readonly (readonly (readonly [name: string, amount: number])[])[];

/** What the player had at one moment, and what may change it from there on. */
export interface Snapshot {
  readonly holdings: Holdings;
  readonly explanations: readonly (Explanation | undefined)[];
}

/** Every gain and loss needs a reason, or something was lost or paid twice. */
export class Books {
  private previous!: Snapshot;
  /** The state at the app's last complete save on the phone. */
  private saved!: Snapshot;
  /** The player's acts when they were noted last. */
  private notedActs = 0;
  /** When a change was first seen that is not saved, in the world's milliseconds. */
  private unsavedSince: number | null = null;

  private readonly holders: readonly BotFeature[];
  /** In the order in which they explain. */
  private readonly watchers: readonly Pick<BotFeature, 'watch'>[];

  constructor(
    features: readonly BotFeature[],
    settlements: SettlementBook,
    private readonly world: World,
  ) {
    this.holders = features.filter(({ holdings }) => holdings);
    const first = features.filter(({ explainsFirst }) => explainsFirst);
    const others = features.filter(({ explainsFirst }) => !explainsFirst);
    this.watchers = [settlements, ...first, ...others].filter((keeper) => keeper.watch);
  }

  /** What the player has now is taken on trust. */
  open(): void {
    this.noteSave();
    this.previous = this.saved;
    this.noteActs();
  }

  noteActs(): void {
    this.notedActs = actCount();
  }

  /** Something has counted as play since they were noted. */
  get hasActed(): boolean {
    return actCount() > this.notedActs;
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

  /** Returns what has changed since the last audit that neither time nor the move explains. */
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

  /** At a restart all is as in that state, but for what time has brought. */
  auditRestart(state: Snapshot): Ledger {
    this.previous = state;
    return this.audit();
  }

  /** The phone refuses to save. From now on the game has a second once more. */
  noteRefusedSave(): void {
    this.unsavedSince = this.world.now;
  }

  /** Returns what a kill would now forget, if that is more than the game promises. */
  findOverdueChanges(): Ledger {
    const unsaved = changeBetween(this.saved.holdings, this.previous.holdings);
    if (unsaved.size === 0) this.unsavedSince = null;
    else this.unsavedSince ??= this.world.now;
    const age = this.world.now - (this.unsavedSince ?? this.world.now);
    return age > MAX_UNSAVED_TIME ? unsaved : new Ledger();
  }

  takeSnapshot(holdings = this.holdings()): Snapshot {
    return { holdings, explanations: this.watchers.map((keeper) => keeper.watch?.()) };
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
