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
import { restartAtAddress } from '../../tests/support/restart-at-address';
import { MemoryDatabase } from './memory-database';

/** Everything that a server had stored at one moment. */
export type Stored = ReadonlyMap<string, Uint8Array>;

/** A session's own server. After a restart, it only knows what it has stored. */
export abstract class SessionServer {
  abstract readonly address: string;
  private readonly stored = new Map<string, Uint8Array>();
  /** How often the server was restored from a backup. */
  restores = 0;

  /** Starts the server, or restarts it if it is running. */
  abstract start(options: GameOptions): Promise<void>;
  abstract request(request: HttpRequest): Promise<HttpReply>;
  /** Stops the server. Resolves when it has handled all requests that had arrived. */
  abstract stop(): Promise<void>;

  backUp(): Stored {
    return new MemoryDatabase(this.stored).snapshot();
  }

  /** Stops the server and restores a backup. The caller then starts it again. */
  async stopAndRestore(backup: Stored): Promise<void> {
    await this.stop();
    this.restores++;
    new MemoryDatabase(this.stored).restore(backup);
  }

  protected openStore(): Store {
    return new Store(new MemoryDatabase(this.stored));
  }
}

/**
 * The design tables for games without a screen. They are made from the sources, because the built
 * ones may be older.
 */
export const sourceTables = pbMsg.ClientConfig.decode(pbMsg.ClientConfig.encode(gameConfig));

/**
 * A server that listens on a port. Games with a screen load their content through it, and hosts
 * report payments to it.
 */
export class ListeningServer extends SessionServer {
  address = '';
  private server: GameServer | undefined;

  /** `tables` replace the design tables that were built. */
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
    // After a restart of the server, the request may have used an old connection that is already
    // closed. The server hasn't received it then, so it can be sent again.
    return send().catch(send);
  }

  async stop(): Promise<void> {
    await this.server?.close();
    this.server = undefined;
  }
}

/**
 * A server that the game calls directly, without a socket. It handles the same messages,
 * transactions and features as a server with a port. A socket would take a third of the time. Its
 * timing would also change the order of the replies, so that no seed could repeat its run.
 */
export class DirectServer extends SessionServer {
  readonly address = 'http://server.invalid';
  private dispatcher: Dispatcher | undefined;

  async start(options: GameOptions): Promise<void> {
    await this.stop();
    this.dispatcher = createDispatcher(this.openStore(), { ...options, tables: sourceTables });
  }

  async request({ url, form }: HttpRequest): Promise<HttpReply> {
    // As on a real network, the reply arrives only after the code that sent the request has
    // finished.
    await setImmediate();
    const message = url.endsWith(DefaultBaseURL) && decodeMessage(form?.data ?? '');
    const reply = message && (await this.dispatcher?.dispatch({ ...message, address: '::1' }));
    if (!reply)
      throw new Error(`A server without a port only handles messages, not requests for ${url}.`);
    return { status: 200, bytes: Buffer.from(encodeReply(reply), 'latin1') };
  }

  async stop(): Promise<void> {
    await this.dispatcher?.shutDown();
  }
}
