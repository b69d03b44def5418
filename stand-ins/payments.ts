import type { ChannelName, Enquiry, Payment, Quote } from '../server/channels/verifier';
import { type SignedOrder, unseal } from '../server/stand-ins/proofs';
import { storeProducts } from '../src/platform/pay/store-products';
import { HostRefusal, refuseUnless } from './contract';

type WithoutId<T> = T extends unknown ? Omit<T, 'id'> : never;

/** What stays when the app ends. */
export type Memory = Pick<Storage, 'getItem' | 'setItem'>;

/** Of a payment, to the address at which it is heard. */
interface Notice {
  readonly path: string;
  readonly payment: { readonly id: string; readonly fen: number; readonly customId?: string };
}

export interface PaymentServiceOptions {
  /** The game server, without a path. */
  readonly server: string;
  readonly memory: Memory;
  complain(reason: string): void;
}

/** The money that players have paid at the host. It gets to the game server whatever becomes of the app. */
export class PaymentService {
  /** The channel tells the game server only when `tell` is called. */
  holdsNotices = false;
  private running = 0;

  constructor(private readonly options: PaymentServiceOptions) {}

  /** A request to the game server is on its way. */
  get isBusy(): boolean {
    return this.running > 0;
  }

  /** Returns the payment's id at the channel. */
  takePayment(channel: ChannelName, due: WithoutId<Payment>): Promise<string> {
    return this.takePaymentFor(`/paid/${channel}`, due);
  }

  async takePaymentFor(path: string, due: Omit<Notice['payment'], 'id'>): Promise<string> {
    const payment = { ...due, id: crypto.randomUUID() };
    this.notices = [...this.notices, { path, payment }];
    if (!this.holdsNotices) await this.sendNotices();
    return payment.id;
  }

  /** What the customer service has to collect for a good that a player asks for, if anything. */
  async requestQuote(channel: ChannelName, enquiry: Enquiry): Promise<Quote | null> {
    const reply = await this.post(`/paid/${channel}`, enquiry);
    if (reply?.ok) return reply.json();
    if (reply) this.options.complain(`The service can't sell ${JSON.stringify(enquiry)}`);
    return null;
  }

  /** As a channel's own servers do: each notice again and again, until the game server has taken it. */
  async sendNotices(): Promise<void> {
    for (const { path, payment } of this.notices) {
      const reply = await this.post(path, payment);
      if (!reply) continue;
      if (!reply.ok) this.options.complain(`${payment.fen} fen for ${path}: ${await reply.text()}`);
      this.notices = this.notices.filter((notice) => notice.payment.id !== payment.id);
    }
  }

  /** Null while the server is away. */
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

/** The order that the host's servers have signed for the game's. What the game tells of it must agree. */
export function checkSignedOrder(signature: unknown, told: Partial<SignedOrder>): SignedOrder {
  const order = unseal<SignedOrder>(signature);
  refuseUnless(order, 'the signature is none of this host');
  for (const [name, value] of Object.entries(told)) {
    const signed = Reflect.get(order, name);
    refuseUnless(signed === value, `"${name}" is ${value}, and ${signed} was signed`);
  }
  return order;
}

const CLEARED = 'cleared';

/** A shop that sells each product again only when the game has cleared its last purchase. */
export class ProductShop {
  constructor(private readonly memory: Memory) {}

  /** `collect` takes that many fen, and returns the id of the payment. */
  async sell(productId: string, collect: (fen: number) => Promise<string>): Promise<void> {
    const yuan = storeProducts.get(productId);
    refuseUnless(yuan, `the shop has no product "${productId}"`);
    const isOwned = Object.values(this.purchases).includes(productId);
    if (isOwned) throw new HostRefusal('The last purchase of this product is not cleared.');
    const purchase = await collect(Math.round(yuan * 100));
    this.purchases = { ...this.purchases, [purchase]: productId };
  }

  /** The purchases that are not cleared. */
  unclearedPurchases(): string[] {
    return Object.entries(this.purchases).flatMap(([id, state]) => (state === CLEARED ? [] : [id]));
  }

  /**
   * Returns false if there is nothing to clear: a game that was killed meanwhile, or that somebody else
   * has played on this phone, can't know.
   */
  clearPurchase(purchase: string): boolean {
    const { purchases: all } = this;
    const isOpen = purchase in all && all[purchase] !== CLEARED;
    if (isOpen) this.purchases = { ...all, [purchase]: CLEARED };
    return isOpen;
  }

  /** By their purchases: the products that still have to be cleared, and what is cleared. */
  private get purchases(): Readonly<Record<string, string>> {
    return JSON.parse(this.memory.getItem('purchases') ?? '{}');
  }
  private set purchases(purchases: Readonly<Record<string, string>>) {
    this.memory.setItem('purchases', JSON.stringify(purchases));
  }
}
