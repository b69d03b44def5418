import { ActivityManager } from '../../src/activities/activity-manager';
import { PropType } from '../../src/core/game-enum';
import { PlayerManager } from '../../src/player/player-manager';
import { rewardsOfProps } from '../../src/player/reward-tables';
import { type MessageClass, pbMsg } from '../../src/protocol/messages';
import type { NetworkResponsePart } from '../../src/protocol/network-response';
import type { Explanation } from './feature';
import { CANDY, cardHoldingName, jigsawHoldingName } from './holding-names';
import { type Amounts, Ledger, resourceName } from './ledger';
import { amountsInBooks } from './paying';

const { EnActivityType, EnMid } = pbMsg;

interface Claim {
  /** Type of the reply that must contain the change. */
  readonly reply: MessageClass;
  /**
   * The possible changes, of which exactly one must come. There are several only if the game can't
   * know the result.
   */
  readonly outcomes: readonly Ledger[];
  /**
   * Time in the bot's world, in milliseconds, by which an unclaimed prize must have come by mail.
   */
  mailedBy?: number;
}

/**
 * What the server has given to the player in one go, and the version of the record that it created
 * by doing so.
 */
export interface Gift {
  readonly version: number;
  readonly amounts: Ledger;
}

/**
 * Milliseconds from the end of a live event's run until the event has disappeared from the screen.
 */
const SHOWN_AFTER = 2 * 86_400_000;

/** Returns the prizes in these rows of the props table. */
export const prizesOf = (...propsIds: (string | undefined)[]): Amounts =>
  amountsInBooks(propsIds.flatMap((id) => rewardsOfProps(id ?? '')));

/**
 * Keeps account of all changes that the server makes in the player's record. Some feature must have
 * expected each change. A change must appear in the game exactly when the game continues from the
 * version that the server created with it: after the reply or, if the reply was lost, after a retry
 * or the next login.
 */
export class SettlementBook {
  /** Changes that are expected, but haven't come yet. The newest is the last one. */
  private readonly claims = new Map<string, Claim>();
  /**
   * Ids of the expected changes that the server has made and still remembers. A restored backup can
   * make it forget some.
   */
  madeChanges: ReadonlySet<string> = new Set<string>();
  /**
   * Changes that the server has made, by the version of the record that each of them created.
   * Changes that the app already had when it started are left out.
   */
  private payments = new Map<number, Gift>();
  private readonly unexpected = new Ledger();

  /**
   * Notes that the server must make a change, with one of these `outcomes`. Called before the
   * request is sent. Until the change has come, another call can correct the outcomes. Returns
   * whether the id is new.
   */
  expectChange(reply: MessageClass, changeId: string, ...outcomes: Amounts[]): boolean {
    if (this.madeChanges.has(changeId)) return false;
    const { mailedBy } = this.claims.get(changeId) ?? {};
    const isNew = !this.claims.delete(changeId);
    this.claims.set(changeId, { reply, outcomes: outcomes.map(Ledger.of), mailedBy });
    return isNew;
  }

  /**
   * Notes that the server must send the prize `changeId` by mail after the end of the run, unless
   * somebody claims it before.
   */
  expectMailAfterRun(changeId: string, runId: string): void {
    const claim = this.claims.get(changeId);
    const run = ActivityManager.instance.getActivityById(runId);
    if (claim && run) claim.mailedBy = run.endOpenTime * 1000 + SHOWN_AFTER;
  }

  noteMail(gifts: Amounts): void {
    const amounts = Ledger.of(gifts);
    const isIn = ({ mailedBy, outcomes }: Claim) =>
      mailedBy !== undefined && outcomes.some((one) => one.changeSince(amounts).size === 0);
    const [id] = [...this.claims].find(([, claim]) => isIn(claim)) ?? [];
    if (id !== undefined) this.claims.delete(id);
  }

  /**
   * Returns the ids of all prizes that should have come by mail by now, but haven't. Each id is
   * returned only once.
   */
  takeMissingMails(now: number): string[] {
    const late = [...this.claims].filter(([, { mailedBy = now, outcomes }]) => {
      return mailedBy < now && outcomes.every(({ size }) => size > 0);
    });
    for (const [id] of late) this.claims.delete(id);
    return late.map(([id]) => id);
  }

  /**
   * Accepts the latest unexpected changes. Called after taps that weren't meant to claim anything,
   * because no feature could expect their results.
   */
  forgetUnexpected(): void {
    this.unexpected.clear();
  }

  /** Whether the server has made this change. The game may not know that yet. */
  hasServerMade(changeId: string): boolean {
    return this.madeChanges.has(changeId);
  }

  /**
   * Called for every reply of the server, including replies that never reach the game and repeated
   * ones. Returns what the server has given to the player with the reply.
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

  /**
   * Called when the app starts again. `missingGifts` are the only gifts of the server that the
   * app's record doesn't contain yet.
   */
  noteAppStart(missingGifts: readonly Gift[]): void {
    this.payments = new Map(missingGifts.map((gift) => [gift.version, gift]));
  }

  /** Called when the server was restored from a backup. It may pay again what it has forgotten. */
  noteServerRestore(rememberedChanges: ReadonlySet<string> = new Set()): void {
    this.madeChanges = rememberedChanges;
    // The server may also have forgotten the races whose prizes it should send by mail.
    for (const claim of this.claims.values()) delete claim.mailedBy;
    // The restored server has forgotten the changes that the game doesn't know yet, so the game
    // will never hear of them.
    for (const version of this.payments.keys()) {
      if (version > knownServerVersion()) this.payments.delete(version);
    }
  }

  explainChangesFromNow(): Explanation {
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
      this.unexpected.add(`${EnMid[part.cmd]} gave (${amounts}) instead of (${due})`, 1);
      return;
    }
    this.claims.delete(id);
    this.madeChanges = new Set([...this.madeChanges, id]);
  }
}

/** Returns the newest version of the server's record that the game knows. */
export const knownServerVersion = (): number => PlayerManager.instance.userData.store.facts.base;

function nameOf({ activityType, itemType, itemId }: pbMsg.ResourceChange): string {
  if (activityType === EnActivityType.ACTIVITY_TYPE_MATCH_CARD) return cardHoldingName(itemId);
  if (activityType === EnActivityType.ACTIVITY_TYPE_JIGSAW) return jigsawHoldingName(itemType);
  if (activityType === EnActivityType.ACTIVITY_TYPE_CANDY) return CANDY;
  return itemType === PropType.RESOURCE ? resourceName(Number(itemId)) : itemId;
}
