import { PropType } from '../../src/core/game-enum';
import { rewardsOfProps } from '../../src/player/reward-tables';
import { pbMsg } from '../../src/protocol/messages';
import { NetworkResponse } from '../../src/protocol/network-response';
import type { Explanation } from './feature';
import { Ledger, resource } from './ledger';
import { amountsOf } from './paying';

/**
 * Books each prize that the server pays once, whenever it comes: after a lost reply, with a later
 * save. All rankings and races share one book, because one's prize can look like a part of another's.
 */
export class SettlementBook {
  private readonly expected = new Map<string, Ledger>();
  /** What the server has put into the record, by the version that it made. */
  private readonly payments = new Map<number, readonly pbMsg.ResourceChange[]>();
  /** As they were booked: what is expected of a match can still change when it is over. */
  private booked: ReadonlyMap<string, Ledger> = new Map();
  private due = '';

  /** Returns whether the settlement is new. */
  expect(id: string, ...propsIds: string[]): boolean {
    const isNew = !this.expected.has(id);
    this.expected.set(id, Ledger.of(amountsOf(propsIds.flatMap((props) => rewardsOfProps(props)))));
    return isNew;
  }

  /** The server has just paid it, so it must be there when the move is over. */
  demand(id: string): void {
    this.due = id;
  }

  /** Only what the server has paid can come: the energy of a night is not a prize that still waits. */
  overhear(reply: Uint8Array): void {
    const message = pbMsg.NsMessage.decode(Buffer.from(Buffer.from(reply).toString(), 'base64'));
    for (const { content } of NetworkResponse.parseMessage(0, message).contents) {
      const { change } = content as { change?: pbMsg.UserDataChange | null };
      if (change) this.payments.set(change.version, change.changes);
    }
  }

  watch(): Explanation {
    const before = this.booked;
    return (open, move) => {
      const isDue = (id: string) => move !== null && id === this.due;
      const waiting = [...this.expected].filter(([id, prize]) => prize.size > 0 && !before.has(id));
      // What must be there goes first, and then a great prize before the small ones that fit into it.
      waiting.sort(([a, one], [b, other]) => +isDue(b) - +isDue(a) || sumOf(other) - sumOf(one));
      const booked = new Map(before);
      const paid = waiting.length > 0 ? this.paidBeyond(before) : new Ledger();
      for (const [id, prize] of waiting) {
        // One that came just before a kill is never seen to come, but keeps its payment from others.
        const isPaid = holds(paid, prize);
        if (isPaid) paid.explain(prize);
        const isThere = isPaid && holds(open, prize);
        if (!isThere && !isDue(id)) continue;
        open.explain(prize);
        booked.set(id, prize);
      }
      this.due = '';
      this.booked = booked;
    };
  }

  private paidBeyond(booked: ReadonlyMap<string, Ledger>): Ledger {
    const paid = new Ledger();
    for (const { itemType, itemId, changeAmount } of [...this.payments.values()].flat()) {
      paid.add(itemType === PropType.RESOURCE ? resource(Number(itemId)) : itemId, changeAmount);
    }
    for (const prize of booked.values()) paid.explain(prize);
    return paid;
  }
}

const holds = (ledger: Ledger, prize: Ledger): boolean =>
  [...prize].every(([name, amount]) => ledger.amount(name) >= amount);
const sumOf = (prize: Ledger): number => [...prize.values()].reduce((sum, one) => sum + one, 0);
