import { signReply } from '../../src/protocol/envelope';
import { pbMsg } from '../../src/protocol/messages';
import type { Run } from '../calendar';
import { limits } from '../limits';
import type { Store } from '../store/store';
import { Exchange, type Request, type Services } from './exchange';
import type { Faults } from './faults';
import type { Feature, Route, RunAsServer } from './feature';
import { Queues } from './queues';
import { encodeAndLogFailure, Refusal } from './refusal';

export interface DispatcherOptions extends Omit<Services, 'routes'> {
  readonly store: Store;
  /** Returns the time in milliseconds since 1970. */
  readonly clock: () => number;
  readonly faults: Faults | null;
}

/**
 * Handles the requests of each player in order, and those of different players at the same time.
 */
export class Dispatcher {
  private readonly services: Services;
  private readonly queues = new Queues();
  private readonly pending = new Set<Promise<unknown>>();
  private isEnding = false;

  constructor(private readonly options: DispatcherOptions) {
    this.services = { ...options, routes: createRouteMap(options.features) };
  }

  /**
   * Handles a request and returns the reply, or null if the connection should break instead. Only
   * tests ask for that.
   */
  dispatch(request: Request): Promise<pbMsg.NsMessage | null> {
    const refuse = (error: unknown) =>
      this.createReply(request, [encodeAndLogFailure(request.body.mid, error)]);
    return this.track(this.enqueue(request).catch(refuse));
  }

  /**
   * Runs a transaction that no player has requested, for example when a channel reports a payment.
   */
  readonly runAsServer: RunAsServer = (work) => {
    const request = { head: pbMsg.NcHead.create(), body: pbMsg.NcBody.create(), address: '' };
    return this.track(
      this.transact(request, (exchange) => work(exchange.createHandlerContext(null))),
    );
  };

  /**
   * Resolves when all requests that have arrived are handled. Work that belongs to the start of a
   * day is interrupted.
   */
  async shutDown(): Promise<void> {
    this.isEnding = true;
    while (this.pending.size > 0) await Promise.allSettled(this.pending);
  }

  private async transact<T>(
    request: Request,
    work: (exchange: Exchange) => Promise<T>,
  ): Promise<T> {
    const { now, services } = this;
    const { calendar, store } = this.options;
    if (await calendar.updateIfNewDay(now))
      void this.track(this.runDailyMaintenance(calendar.runsToSettle(now)));
    return store.transact((transaction) => work(new Exchange(services, request, transaction, now)));
  }

  private async runDailyMaintenance(runsToSettle: readonly Run[]): Promise<void> {
    const runUnlessEnding: RunAsServer = (work) => {
      if (this.isEnding) throw new Error('The server is stopping.');
      return this.runAsServer(work);
    };
    try {
      for (const feature of this.options.features)
        await feature.runDailyMaintenance?.(runUnlessEnding);
      await this.options.calendar.markSettledAndPrune(runsToSettle);
    } catch (error) {
      if (!this.isEnding)
        console.error(
          'Live events and rankings that have ended could not be settled. The server tries again on the next day, or after a restart. Reason:',
          error,
        );
    }
  }

  private track<T>(work: Promise<T>): Promise<T> {
    const tracked = work.finally(() => this.pending.delete(tracked));
    this.pending.add(tracked);
    return tracked;
  }

  private async enqueue(request: Request): Promise<pbMsg.NsMessage | null> {
    const { head, body } = request;
    // Anybody can write a player's id into a request. Only requests that the player has signed
    // enter the player's queue, so that nobody else can fill it.
    const token = await this.options.store.transact(async (transaction) =>
      (await this.services.players.find(transaction, head.uid))?.tokenThatSigned(head),
    );
    const queue = token ? head.uid : head.msgId;
    const bodies =
      this.queues.countUnfinishedJobs(queue) < limits.queuedRequests
        ? await this.queues.run(queue, () => this.handleWithFaults(request))
        : [encodeAndLogFailure(body.mid, new Refusal(pbMsg.EnCode.CODE_NET_BUSY))];
    if (!bodies) return null;
    const reply = this.createReply(request, bodies);
    if (token) reply.sign = signReply(head, reply, token);
    return reply;
  }

  private createReply({ head }: Request, bodies: pbMsg.NsBody[]): pbMsg.NsMessage {
    const { cTime, msgId } = head;
    return pbMsg.NsMessage.create({ cTime, sTime: this.now, bodies, msgId });
  }

  private async handleWithFaults(request: Request): Promise<pbMsg.NsBody[] | null> {
    const { mid } = request.body;
    const fault = await this.options.faults?.takeAfterDelay(mid);
    if (fault?.lost === 'request') return null;
    const bodies = fault?.code
      ? [encodeAndLogFailure(mid, new Refusal(fault.code, fault.text))]
      : await this.handle(request);
    return fault?.lost === 'reply' ? null : bodies;
  }

  private async handle(request: Request): Promise<pbMsg.NsBody[]> {
    try {
      return await this.transact(request, (exchange) => exchange.handleOnce());
    } catch (error) {
      return [encodeAndLogFailure(request.body.mid, error)];
    }
  }

  private get now(): number {
    return Math.floor(this.options.clock() / 1000);
  }
}

function createRouteMap(features: readonly Feature[]): Map<number, Route> {
  const routes = new Map<number, Route>();
  for (const route of features.flatMap((feature) => feature.routes ?? [])) {
    if (routes.has(route.id)) throw new Error(`Two features handle ${pbMsg.EnMid[route.id]}.`);
    routes.set(route.id, route);
  }
  return routes;
}
