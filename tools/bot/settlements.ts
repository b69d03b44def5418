import { ActivityManager } from '../../src/activities/activity-manager';
import { PropType } from '../../src/core/game-enum';
import { PlayerManager } from '../../src/player/player-manager';
import { rewardsOfProps } from '../../src/player/reward-tables';
import { type MessageClass, pbMsg } from '../../src/protocol/messages';
import type { NetworkResponsePart } from '../../src/protocol/network-response';
import type { Explanation } from './feature';
import { CANDY, card, jigsawPieceName } from './holding-names';
import { type Amounts, Ledger, resourceName } from './ledger';
import { amountsOf } from './paying';

const { EnActivityType, EnMid } = pbMsg;

interface Claim {
  /** The message that is to bring it. */
  readonly reply: MessageClass;
  /** One of them; several only where the game can't know the outcome. */
  readonly outcomes: readonly Ledger[];
  /** In the world's milliseconds: what nobody has claimed by then must come by mail. */
  mailedBy?: number;
}

/** What the server has given, and the version of the record that it made by that. */
export interface Gift {
  readonly version: number;
  readonly amounts: Ledger;
}

/** Milliseconds after the end of play in which a run leaves the screen. */
const SHOWN_AFTER = 2 * 86_400_000;

/** The prizes of these rows of the props table. */
export const prizesOf = (...propsIds: (string | undefined)[]): Amounts =>
  amountsOf(propsIds.flatMap((id) => rewardsOfProps(id ?? '')));

/**
 * The books of all that the server changes in the record. Each change must be one that a feature
 * expects, and must show in the game exactly when the game builds on the version that it made:
 * with the reply, or after a lost reply with a retry or the next login.
 */
export class SettlementBook {
  /** Those that are not paid, the newest last. */
  private readonly claims = new Map<string, Claim>();
  /** What the server knows to have paid. */
  paid: ReadonlySet<string> = new Set<string>();
  /** By their versions; those of this run of the app. */
  private payments = new Map<number, Gift>();
  private readonly unexpected = new Ledger();

  /** Before the request goes out; until it is paid, it may be put right. Returns whether it is new. */
  expectChange(reply: MessageClass, id: string, ...outcomes: Amounts[]): boolean {
    if (this.paid.has(id)) return false;
    const { mailedBy } = this.claims.get(id) ?? {};
    const isNew = !this.claims.delete(id);
    this.claims.set(id, { reply, outcomes: outcomes.map(Ledger.of), mailedBy });
    return isNew;
  }

  /** That run owes what is expected under that id, also when it ends before anybody claims it. */
  expectMailAfterRun(id: string, runId: string): void {
    const claim = this.claims.get(id);
    const run = ActivityManager.instance.getActivityById(runId);
    if (claim && run) claim.mailedBy = run.endOpenTime * 1000 + SHOWN_AFTER;
  }

  receiveMail(gifts: Amounts): void {
    const amounts = Ledger.of(gifts);
    const isIn = ({ mailedBy, outcomes }: Claim) =>
      mailedBy !== undefined && outcomes.some((one) => one.changeSince(amounts).size === 0);
    const [id] = [...this.claims].find(([, claim]) => isIn(claim)) ?? [];
    if (id !== undefined) this.claims.delete(id);
  }

  /** What should have come by mail by now. Each is told once. */
  takeMissingMails(now: number): string[] {
    const late = [...this.claims].filter(([, { mailedBy = now, outcomes }]) => {
      return mailedBy < now && outcomes.every(({ size }) => size > 0);
    });
    for (const [id] of late) this.claims.delete(id);
    return late.map(([id]) => id);
  }

  /** Nobody had meant to claim what came lately, so nothing was expected. */
  forgetUnexpected(): void {
    this.unexpected.clear();
  }

  /** On the server; the game may not have heard of it yet. */
  isPaid(id: string): boolean {
    return this.paid.has(id);
  }

  /**
   * Takes every reply of the server, also one that the game never gets, or gets again. Returns what it
   * gave.
   */
  noteReply(parts: readonly NetworkResponsePart[]): Gift | undefined {
    let gift: Gift | undefined;
    for (const part of parts) {
      const { change } = part.content as { change?: pbMsg.UserDataChange | null };
      if (!change) continue;
      const { version } = change;
      gift = this.payments.get(version);
      if (gift) continue;
      const amounts = Ledger.of(change.changes.map((one) => [nameOf(one), one.changeAmount]));
      gift = { version, amounts };
      this.payments.set(version, gift);
      this.matchClaim(part, amounts);
    }
    return gift;
  }

  /** The app starts again, with a record that lacks these only. */
  restart(gifts: readonly Gift[]): void {
    this.payments = new Map(gifts.map((gift) => [gift.version, gift]));
  }

  /** The server goes on from a backup, and may pay again what it has forgotten. */
  restore(paid: ReadonlySet<string> = new Set()): void {
    this.paid = paid;
    // What the game has not heard of by now, it never will.
    for (const version of this.payments.keys()) {
      if (version > knownServerVersion()) this.payments.delete(version);
    }
  }

  watch(): Explanation {
    const before = knownServerVersion();
    return (open) => {
      open.addAll(this.unexpected);
      const now = knownServerVersion();
      if (now === before) return;
      for (const { version, amounts } of this.payments.values()) {
        if (before < version && version <= now) open.explain(amounts);
      }
    };
  }

  private matchClaim(part: NetworkResponsePart, amounts: Ledger): void {
    const claims = [...this.claims].filter(([, { reply }]) => part.matches(reply)).reverse();
    const fits = (outcome: Ledger) => outcome.changeSince(amounts).size === 0;
    const [id] = claims.find(([, { outcomes }]) => outcomes.some(fits)) ?? [];
    if (id === undefined) {
      const due = claims[0]?.[1].outcomes.join(' or ') ?? 'nothing';
      this.unexpected.add(`${EnMid[part.cmd]} paid (${amounts}) where (${due}) was due`, 1);
      return;
    }
    this.claims.delete(id);
    this.paid = new Set([...this.paid, id]);
  }
}

/** The newest version of the server's record that the game has heard of. */
export const knownServerVersion = (): number => PlayerManager.instance.userData.store.facts.base;

function nameOf({ activityType, itemType, itemId }: pbMsg.ResourceChange): string {
  if (activityType === EnActivityType.ACTIVITY_TYPE_MATCH_CARD) return card(itemId);
  if (activityType === EnActivityType.ACTIVITY_TYPE_JIGSAW) return jigsawPieceName(itemType);
  if (activityType === EnActivityType.ACTIVITY_TYPE_CANDY) return CANDY;
  return itemType === PropType.RESOURCE ? resourceName(Number(itemId)) : itemId;
}
