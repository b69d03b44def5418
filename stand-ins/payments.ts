import type { ChannelName, Enquiry, Payment, Quote } from '../server/channels/verifier';
import { decodeUnprotected, type SignedOrder } from '../server/stand-ins/proofs';
import { storeProductPrices } from '../src/platform/pay/store-products';
import { HostRefusal, refuseUnless } from './contract';

type WithoutId<T> = T extends unknown ? Omit<T, 'id'> : never;

/** Storage that survives the end of the app. */
export type Memory = Pick<Storage, 'getItem' | 'setItem'>;

/** Reports a payment to the game's server, at the address `path`. */
interface Notice {
  readonly path: string;
  readonly payment: { readonly id: string; readonly fen: number; readonly customId?: string };
}

export interface PaymentServiceOptions {
  /** Address of the game's server, without a path. */
  readonly server: string;
  readonly memory: Memory;
  complain(reason: string): void;
}

/**
 * Plays the channel's payment service. It reports every payment to the game's server, even if the
 * app ends in the meantime.
 */
export class PaymentService {
  /** If true, payments are reported only when `sendNotices` is called. */
  holdsNotices = false;
  private running = 0;

  constructor(private readonly options: PaymentServiceOptions) {}

  /** Whether a request to the game's server is under way. */
  get isBusy(): boolean {
    return this.running > 0;
  }

  /** Records a payment, and returns its id at the channel. */
  takeChannelPaymentAndNotify(channel: ChannelName, due: WithoutId<Payment>): Promise<string> {
    return this.takePaymentAndNotify(`/paid/${channel}`, due);
  }

  async takePaymentAndNotify(path: string, due: Omit<Notice['payment'], 'id'>): Promise<string> {
    const payment = { ...due, id: crypto.randomUUID() };
    this.notices = [...this.notices, { path, payment }];
    if (!this.holdsNotices) await this.sendNotices();
    return payment.id;
  }

  /**
   * Asks the game's server what a player has to pay for a product. Returns null if the server
   * doesn't answer or can't sell it.
   */
  async requestQuote(channel: ChannelName, enquiry: Enquiry): Promise<Quote | null> {
    const reply = await this.post(`/paid/${channel}`, enquiry);
    if (reply?.ok) return reply.json();
    if (reply) this.options.complain(`The game server refuses to sell ${JSON.stringify(enquiry)}`);
    return null;
  }

  /**
   * Reports all payments that the game's server hasn't accepted yet. Real channels also repeat each
   * report until it is accepted.
   */
  async sendNotices(): Promise<void> {
    for (const { path, payment } of this.notices) {
      const reply = await this.post(path, payment);
      if (!reply) continue;
      if (!reply.ok)
        this.options.complain(
          `The game server refuses ${payment.fen} fen at ${path}: ${await reply.text()}`,
        );
      this.notices = this.notices.filter((notice) => notice.payment.id !== payment.id);
    }
  }

  /** Returns null if the server can't be reached. */
  private async post(path: string, value: object): Promise<Response | null> {
    this.running++;
    try {
      const url = this.options.server + path;
      return await fetch(url, { method: 'POST', body: JSON.stringify(value) });
    } catch {
      return null;
    } finally {
      this.running--;
    }
  }

  private get notices(): readonly Notice[] {
    return JSON.parse(this.options.memory.getItem('notices') ?? '[]');
  }
  private set notices(notices: readonly Notice[]) {
    this.options.memory.setItem('notices', JSON.stringify(notices));
  }
}

/**
 * Decrypts an order that the host's servers have signed for the game's server. It throws if the
 * game claims something else about the order.
 */
export function checkSignedOrder(signature: unknown, claimed: Partial<SignedOrder>): SignedOrder {
  const order = decodeUnprotected<SignedOrder>(signature);
  refuseUnless(order, 'the order was not signed by this host');
  for (const [name, value] of Object.entries(claimed)) {
    const signed = Reflect.get(order, name);
    refuseUnless(signed === value, `"${name}" is ${value}, but ${signed} in the signed order`);
  }
  return order;
}

const CLEARED = 'cleared';

/** A store that sells a product again only after the game has cleared its previous purchase. */
export class ProductShop {
  constructor(private readonly memory: Memory) {}

  /**
   * Sells a product. `collect` takes the given amount in fen, and returns the id of the payment.
   */
  async sell(productId: string, collect: (fen: number) => Promise<string>): Promise<void> {
    const yuan = storeProductPrices.get(productId);
    refuseUnless(yuan, `the shop has no product "${productId}"`);
    const isOwned = Object.values(this.purchases).includes(productId);
    if (isOwned) throw new HostRefusal('The previous purchase of this product was not cleared.');
    const purchase = await collect(Math.round(yuan * 100));
    this.purchases = { ...this.purchases, [purchase]: productId };
  }

  /**
   * Returns the ids of the purchases that the game hasn't cleared yet. Until then, the store
   * doesn't sell these products again.
   */
  unclearedPurchases(): string[] {
    return Object.entries(this.purchases).flatMap(([id, state]) => (state === CLEARED ? [] : [id]));
  }

  /**
   * Clears a purchase. Returns false if the purchase isn't open, for example because the game was
   * killed after clearing it, or because another player has used this phone.
   */
  clearPurchase(purchase: string): boolean {
    const { purchases: all } = this;
    const isOpen = purchase in all && all[purchase] !== CLEARED;
    if (isOpen) this.purchases = { ...all, [purchase]: CLEARED };
    return isOpen;
  }

  /** All purchases by their ids: the id of the product, or `CLEARED`. */
  private get purchases(): Readonly<Record<string, string>> {
    return JSON.parse(this.memory.getItem('purchases') ?? '{}');
  }
  private set purchases(purchases: Readonly<Record<string, string>>) {
    this.memory.setItem('purchases', JSON.stringify(purchases));
  }
}
