import { Writer } from 'protobufjs/minimal.js';
import { pbMsg } from '../../src/protocol/messages';
import { NetworkConverter } from '../../src/protocol/network-converter';
import { oldestSupportedRelease, pbVersion } from '../../src/protocol/release';
import type { Transaction } from '../store/transaction';
import type { Context, Feature, LoginOptions, PlayerContext, Route } from './feature';
import type { GuestCookie } from './guest-cookie';
import type { GuestQuota } from './guest-quota';
import type { Player } from './player';
import type { Players } from './players';
import { encodeAndLogFailure, Refusal } from './refusal';
import { ReplyLog, readReply, replyKey } from './reply-log';

const { EnCode } = pbMsg;

export interface Request {
  readonly head: pbMsg.NcHead;
  readonly body: pbMsg.NcBody;
  /** Network address of the sender. */
  readonly address: string;
  /**
   * The guest who has played in the browser that sends the request, according to the browser's
   * cookie.
   */
  readonly cookie?: GuestCookie | null;
}

/** Parts of the server that all requests share. */
export interface Services
  extends Pick<
    Context,
    'calendar' | 'seats' | 'random' | 'sign' | 'standIns' | 'verifiers' | 'inReview'
  > {
  readonly features: readonly Feature[];
  readonly routes: ReadonlyMap<number, Route>;
  readonly guests: GuestQuota;
  readonly players: Players;
  readonly tables: () => pbMsg.ClientConfig;
}

/** The player who signed a request, and the token that they used. */
interface Signer extends Pick<PlayerContext, 'player' | 'token'> {
  /** Whether the token belongs to the player's latest login. */
  readonly isLatestSession: boolean;
  readonly replies: ReplyLog;
}

/**
 * Handles one request in one transaction. A repeated request gets its stored reply and changes
 * nothing.
 */
export class Exchange {
  private readonly players = new Map<string, Promise<Player | null>>();
  /** The replies to the player who logs in with this request. */
  private loggedIn: ReplyLog | null = null;

  constructor(
    private readonly services: Services,
    private readonly request: Request,
    private readonly transaction: Transaction,
    private readonly now: number,
  ) {}

  /** Returns the bodies of the reply. If the request is refused, they contain the refusal. */
  async handleOnce(): Promise<pbMsg.NsBody[]> {
    const { head, body } = this.request;
    const sender = await this.findOrRecoverSender();
    const signer = sender && (await this.checkSignature(sender));
    const key = replyKey(signer ? head.uid : '', head.msgId);
    const isRepeated = signer?.replies.hasEmptyReply(head.msgId);
    const earlier = isRepeated ? [] : await readReply(this.transaction, key);
    if (earlier) return earlier;

    const isKnown = sender !== null && !sender.isErased;
    const bodies = await this.handle(signer, isKnown).catch((error: unknown) => {
      if (this.transaction.hasConflict) throw error;
      this.transaction.rollback();
      this.loggedIn = null;
      return [encodeAndLogFailure(body.mid, error)];
    });
    this.storeReply(signer, key, bodies);
    return bodies;
  }

  private storeReply(signer: Signer | null, key: string, bodies: pbMsg.NsBody[]): void {
    const { transaction, loggedIn } = this;
    const { msgId } = this.request.head;
    const hasActed = transaction.writes.size > 0;
    if (signer?.isLatestSession) signer.replies.deleteLoginReply();
    if (loggedIn) {
      loggedIn.addLogin(msgId, key);
    } else if (signer && hasActed) {
      signer.replies.add(msgId, bodies.length > 0 ? 'cached' : 'empty');
    } else {
      return;
    }
    if (bodies.length > 0) transaction.write(key, pbMsg.NsMessage.encode({ bodies }));
  }

  private async handle(signer: Signer | null, isSenderKnown: boolean): Promise<pbMsg.NsBody[]> {
    const { head, body } = this.request;
    if (head.vPb < pbVersion || head.vCode < oldestSupportedRelease) {
      throw new Refusal(EnCode.CODE_INVALID_PB_VERSION);
    }
    const route = this.services.routes.get(body.mid);
    if (!route) throw new Refusal(EnCode.CODE_INVALID_PROTOCOL);
    if (route.proof !== 'nothing') {
      if (!isSenderKnown) throw new Refusal(EnCode.CODE_INVALID_USER);
      const isProven = signer && (route.proof === 'player' || signer.isLatestSession);
      if (!isProven) throw new Refusal(EnCode.CODE_INVALID_TOKEN);
    }
    // If a route needs no signature, `player` and `token` may be missing. The types of such routes
    // allow for that.
    const { player, token } = signer ?? {};
    const context = Object.assign(this.createHandlerContext(signer), {
      player,
      token,
    }) as PlayerContext;
    const reply = await route.handle(context, body.body);
    const areas = player?.savedAreas;
    if (areas) {
      for (const feature of this.services.features)
        await feature.reconcileWithSave?.(context, areas);
    }
    return reply.map(toBody);
  }

  createHandlerContext(signer: Signer | null): Context {
    const { calendar, seats, random, sign, standIns, verifiers, inReview, tables } = this.services;
    const context: Context = {
      head: this.request.head,
      transaction: this.transaction,
      now: this.now,
      random,
      sign,
      standIns,
      verifiers,
      inReview,
      calendar,
      seats,
      get tables(): pbMsg.ClientConfig {
        return tables();
      },
      findPlayer: (uid) => this.findPlayer(uid),
      findPlayerByCookie: () => this.findPlayerByCookie(),
      findPlayerByAccountId: (account) =>
        this.findPlayer(this.services.players.accountUid(account)),
      createPlayer: (account) => this.createPlayer(account),
      logIn: (player, options) => this.logIn(context, player, signer, options),
      eraseAccount: (player) => this.eraseAccount(context, player),
    };
    return context;
  }

  private async checkSignature(player: Player): Promise<Signer | null> {
    const token = player.tokenThatSigned(this.request.head);
    if (!token) return null;
    const replies = await ReplyLog.load(this.transaction, player.uid);
    return { player, token, isLatestSession: token === player.token, replies };
  }

  private async findOrRecoverSender(): Promise<Player | null> {
    const { head } = this.request;
    const known = await this.findPlayer(head.uid);
    if (known) return known;
    const lost = this.services.players.recoverLost(this.transaction, head);
    this.players.set(head.uid, Promise.resolve(lost));
    return lost;
  }

  /**
   * Returns the same object each time, because two objects for one player would overwrite each
   * other's changes.
   */
  private findPlayer(uid: string): Promise<Player | null> {
    const found = this.players.get(uid) ?? this.services.players.find(this.transaction, uid);
    this.players.set(uid, found);
    return found;
  }

  private async findPlayerByCookie(): Promise<Player | null> {
    const { cookie } = this.request;
    const player = cookie && (await this.findPlayer(cookie.uid));
    return player?.hasRecoveryToken(cookie?.token ?? '') ? player : null;
  }

  private async createPlayer(account?: string): Promise<Player> {
    if (!this.services.guests.tryAdmitNewPlayer(this.request.address, this.now)) {
      throw new Refusal(EnCode.CODE_NET_BUSY, 'Too many new players from this address.');
    }
    const created = await this.services.players.create(this.transaction, account);
    // After a backup was restored, the store may have forgotten the sender of this request. The new
    // player can then have the sender's id. If so, the sender's existing object must be used.
    const player = (await this.players.get(created.uid)) ?? created;
    this.players.set(player.uid, Promise.resolve(player));
    return player;
  }

  private async eraseAccount(context: Context, player: Player): Promise<void> {
    const { transaction } = this;
    for (const feature of this.services.features) await feature.onErase?.(context, player.uid);
    // Stored replies are removed as well, because they contain parts of the record.
    await transaction.removeAll(replyKey(player.uid, ''));
    await player.eraseRecordAndTokens();
  }

  private async logIn(
    context: Context,
    player: Player,
    signer: Signer | null,
    { keepsSession }: LoginOptions = {},
  ): Promise<object[]> {
    const isSigner = signer?.player === player;
    const replies = isSigner ? signer.replies : await ReplyLog.load(this.transaction, player.uid);
    const signingToken = isSigner ? signer.token : undefined;
    if (!keepsSession || signingToken !== player.token) {
      // A phone may deliver the first attempt of a login long after the second one has succeeded. A
      // new token would then end the session in which the player is playing.
      if (replies.hasLogin(context.head.msgId)) {
        throw new Refusal(EnCode.CODE_INVALID_REQUEST, 'This login was already answered.');
      }
      player.replaceToken(signingToken);
    }
    this.loggedIn = replies;
    const { uid, token, wasJustCreated, recoveryToken } = player;
    const login = pbMsg.NsUserLogin.create({ uid, token, isNew: wasJustCreated, recoveryToken });
    const news: object[] = [];
    for (const feature of this.services.features) {
      news.push(...((await feature.addToLoginReply?.(context, player, login)) ?? []));
    }
    return [
      login,
      // Sent even if it is empty because the player is new. Otherwise the device would keep the
      // record of its previous player.
      recordBody(await player.readEncodedRecord(), player.version),
      ...news,
    ];
  }
}

/**
 * Returns an `NsUserData` that contains the stored bytes unchanged, because decoding a large record
 * would delay all other requests.
 */
function recordBody(record: Uint8Array, version: number): pbMsg.NsBody {
  const data = Writer.create().uint32(RECORD_TAG).bytes(record).finish();
  const body = Buffer.concat([data, pbMsg.NsUserData.encode({ version })]);
  return pbMsg.NsBody.create({ mid: pbMsg.EnMid.MID_NS_USER_DATA, body });
}

/** Protobuf's tag of field 1, for a value that begins with its length. */
const RECORD_TAG = (1 << 3) | 2;

function toBody(message: object): pbMsg.NsBody {
  if (message instanceof pbMsg.NsBody) return message;
  const mid = NetworkConverter.idOfClass(message.constructor);
  const messageClass = mid && NetworkConverter.messageClassFrom(mid);
  if (!messageClass) throw new Error('A handler returned an object that is not a reply message.');
  return pbMsg.NsBody.create({ mid, body: messageClass.encode(message) });
}
