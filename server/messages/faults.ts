import { setTimeout as sleep } from 'node:timers/promises';
import type { pbMsg } from '../../src/protocol/messages';

export interface Fault {
  /** Hits only requests with this id. */
  readonly id?: pbMsg.EnMid;
  /** How many requests it hits; 1 when left out. */
  readonly times?: number;
  /** Seconds before the request is looked at. */
  readonly delay?: number;
  /** Refuses the request with this code and text. */
  readonly code?: pbMsg.EnCode;
  readonly text?: string;
  /** Cuts the connection: before the request takes effect, or after that. */
  readonly lost?: 'request' | 'reply';
}

/** What tests let go wrong. Each request meets the first fault that fits it. */
export class Faults {
  private waiting: { fault: Fault; left: number }[] = [];

  add(fault: Fault): void {
    this.waiting.push({ fault, left: fault.times ?? 1 });
  }

  clear(): void {
    this.waiting = [];
  }

  async take(id: number): Promise<Fault | undefined> {
    const met = this.waiting.find(({ fault }) => fault.id === undefined || fault.id === id);
    if (!met) return undefined;
    met.left--;
    this.waiting = this.waiting.filter(({ left }) => left > 0);
    if (met.fault.delay) await sleep(met.fault.delay * 1000);
    return met.fault;
  }
}
