import { createHash, randomUUID } from 'node:crypto';
import { decrypt, encrypt } from '../../src/platform/channel/cipher';
import { SESSION_ENDED } from '../../src/platform/channel/errors';
import { readUnprotectedProof } from './proofs';

/**
 * Encrypts the key of each user's archives. Must be the same as in the settings of builds with
 * stand-ins. It needn't be secret, because there is nothing to protect.
 */
export const STAND_IN_ARCHIVE_KEY = 'stand-in-archive-key';

export interface ChannelServiceOptions {
  /**
   * Reports a payment to the game's server. If this fails, it is repeated when the game asks about
   * the order.
   */
  onPaid?(gameOrderId: string, fen: number): Promise<void>;
}

type Data = Record<string, unknown>;

/** All request fields that a route reads. */
interface Request extends Partial<Record<TextField, string>> {
  readonly total_fee?: number;
  readonly page?: number;
  readonly page_size?: number;
  readonly with_dynamic_config?: boolean;
  readonly order_ids?: readonly string[];
  readonly cross_track_ids?: readonly string[];
  readonly system_info?: { readonly platform?: string };
}

type TextField =
  | ('code' | 'user_token' | 'game_id' | 'game_version' | 'ch_code' | 'nick_name' | 'avatar_url')
  | ('order_id' | 'game_order_id' | 'game_server_id' | 'game_role_id' | 'game_role_name')
  | ('name' | 'period' | 'sort' | 'data' | 'inc_data' | 'update_data' | 'unset_data')
  | ('invite_user' | 'cross_track_id' | 'event_type');

class User {
  readonly archiveKey = randomUUID();
  readonly archives = new Map<string, Data>();
  /** The user's scores, by ranking and period. */
  readonly scores = new Map<string, number>();
  readonly invited = new Set<User>();
  readonly clickedGames = new Set<string>();
  /** Token of the user's latest login. */
  token = '';
  profile: Data = {};
  roleName = '';

  constructor(readonly id: string) {}

  decryptOr<T>(sealed: string | undefined, otherwise: T): T {
    return sealed ? JSON.parse(decrypt(sealed, this.archiveKey)) : otherwise;
  }
}

interface Order {
  readonly user: User;
  readonly gameOrderId: string;
  readonly fen: number;
  paid: boolean;
  notified: boolean;
}

class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 400,
  ) {
    super(message);
  }
}

const dynamic_config = { iOSPayLevel: 1, iOSPayFilter: true };
const otherGame = {
  id: '1',
  game_id: 'other',
  game_name: '替身游戏',
  game_icon: '',
  app_id: 'other',
};

/** Reports that a real service would store, and that are only acknowledged here. */
const reports = ['log/track', 'log/report', 'track/custom', 'ugc/check', 'strategy/report'];

/**
 * Replaces the channel's platform service. It accepts every login code from a stand-in host, and
 * forgets everything when the server stops.
 */
export class ChannelService {
  /** The users, by their accounts at the host. */
  private readonly users = new Map<string, User>();
  private readonly orders = new Map<string, Order>();

  constructor(private readonly options: ChannelServiceOptions = {}) {}

  async reply(path: string, request: Request): Promise<Data> {
    try {
      return { code: 0, data: (await this.handle(path, request)) ?? {} };
    } catch (error) {
      const { message, code = 400 } = error as Refusal;
      return { code, msg: message };
    }
  }

  private handle(path: string, request: Request): unknown {
    const name = path.replace(/^\/(plat\/v1|cross\/v1)\//, '');
    if (name === 'account/login') return this.logIn(request);
    if (name === 'game/dynamic-config') return { dynamic_config };
    if (reports.includes(name)) return {};
    const user = [...this.users.values()].find(({ token }) => token === request.user_token);
    if (!user) throw new Refusal('Nobody is logged in.', SESSION_ENDED);
    if (!Object.hasOwn(this.routes, name)) throw new Error('The stand-in has no such request.');
    return this.routes[name]?.(user, request);
  }

  /**
   * Called when the host reports a payment. The service then reports it to the game's server.
   * Returns false if no order matches the payment.
   */
  async takePayment(payment: {
    readonly customId: string;
    readonly fen: number;
  }): Promise<boolean> {
    const order = [...this.orders.values()].find((one) => one.gameOrderId === payment.customId);
    if (!order || payment.fen < order.fen) return false;
    order.paid = true;
    await this.reportPaymentIfDue(order);
    return true;
  }

  /**
   * The login code is also the user's token, so that the game's server can check both in the same
   * way. A new login ends the account's earlier one.
   */
  private logIn({ code, ch_code, game_id, game_version, with_dynamic_config }: Request): Data {
    const { id } = readUnprotectedProof(code ?? '') ?? {};
    if (!code || !id)
      throw new Refusal('The login code does not come from the host of a stand-in.');
    const known = this.users.get(id);
    const user = known ?? new User(createHash('sha256').update(id).digest('hex').slice(0, 12));
    user.token = code;
    this.users.set(id, user);
    return {
      game_id,
      game_version,
      ...user.profile,
      user_id: user.id,
      plat_user_id: user.id,
      open_id: user.id,
      user_token: code,
      ch_id: 1,
      ch_code: ch_code || 'nature',
      is_new: !known,
      share_user_count: user.invited.size,
      en_aes_key: encrypt(user.archiveKey, STAND_IN_ARCHIVE_KEY, Math.random),
      video_ad_unit_id: 'stand-in-video',
      video_ad_strategy_unit_id: 'stand-in-strategy-video',
      dynamic_config: with_dynamic_config ? dynamic_config : undefined,
    };
  }

  private readonly routes: Record<string, (user: User, request: Request) => unknown> = {
    'account/user-info': (user, { nick_name, avatar_url }) => {
      user.profile = { nick_name, avatar_url };
    },
    'account/set-role': (user, { game_role_name = '' }) => {
      user.roleName = game_role_name;
    },
    'account/get-share-user-count': ({ invited }) => ({
      share_user_count: invited.size,
      today_share_user_count: invited.size,
    }),
    'strategy/query': () => ({ in_force: false }),
    'strategy/invite': (user, { invite_user }) => {
      [...this.users.values()].find(({ id }) => id === invite_user)?.invited.add(user);
    },

    'pay/payable': () => ({ payable: true }),
    'pay/create': (user, { game_order_id: gameOrderId = '', total_fee: fen = 0 }) => {
      const order_id = randomUUID();
      this.orders.set(order_id, { user, gameOrderId, fen, paid: false, notified: false });
      return { order_id };
    },
    'pay/pay-pre-order': (user, { order_id, system_info }) => {
      const { paid, fen, gameOrderId } = this.requireOrder(user, order_id);
      return {
        paid,
        pay_channel_type: system_info?.platform === 'ios' ? 'ttmgacs' : 'ttmg',
        trade_no: gameOrderId,
        total_fee: fen,
        tt_info: { mode: 'game', env: 0, currency_type: 'CNY', buy_quantity: fen / 10 },
      };
    },
    // With this request, the game asks the service to report the payment to the game's server at
    // once. The request can't mark an order as paid: only a report from the host does that.
    'pay/complete': async (user, { order_id }) => {
      const order = this.requireOrder(user, order_id);
      if (!order.paid) throw new Refusal('The order is not paid.');
      await this.reportPaymentIfDue(order);
    },
    'pay/order-status': async (user, { order_ids = [] }) => {
      const statuses = order_ids.map(async (order_id) => {
        const order = this.requireOrder(user, order_id);
        await this.reportPaymentIfDue(order);
        return { order_id, paid: order.paid, notified: order.notified };
      });
      return { orders: await Promise.all(statuses) };
    },

    'archive/user/get': (user, request) => {
      const archive = JSON.stringify(user.archives.get(archiveOf(request)) ?? {});
      return { data: encrypt(archive, user.archiveKey, Math.random) };
    },
    'archive/user/set': (user, request) => {
      user.archives.set(archiveOf(request), user.decryptOr(request.data, {}));
    },
    'archive/user/custom-set': (user, request) => {
      const archive = {
        ...user.archives.get(archiveOf(request)),
        ...user.decryptOr<Data>(request.update_data, {}),
      };
      for (const [key, more] of Object.entries(user.decryptOr<Data>(request.inc_data, {}))) {
        archive[key] = Number(archive[key] ?? 0) + Number(more);
      }
      for (const key of user.decryptOr<string[]>(request.unset_data, [])) delete archive[key];
      user.archives.set(archiveOf(request), archive);
    },

    'rank/game/set': (user, request) => {
      user.scores.set(rankingOf(request), user.decryptOr(request.data, { score: 0 }).score);
    },
    'rank/game/list': (user, request) => {
      const { name, sort, page = 1, page_size = 10 } = request;
      const scoreOf = ({ scores }: User) => scores.get(rankingOf(request)) ?? 0;
      const ranked = [...this.users.values()]
        .filter(scoreOf)
        .sort((a, b) => (scoreOf(b) - scoreOf(a)) * (sort === 'asc' ? -1 : 1));
      const items = ranked
        .slice((page - 1) * page_size, page * page_size)
        .map(({ id, roleName }) => ({ user_id: id, game_role_name: roleName }));
      const my_rank = ranked.indexOf(user) + 1;
      return { name, items, my_rank, my_score: scoreOf(user), total: ranked.length };
    },

    'cross/adgame/check': () => ({ cuont: 1 }),
    'cross/adgame/get': () => ({ items: [otherGame] }),
    'cross/event/push': ({ clickedGames }, { event_type, cross_track_id = '' }) => {
      if (event_type === 'host_click') clickedGames.add(cross_track_id);
    },
    'cross/reward/get': ({ clickedGames }) => ({
      has_reward: clickedGames.size > 0,
      rewards: [...clickedGames].map((cross_track_id) => ({ cross_track_id })),
    }),
    'cross/reward/confirm': ({ clickedGames }, { cross_track_ids = [] }) => ({
      count: cross_track_ids.filter((id) => clickedGames.delete(id)).length,
    }),
  };

  private requireOrder(user: User, orderId = ''): Order {
    const order = this.orders.get(orderId);
    if (order?.user !== user) throw new Error('There is no such order.');
    return order;
  }

  private async reportPaymentIfDue(order: Order): Promise<void> {
    if (!order.paid || order.notified) return;
    await this.options.onPaid?.(order.gameOrderId, order.fen);
    order.notified = true;
  }
}

const archiveOf = ({ name, game_server_id, game_role_id }: Request): string =>
  `${name}/${game_server_id}/${game_role_id}`;

const rankingOf = ({ name, period }: Request): string => `${name}/${period}`;
