import { type MessageClass, pbMsg } from '../../src/protocol/messages';
import { NetworkConverter } from '../../src/protocol/network-converter';
import type { Verifiers } from '../channels/verifier';
import type { Counters } from '../counters';
import { limits } from '../limits';
import type { RunBook } from '../run-book';
import type { Transaction } from '../store/transaction';
import type { Player, SavedAreas } from './player';
import { Refusal } from './refusal';
import type { Sign } from './sign';

/** What a handler can go by. */
export interface Context {
  readonly head: pbMsg.NcHead;
  /** Stored before the reply leaves, or not at all when the handler throws. */
  readonly transaction: Transaction;
  /** Seconds since 1970. */
  readonly now: number;
  /** Chance in [0, 1). */
  readonly random: () => number;
  /** What the game keeps with this signature, the server believes after a backup was restored. */
  readonly sign: Sign;
  /** The design tables that ship with the game. */
  readonly tables: pbMsg.ClientConfig;
  /** The runs of all activities: those that have begun, and the next ones. */
  readonly calendar: RunBook;
  /** Of the rankings: who comes gets the next one of a list. */
  readonly seats: Counters;
  /** Whether the word of a stand-in (a payment, a video, a channel's login) counts. */
  readonly standIns: boolean;
  /** The channels whose word on a login or a payment this server can check. */
  readonly verifiers: Verifiers;
  /** The versions that an app store is looking at, as "ios:2.2.1". */
  readonly inReview: readonly string[];
  /** Any player, whose changes are stored with the rest of this request. */
  findPlayer(uid: string): Promise<Player | null>;
  /** The guest who has played in the sender's browser, whatever its pages have stored. */
  findGuest(): Promise<Player | null>;
  /** Whoever has the id that a new player of that account would get. */
  findPlayerByAccountId(account: string): Promise<Player | null>;
  /**
   * For an account at a channel, named "{channel}!{id}", or for a guest. Refuses when too many new
   * players have come from the sender's address.
   */
  createPlayer(account?: string): Promise<Player>;
  /** Gives the player a new token, and returns all messages of the reply to a login. */
  logIn(player: Player, options?: LoginOptions): Promise<object[]>;
  /** Deletes the account, with all that the features keep of it. */
  erase(player: Player): Promise<void>;
}

export interface LoginOptions {
  /** A sender who has signed with this player's newest token goes on with it. */
  readonly keepsSession?: boolean;
}

export interface PlayerContext extends Context {
  readonly player: Player;
  /** Signed the request. */
  readonly token: string;
}

/** The messages that the reply brings, each made by its class. Without any it only says "done". */
export type Reply = readonly object[] | Promise<readonly object[]>;

/** What must have signed a request: nothing, the newest token, or any token of the player. */
export type Proof = 'nothing' | 'session' | 'player';

export interface Route {
  readonly id: number;
  readonly proof: Proof;
  handle(context: PlayerContext, body: Uint8Array): Reply;
}

/** A transaction of its own, for what no player has asked for. */
export type RunAsServer = <T>(work: (context: Context) => Promise<T>) => Promise<T>;

/** One part of the game, in a file of its own that `features/index.ts` lists. */
export interface Feature {
  readonly routes?: readonly Route[];
  /** Adds messages to the reply of every login, and may fill in more of `login`. */
  onLogin?(context: Context, player: Player, login: pbMsg.NsUserLogin): Reply;
  /** After every request that wrote to the sender's record; `areas` holds only what it wrote. */
  onSaved?(context: PlayerContext, areas: SavedAreas): Promise<void>;
  /**
   * Beside the first requests of each day: settles what is over for players who stay away, and
   * removes what was kept for it. It may be cut short, and then begins again.
   */
  onNewDay?(runAsServer: RunAsServer): Promise<void>;
  /** The player has deleted the account: removes what the feature keeps of them. */
  onErase?(context: Context, uid: string): void | Promise<void>;
}

/** The class of a request, or the id of one that has no body. */
type RequestType<T extends object> = MessageClass<T> | pbMsg.EnMid;

/** Handles a request of a player who is logged in. */
export function forPlayer<T extends object>(
  type: RequestType<T>,
  handle: (context: PlayerContext, request: T) => Reply,
): Route {
  return route('session', type, handle);
}

/** Handles a request that needs no login. It has a `player` when one has signed it all the same. */
export function forEveryone<T extends object>(
  type: RequestType<T>,
  handle: (context: Context & { readonly player?: Player }, request: T) => Reply,
): Route {
  return route('nothing', type, handle);
}

export function route<T extends object>(
  proof: Proof,
  type: RequestType<T>,
  handle: (context: PlayerContext, request: T) => Reply,
): Route {
  if (typeof type === 'number') {
    return { id: type, proof, handle: (context) => handle(context, {} as T) };
  }
  const id = NetworkConverter.idOf(type);
  if (id === undefined) throw new Error(`${type.name} is no request.`);
  return { id, proof, handle: (context, body) => handle(context, decode(type, body)) };
}

function decode<T extends object>(messageClass: MessageClass<T>, body: Uint8Array): T {
  try {
    return messageClass.decode(body, limits.requestMessages);
  } catch (error) {
    throw new Refusal(pbMsg.EnCode.CODE_INVALID_REQUEST, (error as Error).message);
  }
}
