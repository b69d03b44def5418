import { createHash } from 'node:crypto';
import { outdatedText } from '../../src/protocol/envelope';
import { pbMsg } from '../../src/protocol/messages';
import { limits } from '../limits';
import { Documents } from '../store/documents';
import type { Transaction } from '../store/transaction';
import type { Player } from './player';
import { Refusal } from './refusal';

const { EnCode } = pbMsg;

/** A request, as far as it has to be known again. */
export interface LoggedRequest {
  readonly id: string;
  /** By the device's clock, which may be set to anything. */
  readonly time: number;
  /** Stands for the token that signed it. */
  readonly signer: string;
  /** Of its kind and body, which the signature doesn't cover. */
  readonly digest: string;
  /** Only of one that has changed something, and so must not run again. Most replies are empty. */
  readonly reply?: 'empty' | 'cached';
}

interface Stored {
  /** Oldest first. */
  requests: LoggedRequest[];
  /** By signer: requests from before this time have left the log, and none is taken any more. */
  notBefore: Record<string, number>;
  /** Key of the reply to the last login, until the player shows that it has arrived. */
  loginReply?: string;
}

const logs = new Documents<Stored>('requests');

/**
 * Tells a player's new requests from repeated ones, in bounded space: the newest are known by their
 * ids, all others by being older than these. So a request acts once however often it comes, and the
 * head of one that was overheard is good for nothing else.
 */
export class RequestLog {
  private constructor(
    private readonly transaction: Transaction,
    private readonly uid: string,
    private readonly stored: Stored,
  ) {}

  static async of(transaction: Transaction, uid: string): Promise<RequestLog> {
    const stored = (await logs.getIntact(transaction, uid)) ?? { requests: [], notBefore: {} };
    return new RequestLog(transaction, uid, stored);
  }

  /** Returns what is logged of a request that came before; refuses one that can't be honest. */
  check(request: LoggedRequest): LoggedRequest | undefined {
    const earlier = this.stored.requests.find(({ id }) => id === request.id);
    if (earlier && earlier.digest !== request.digest) throw usedId();
    const notBefore = this.stored.notBefore[request.signer] ?? -Infinity;
    if (earlier || request.time >= notBefore) return earlier;
    throw new Refusal(EnCode.CODE_INVALID_REQUEST, outdatedText(notBefore));
  }

  add(request: LoggedRequest, player: Player): void {
    const { stored } = this;
    const index = stored.requests.findIndex(({ id }) => id === request.id);
    if (index >= 0) {
      stored.requests[index] = request;
    } else {
      stored.requests.push(request);
      this.replaceLoginReply(undefined);
      this.trim(player);
    }
    logs.put(this.transaction, this.uid, stored);
  }

  /** A login's reply holds a token, so it is sent again only until the player's next request. */
  setLoginReply(key: string): void {
    this.replaceLoginReply(key);
    logs.put(this.transaction, this.uid, this.stored);
  }

  private replaceLoginReply(key: string | undefined): void {
    if (this.stored.loginReply) this.transaction.remove(this.stored.loginReply);
    this.stored.loginReply = key;
  }

  private trim(player: Player): void {
    const { requests } = this.stored;
    while (requests.length > limits.loggedRequests) {
      const [oldest, newest] = [requests[0]!, requests.at(-1)!];
      // More may follow within this second, and the time would not tell them from the oldest.
      const isBurst = oldest.time === newest.time;
      if (isBurst && requests.length <= limits.loggedRequests * BURST_FACTOR) return;
      requests.shift();
      this.refuseBefore(isBurst ? oldest.time : oldest.time + 1, oldest.signer, player);
      if (oldest.reply === 'cached') this.transaction.remove(replyKey(this.uid, oldest.id));
    }
  }

  private refuseBefore(time: number, signer: string, player: Player): void {
    const { notBefore } = this.stored;
    if (notBefore[signer] === undefined) {
      // Those with whose tokens the player can't sign any more make room.
      const signers = new Set(player.tokens.map(signerOf));
      for (const one in notBefore) if (!signers.has(one)) delete notBefore[one];
    }
    notBefore[signer] = Math.max(notBefore[signer] ?? time, time);
  }
}

/** The log grows to so many times its length for requests that all come within one second. */
const BURST_FACTOR = 4;

export function describeRequest(
  { msgId, cTime }: pbMsg.NcHead,
  { mid, body }: pbMsg.NcBody,
  token: string,
): LoggedRequest {
  return { id: msgId, time: cTime, signer: signerOf(token), digest: digestOf(`${mid}:`, body) };
}

export const usedId = (): Refusal =>
  new Refusal(EnCode.CODE_INVALID_REQUEST, 'The message id was used before.');

/** Where a reply is cached, for the case that it gets lost and the request comes again. */
export const replyKey = (uid: string, msgId: string): string => `reply!${uid}!${msgId}`;

const signerOf = (token: string): string => digestOf(token).slice(0, 8);

function digestOf(...parts: (string | Uint8Array)[]): string {
  const hash = createHash('sha256');
  for (const part of parts) hash.update(part);
  return hash.digest('base64url').slice(0, 16);
}
