import { PropType } from '../../src/core/game-enum';
import { PlayerManager } from '../../src/player/player-manager';
import { rewardsOfProps } from '../../src/player/reward-tables';
import { type MessageClass, pbMsg } from '../../src/protocol/messages';
import { NetworkResponse, type NetworkResponsePart } from '../../src/protocol/network-response';
import type { Explanation } from './feature';
import { CANDY, card, piece } from './holding-names';
import { type Amounts, Ledger, resource } from './ledger';
import { amountsOf } from './paying';

const { EnActivityType, EnMid } = pbMsg;

interface Claim {
  /** The message that is to bring it. */
  readonly reply: MessageClass;
  /** One of them; several only where the game can't know the outcome. */
  readonly outcomes: readonly Ledger[];
}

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
  private readonly paid = new Set<string>();
  /** By the version of the record that each has made. */
  private readonly payments = new Map<number, Ledger>();
  private newestPayment = 0;
  private readonly unexpected = new Ledger();

  /** Before the request goes out; until it is paid, it may be put right. Returns whether it is new. */
  expect(reply: MessageClass, id: string, ...outcomes: Amounts[]): boolean {
    if (this.paid.has(id)) return false;
    const isNew = !this.claims.delete(id);
    this.claims.set(id, { reply, outcomes: outcomes.map(Ledger.of) });
    return isNew;
  }

  /** On the server; the game may not have heard of it yet. */
  isPaid(id: string): boolean {
    return this.paid.has(id);
  }

  /** Takes every reply of the server, also one that the game never gets, or gets again. */
  overhear(reply: Uint8Array): void {
    const message = pbMsg.NsMessage.decode(Buffer.from(Buffer.from(reply).toString(), 'base64'));
    // A login brings the whole record, which is long and pays nothing.
    message.bodies = message.bodies.filter(({ mid }) => mid !== pbMsg.EnMid.MID_NS_USER_DATA);
    for (const part of NetworkResponse.parseMessage(0, message).contents) {
      const { change } = part.content as { change?: pbMsg.UserDataChange | null };
      if (!change || this.payments.has(change.version)) continue;
      const amounts = Ledger.of(change.changes.map((one) => [nameOf(one), one.changeAmount]));
      this.payments.set(change.version, amounts);
      this.newestPayment = change.version;
      this.match(part, amounts);
    }
  }

  watch(): Explanation {
    const before = knownVersion();
    return (open) => {
      open.addAll(this.unexpected);
      if (this.newestPayment <= before) return;
      const now = knownVersion();
      for (const [version, amounts] of this.payments) {
        if (before < version && version <= now) open.explain(amounts);
      }
    };
  }

  private match(part: NetworkResponsePart, amounts: Ledger): void {
    const claims = [...this.claims].filter(([, { reply }]) => part.is(reply)).reverse();
    const fits = (outcome: Ledger) => outcome.since(amounts).size === 0;
    const [id] = claims.find(([, { outcomes }]) => outcomes.some(fits)) ?? [];
    if (id === undefined) {
      const due = claims[0]?.[1].outcomes.join(' or ') ?? 'nothing';
      this.unexpected.add(`${EnMid[part.cmd]} paid (${amounts}) where (${due}) was due`, 1);
      return;
    }
    this.claims.delete(id);
    this.paid.add(id);
  }
}

/** The newest version of the server's record that the game has heard of. */
const knownVersion = (): number => PlayerManager.instance.userData.store.facts.base;

function nameOf({ activityType, itemType, itemId }: pbMsg.ResourceChange): string {
  if (activityType === EnActivityType.ACTIVITY_TYPE_MATCH_CARD) return card(itemId);
  if (activityType === EnActivityType.ACTIVITY_TYPE_JIGSAW) return piece(itemType);
  if (activityType === EnActivityType.ACTIVITY_TYPE_CANDY) return CANDY;
  return itemType === PropType.RESOURCE ? resource(Number(itemId)) : itemId;
}
