import { setImmediate } from 'node:timers/promises';
import { gameConfig } from '../../content/tables/game-config';
import type { Dispatcher } from '../../server/messages/dispatcher';
import { decodeMessage, encodeReply } from '../../server/messages/endpoint';
import {
  createDispatcher,
  type GameOptions,
  type GameServer,
  startServerWithStore,
} from '../../server/start-server';
import { Store } from '../../server/store/store';
import { fetchNetwork } from '../../src/engine/host/fetch';
import type { HttpReply, HttpRequest } from '../../src/engine/host/host';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { restartAtAddress } from '../../tests/support/start-again';
import { MemoryDatabase } from './memory-database';

/** All that a server has stored at one moment. */
export type Stored = ReadonlyMap<string, Uint8Array>;

/** A session's own server. What it stores outlives a restart, and nothing else does. */
export abstract class SessionServer {
  abstract readonly address: string;
  private readonly stored = new Map<string, Uint8Array>();
  /** How often it went on from a backup. */
  restores = 0;

  /** Starts it, also again. */
  abstract start(options: GameOptions): Promise<void>;
  abstract request(request: HttpRequest): Promise<HttpReply>;
  /** Settles when all requests that came are handled. */
  abstract stop(): Promise<void>;

  backUp(): Stored {
    return new MemoryDatabase(this.stored).snapshot();
  }

  /** Leaves the server to be started again. */
  async restore(backup: Stored): Promise<void> {
    await this.stop();
    this.restores++;
    new MemoryDatabase(this.stored).restore(backup);
  }

  protected openStore(): Store {
    return new Store(new MemoryDatabase(this.stored));
  }
}

/** Those that a game without screens plays by. The built ones may be older. */
export const tables = pbMsg.ClientConfig.decode(pbMsg.ClientConfig.encode(gameConfig));

/** It listens on a port: a game with screens loads its content from it, and hosts tell it of payments. */
export class ListeningServer extends SessionServer {
  address = '';
  private server: GameServer | undefined;

  /** `tables` take the place of those that were built. */
  constructor(private readonly tables?: pbMsg.ClientConfig) {
    super();
  }

  async start(options: GameOptions): Promise<void> {
    await this.stop();
    const startAt = (port: number) =>
      startServerWithStore(this.openStore(), { ...options, port, tables: this.tables });
    this.server = await (this.address ? restartAtAddress(this.address, startAt) : startAt(0));
    this.address = this.server.address;
  }

  request(request: HttpRequest): Promise<HttpReply> {
    const send = () => fetchNetwork.request(request);
    // Who uses a connection from before a restart finds it closed: the server has heard nothing.
    return send().catch(send);
  }

  async stop(): Promise<void> {
    await this.server?.close();
    this.server = undefined;
  }
}

/**
 * The same messages, transactions and features without a socket. That would take a third of the time,
 * and its timing would decide the order of replies, so that no seed repeats its run.
 */
export class DirectServer extends SessionServer {
  readonly address = 'http://server.invalid';
  private dispatcher: Dispatcher | undefined;

  async start(options: GameOptions): Promise<void> {
    await this.stop();
    this.dispatcher = createDispatcher(this.openStore(), { ...options, tables });
  }

  async request({ url, form }: HttpRequest): Promise<HttpReply> {
    // As with any network, the game's present step is over before a reply can come.
    await setImmediate();
    const message = url.endsWith(DefaultBaseURL) && decodeMessage(form?.data ?? '');
    const reply = message && (await this.dispatcher?.dispatch({ ...message, address: '::1' }));
    if (!reply) throw new Error(`Only messages reach a server without a port, and not ${url}.`);
    return { status: 200, bytes: Buffer.from(encodeReply(reply), 'latin1') };
  }

  async stop(): Promise<void> {
    await this.dispatcher?.drain();
  }
}
