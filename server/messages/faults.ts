import { setTimeout as sleep } from 'node:timers/promises';
import type { pbMsg } from '../../src/protocol/messages';

export interface Fault {
  /** Limits the fault to requests with this message id. */
  readonly id?: pbMsg.EnMid;
  /** Number of requests that fail in this way; 1 if left out. */
  readonly times?: number;
  /** Seconds to wait before the request is handled. */
  readonly delay?: number;
  /** Refuses the request with this code and text. */
  readonly code?: pbMsg.EnCode;
  readonly text?: string;
  /** Breaks the connection, either before the request takes effect or after it. */
  readonly lost?: 'request' | 'reply';
}

/** Faults that tests cause on purpose. Each request gets the first fault that matches it. */
export class Faults {
  private waiting: { fault: Fault; left: number }[] = [];

  planFault(fault: Fault): void {
    this.waiting.push({ fault, left: fault.times ?? 1 });
  }

  cancelPlanned(): void {
    this.waiting = [];
  }

  async takeAfterDelay(id: number): Promise<Fault | undefined> {
    const met = this.waiting.find(({ fault }) => fault.id === undefined || fault.id === id);
    if (!met) return undefined;
    met.left--;
    this.waiting = this.waiting.filter(({ left }) => left > 0);
    if (met.fault.delay) await sleep(met.fault.delay * 1000);
    return met.fault;
  }
}
