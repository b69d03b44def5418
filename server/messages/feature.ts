import { type MessageClass, pbMsg } from '../../src/protocol/messages';
import { NetworkConverter } from '../../src/protocol/network-converter';
import type { Player } from './player';
import { Refusal } from './refusal';
import type { Transaction } from './store';

/** What an answer can go by. */
export interface Ask {
  readonly head: pbMsg.NcHead;
  /** Stored before the reply leaves, or not at all when the answer fails. */
  readonly changes: Transaction;
  /** Seconds since 1970. */
  readonly now: number;
  /** Chance in [0, 1). */
  readonly random: () => number;
  /** All that the features have to say to a player who logs in. */
  greet(player: Player): Promise<object[]>;
}

export interface PlayerAsk extends Ask {
  readonly player: Player;
  /** Signed the request. */
  readonly token: string;
}

/** The messages that the reply brings, each made by its class. Without any it only says "done". */
export type Reply = readonly object[] | Promise<readonly object[]>;

/** What the asker has to show: nothing, the token of the session, or any token of the player. */
export type Proof = 'nothing' | 'session' | 'player';

export interface Answer {
  readonly id: number;
  readonly proof: Proof;
  run(ask: PlayerAsk, body: Uint8Array): Reply;
}

/** One part of the game, in a file of its own that `features/index.ts` lists. */
export interface Feature {
  readonly answers?: readonly Answer[];
  /** Adds messages to the reply of every login. */
  greet?(ask: Ask, player: Player): Reply;
}

/** The class of a request, or the id of one that has no body. */
type Asked<T extends object> = MessageClass<T> | pbMsg.EnMid;

/** Answers a player who is logged in. */
export function forPlayer<T extends object>(
  asked: Asked<T>,
  run: (ask: PlayerAsk, request: T) => Reply,
): Answer {
  return answer('session', asked, run);
}

export function forEveryone<T extends object>(
  asked: Asked<T>,
  run: (ask: Ask, request: T) => Reply,
): Answer {
  return answer('nothing', asked, run);
}

export function answer<T extends object>(
  proof: Proof,
  asked: Asked<T>,
  run: (ask: PlayerAsk, request: T) => Reply,
): Answer {
  if (typeof asked === 'number') return { id: asked, proof, run: (ask) => run(ask, {} as T) };
  const id = NetworkConverter.idOf(asked);
  if (id === undefined) throw new Error(`Nothing is asked with ${asked.name}.`);
  return { id, proof, run: (ask, body) => run(ask, decode(asked, body)) };
}

function decode<T extends object>(messageClass: MessageClass<T>, body: Uint8Array): T {
  try {
    return messageClass.decode(body);
  } catch {
    throw new Refusal(pbMsg.EnCode.CODE_INVALID_REQUEST);
  }
}
