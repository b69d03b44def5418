import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setImmediate } from 'node:timers/promises';
import { gameConfig } from '../../content/tables/game-config';
import type { Dispatcher } from '../../server/messages/dispatcher';
import { readMessage, replyText } from '../../server/messages/endpoint';
import {
  createDispatcher,
  type GameOptions,
  type GameServer,
  startServer,
} from '../../server/start-server';
import { Store } from '../../server/store/store';
import { fetchNetwork } from '../../src/engine/host/fetch';
import type { HttpReply, HttpRequest } from '../../src/engine/host/host';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { MemoryDatabase } from './memory-database';

/** A session's own server. What it stores outlives a restart, and nothing else does. */
export interface SessionServer {
  readonly address: string;
  /** Starts it, also again. */
  start(options: GameOptions): Promise<void>;
  request(request: HttpRequest): Promise<HttpReply>;
  /** Ends it, and removes what it has stored. */
  remove(): Promise<void>;
}

/** The whole server, on a port and a disk: a game with screens loads its content from it. */
export class ListeningServer implements SessionServer {
  address = '';
  private server: GameServer | undefined;
  private dataDir = '';

  async start(options: GameOptions): Promise<void> {
    await this.server?.close();
    this.dataDir ||= await mkdtemp(join(tmpdir(), 'bot-'));
    const port = this.address ? Number(new URL(this.address).port) : 0;
    this.server = await startServer({ ...options, port, dataDir: this.dataDir });
    this.address = this.server.address;
  }

  request(request: HttpRequest): Promise<HttpReply> {
    return fetchNetwork.request(request);
  }

  async remove(): Promise<void> {
    await this.server?.close();
    if (this.dataDir) await rm(this.dataDir, { recursive: true, force: true });
  }
}

/** Those that a game without screens plays by. The built ones may be older. */
const tables = pbMsg.ClientConfig.decode(pbMsg.ClientConfig.encode(gameConfig));

/**
 * The same messages, transactions and features without socket and disk. These would take a third of
 * the time, and their timing would decide the order of replies, so that no seed repeats its run.
 */
export class DirectServer implements SessionServer {
  readonly address = 'http://server.invalid';
  private readonly stored = new Map<string, Uint8Array>();
  private dispatcher: Dispatcher | undefined;

  async start(options: GameOptions): Promise<void> {
    await this.dispatcher?.drained();
    const store = new Store(new MemoryDatabase(this.stored));
    this.dispatcher = createDispatcher(store, { ...options, tables });
  }

  async request({ url, form }: HttpRequest): Promise<HttpReply> {
    // As with any network, the game's present step is over before a reply can come.
    await setImmediate();
    const message = url.endsWith(DefaultBaseURL) && readMessage(form?.data ?? '');
    const reply = message && (await this.dispatcher?.dispatch({ ...message, address: '::1' }));
    if (!reply) throw new Error(`Only messages reach a server without a port, and not ${url}.`);
    return { status: 200, bytes: Buffer.from(replyText(reply), 'latin1') };
  }

  async remove(): Promise<void> {
    await this.dispatcher?.drained();
  }
}
