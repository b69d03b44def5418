import { type MessageClass, pbMsg } from '../../src/protocol/messages';
import type { ChannelName, Identity } from '../channels/verifier';
import { type Context, type Feature, publicRoute, type Route } from '../messages/feature';
import type { Player } from '../messages/player';
import { FIRST_ACCOUNT_UID } from '../messages/players';
import { Refusal } from '../messages/refusal';
import { Documents } from '../store/documents';
import type { Transaction } from '../store/transaction';

const { EnCode } = pbMsg;

const LONGEST_NAME = 32;
const LONGEST_URL = 512;

/** Ids of the players who own the accounts, by "{channel}!{id}". */
const owners = new Documents<string>('channel-owner');
export const findAccountOwner = (transaction: Transaction, channel: ChannelName, id: string) =>
  owners.get(transaction, `${channel}!${id}`);

interface Account extends Identity {
  readonly channel: ChannelName;
  /** Other accounts of the same player, as "{channel}!{id}". */
  readonly others?: readonly string[];
}

/** The account with which each player last logged in. Guests have none. */
export const lastAccountByPlayer = new Documents<Account>('channel-account');

/** Returns all accounts of a player as "{channel}!{id}", the latest first. */
const accountKeys = (account: Account | null): string[] =>
  account ? [`${account.channel}!${account.id}`, ...(account.others ?? [])] : [];

const refusals: Readonly<Partial<Record<ChannelName, pbMsg.EnCode>>> = {
  wechat: EnCode.CODE_WX_AUTH_FAIL,
  qq: EnCode.CODE_QQ_AUTH_FAIL,
  kv: EnCode.CODE_TT_AUTH_FAIL,
};

/**
 * The channels' answers to login requests. They are kept because a handler may run again, but a
 * channel accepts a login code only once.
 */
const answers = new WeakMap<pbMsg.NcHead, Promise<Identity | null>>();

/** `field` names the field of the request that contains the code, token or signature. */
function channelLoginRoute<T extends object>(
  channel: ChannelName,
  type: MessageClass<T>,
  field: keyof T,
): Route {
  return publicRoute(type, async (context, request) => {
    const claim = {
      secret: String(request[field]),
      request: { ...request } as Record<string, unknown>,
    };
    const answer = answers.get(context.head) ?? context.verifiers[channel]?.identify(claim);
    if (answer) answers.set(context.head, answer);
    const identity = await answer;
    if (!identity) throw new Refusal(refusals[channel] ?? EnCode.CODE_INVALID_USER);
    // A running game logs in again to get the player's profile or to pay. It keeps its token. With
    // a new token, the player would be logged out if the reply got lost, or if a save with the old
    // token was still on its way.
    return context.logIn(await findOrCreatePlayer(context, channel, identity), {
      keepsSession: true,
    });
  });
}

/**
 * Whether an account of this channel can be added to the player. This is possible for guests, and
 * for players who only have an Apple account, because the game offers that login only while an app
 * store reviews it. If the store was restored from a backup and lacks a player's account, the id
 * still shows whether the player was created with an account.
 */
async function canTakeAccount(
  channel: ChannelName,
  transaction: Transaction,
  uid: string,
): Promise<boolean> {
  const account = await lastAccountByPlayer.get(transaction, uid);
  if (account) return account.channel === 'apple' && !account.others && channel !== 'apple';
  return Number(uid) < FIRST_ACCOUNT_UID;
}

/**
 * A guest player that somebody left behind by logging in with an account that already had another
 * player.
 */
export interface LeftGuest {
  readonly uid: string;
  /**
   * The guest's newest token at that time. If the guest has another one later, somebody has logged
   * in as this guest again.
   */
  readonly token: string;
}

/**
 * The guests that each player left behind, listed under the id of the player who continues in their
 * place.
 */
export const leftGuests = new Documents<readonly LeftGuest[]>('left-guests');
const KEPT_GUESTS = 8;

async function rememberLeftGuest(
  transaction: Transaction,
  guest: Player,
  successor: string,
): Promise<void> {
  const { uid, token } = guest;
  const others = (await leftGuests.getIfIntact(transaction, successor)) ?? [];
  const all = [{ uid, token }, ...others.filter((one) => one.uid !== uid)];
  leftGuests.put(transaction, successor, all.slice(0, KEPT_GUESTS));
}

/**
 * Returns the player to whom this account belonged before a backup was restored. If the phone has
 * logged in with its stored token since then, the player exists again, but the link between player
 * and account is still missing.
 */
async function findForgottenPlayer(context: Context, account: string): Promise<Player | null> {
  const player = await context.findPlayerByAccountId(account);
  const isOurs =
    player && !player.isErased && !(await lastAccountByPlayer.get(context.transaction, player.uid));
  return isOurs ? player : null;
}

/**
 * Returns the player who owns this account, and stores the account's details. A new account is
 * linked to the guest who logs in, so that the guest's progress is kept.
 */
async function findOrCreatePlayer(
  context: Context & { readonly player?: Player },
  channel: ChannelName,
  identity: Identity,
): Promise<Player> {
  const { transaction, player: signer } = context;
  const key = `${channel}!${identity.id}`;
  const owner = await owners.get(transaction, key);
  const isOther = signer && signer.uid !== owner;
  const guest = isOther && (await canTakeAccount(channel, transaction, signer.uid)) ? signer : null;
  const player =
    (owner
      ? await context.findPlayer(owner)
      : ((await findForgottenPlayer(context, key)) ?? guest)) ?? (await context.createPlayer(key));
  if (guest && guest.uid !== player.uid) await rememberLeftGuest(transaction, guest, player.uid);
  const known = await lastAccountByPlayer.getIfIntact(transaction, player.uid);
  const others = accountKeys(known).filter((one) => one !== key);
  const avatarUrl = identity.avatarUrl ?? '';
  owners.put(transaction, key, player.uid);
  lastAccountByPlayer.put(transaction, player.uid, {
    ...identity,
    channel,
    others: others.length > 0 ? others : undefined,
    // Most logins don't contain the player's name and picture, so those from an earlier login are
    // kept.
    nickName: [...(identity.nickName ?? '')].slice(0, LONGEST_NAME).join('') || known?.nickName,
    avatarUrl: (avatarUrl.length <= LONGEST_URL && avatarUrl) || known?.avatarUrl,
  });
  return player;
}

/** Logins with accounts of channels. The same account leads to the same player on every device. */
export const channelLogin: Feature = {
  routes: [
    channelLoginRoute('wechat', pbMsg.NcWxAuthLogin, 'authCode'),
    channelLoginRoute('qq', pbMsg.NcQqAuthLogin, 'authCode'),
    channelLoginRoute('kv', pbMsg.NcKvAuthLogin, 'userToken'),
    channelLoginRoute('huawei', pbMsg.NcHuaWeiAuthLogin, 'playerSSign'),
    channelLoginRoute('oppo', pbMsg.NcOppoAuthLogin, 'token'),
    channelLoginRoute('vivo', pbMsg.NcVivoAuthLogin, 'token'),
    channelLoginRoute('quick', pbMsg.NcQuickAuthLogin, 'token'),
    channelLoginRoute('qh', pbMsg.NcEnergyAuthLogin, 'token'),
    channelLoginRoute('wz', pbMsg.NcWZSdkAuthLogin, 'token'),
    channelLoginRoute('tolv', pbMsg.NcTOLSdkAuthLogin, 'token'),
    channelLoginRoute('apple', pbMsg.NcAppleAuthLogin, 'identityToken'),
  ],

  async addToLoginReply({ transaction }, { uid }, login) {
    const account = await lastAccountByPlayer.getIfIntact(transaction, uid);
    if (!account) return [];
    const { id: openId, unionId = '', nickName = '', avatarUrl = '' } = account;
    Object.assign(login, { openId, unionId, nickName, avatarUrl });
    return [];
  },

  async onErase({ transaction }, uid) {
    const account = await lastAccountByPlayer.get(transaction, uid);
    for (const key of accountKeys(account)) owners.remove(transaction, key);
    lastAccountByPlayer.remove(transaction, uid);
    leftGuests.remove(transaction, uid);
  },
};
