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

/** Everything that a request's handler can use. */
export interface Context {
  readonly head: pbMsg.NcHead;
  /**
   * Reads and changes what the server stores. The changes are stored before the reply is sent, or
   * not at all if the handler throws.
   */
  readonly transaction: Transaction;
  /** The current time, in seconds since 1970. */
  readonly now: number;
  /** Returns a random number in [0, 1). */
  readonly random: () => number;
  /**
   * Signs data that the game stores, so that the server can trust this data after a backup was
   * restored.
   */
  readonly sign: Sign;
  /** The design tables that ship with the game. */
  readonly tables: pbMsg.ClientConfig;
  /** The runs of all live events: those that have begun, and the next ones. */
  readonly calendar: RunBook;
  /** Counts the players who join each list of the rankings. Each player gets the next number. */
  readonly seats: Counters;
  /** Whether payments, videos and channel logins from stand-ins are accepted. */
  readonly standIns: boolean;
  /** The verifiers of all channels whose logins and payments this server can check. */
  readonly verifiers: Verifiers;
  /** Versions that an app store is currently reviewing, such as "ios:2.2.1". */
  readonly inReview: readonly string[];
  /**
   * Returns any player by id. Changes to this player are stored together with those of the request.
   */
  findPlayer(uid: string): Promise<Player | null>;
  /**
   * Returns the guest who has played in the sender's browser. A cookie identifies the guest, even
   * if the browser has deleted the data of the page.
   */
  findPlayerByCookie(): Promise<Player | null>;
  /**
   * Returns the player whose id is derived from this account, given as "{channel}!{id}". This may
   * find the account's player even if the store was restored from a backup and has forgotten the
   * account.
   */
  findPlayerByAccountId(account: string): Promise<Player | null>;
  /**
   * Creates a player for an account at a channel, given as "{channel}!{id}", or a guest if
   * `account` is left out. Refuses the request if too many new players have come from the sender's
   * address.
   */
  createPlayer(account?: string): Promise<Player>;
  /**
   * Gives the player a new token, unless `options` say otherwise, and returns all messages of the
   * reply to a login.
   */
  logIn(player: Player, options?: LoginOptions): Promise<object[]>;
  /** Deletes the player's account, including everything that the features have stored for it. */
  eraseAccount(player: Player): Promise<void>;
}

export interface LoginOptions {
  /**
   * Whether a player who signed the login with their current token keeps it. Otherwise, each login
   * replaces the token.
   */
  readonly keepsSession?: boolean;
}

export interface PlayerContext extends Context {
  readonly player: Player;
  /** The token that signed the request. */
  readonly token: string;
}

/**
 * The messages of the reply, each an instance of its message class. An empty reply means that the
 * request has succeeded.
 */
export type Reply = readonly object[] | Promise<readonly object[]>;

/**
 * The signature that a request needs: none, one by the player's newest token (`session`), or one by
 * any token of the player.
 */
export type Proof = 'nothing' | 'session' | 'player';

export interface Route {
  readonly id: number;
  readonly proof: Proof;
  handle(context: PlayerContext, body: Uint8Array): Reply;
}

/** Runs `work` in a transaction of its own, for changes that no player has requested. */
export type RunAsServer = <T>(work: (context: Context) => Promise<T>) => Promise<T>;

/** One part of the game's server. `features/index.ts` lists all of them. */
export interface Feature {
  readonly routes?: readonly Route[];
  /**
   * Called at each login. Returns further messages for the reply, and may add fields to `login`.
   */
  addToLoginReply?(context: Context, player: Player, login: pbMsg.NsUserLogin): Reply;
  /**
   * Called after each request that has changed the sender's record. `areas` contains only the
   * changed areas.
   */
  reconcileWithSave?(context: PlayerContext, areas: SavedAreas): Promise<void>;
  /**
   * Called after a start and when a day begins, while the first requests are being handled. Settles
   * whatever has ended for players who stay away, and removes its data. It may be interrupted, and
   * is then called again later.
   */
  runDailyMaintenance?(runAsServer: RunAsServer): Promise<void>;
  /**
   * Called when a player deletes their account. Removes the data that the feature has stored for
   * the player.
   */
  onErase?(context: Context, uid: string): void | Promise<void>;
}

/** The class of a request's message, or the message id of a request without a body. */
type RequestType<T extends object> = MessageClass<T> | pbMsg.EnMid;

/** Returns a route for requests of players who are logged in. */
export function playerRoute<T extends object>(
  type: RequestType<T>,
  handle: (context: PlayerContext, request: T) => Reply,
): Route {
  return route('session', type, handle);
}

/**
 * Returns a route for requests that need no login. If a player has signed the request anyway, the
 * context contains that `player`.
 */
export function publicRoute<T extends object>(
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
  const id = NetworkConverter.idOfClass(type);
  if (id === undefined)
    throw new Error(`${type.name} can't have a route, because it is not a request message.`);
  return { id, proof, handle: (context, body) => handle(context, decode(type, body)) };
}

function decode<T extends object>(messageClass: MessageClass<T>, body: Uint8Array): T {
  try {
    return messageClass.decode(body, limits.requestMessages);
  } catch (error) {
    throw new Refusal(pbMsg.EnCode.CODE_INVALID_REQUEST, (error as Error).message);
  }
}
