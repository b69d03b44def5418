import { cp, mkdtemp, rm } from 'node:fs/promises';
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
export interface SessionServer<Backup = unknown> {
  readonly address: string;
  /** Starts it, also again. */
  start(options: GameOptions): Promise<void>;
  request(request: HttpRequest): Promise<HttpReply>;
  /** Returns all that it has stored, for `restore`, which leaves the server to be started again. */
  backUp(): Promise<Backup>;
  restore(backup: Backup): Promise<void>;
  /** Ends it, and removes what it has stored. */
  remove(): Promise<void>;
}

/** Those that a game without screens plays by. The built ones may be older. */
export const tables = pbMsg.ClientConfig.decode(pbMsg.ClientConfig.encode(gameConfig));

/** The whole server, on a port and a disk: a game with screens loads its content from it. */
export class ListeningServer implements SessionServer<string> {
  address = '';
  private server: GameServer | undefined;
  private options: GameOptions = {};
  /** Holds the folders of the data and of its backups. */
  private folder = '';
  private backups = 0;

  /** `tables` take the place of those that were built. */
  constructor(private readonly tables?: pbMsg.ClientConfig) {}

  async start(options: GameOptions): Promise<void> {
    await this.server?.close();
    this.folder ||= await mkdtemp(join(tmpdir(), 'bot-'));
    const port = this.address ? Number(new URL(this.address).port) : 0;
    this.options = options;
    this.server = await startServer({
      ...options,
      port,
      dataDir: this.dataDir,
      tables: this.tables,
    });
    this.address = this.server.address;
  }

  request(request: HttpRequest): Promise<HttpReply> {
    return fetchNetwork.request(request);
  }

  async remove(): Promise<void> {
    await this.server?.close();
    if (this.folder) await rm(this.folder, { recursive: true, force: true });
  }

  /** Returns the name of a folder. */
  async backUp(): Promise<string> {
    const backup = join(this.folder, `backup-${++this.backups}`);
    await this.server?.close();
    await cp(this.dataDir, backup, { recursive: true });
    await this.start(this.options);
    return backup;
  }

  async restore(backup: string): Promise<void> {
    await this.server?.close();
    await rm(this.dataDir, { recursive: true });
    await cp(backup, this.dataDir, { recursive: true });
  }

  private get dataDir(): string {
    return join(this.folder, 'data');
  }
}

/**
 * The same messages, transactions and features without socket and disk. These would take a third of
 * the time, and their timing would decide the order of replies, so that no seed repeats its run.
 */
export class DirectServer implements SessionServer<Stored> {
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

  async backUp(): Promise<Stored> {
    await this.dispatcher?.drained();
    return new MemoryDatabase(this.stored).snapshot();
  }

  async restore(backup: Stored): Promise<void> {
    await this.dispatcher?.drained();
    new MemoryDatabase(this.stored).restore(backup);
  }

  async remove(): Promise<void> {
    await this.dispatcher?.drained();
  }
}

type Stored = ReadonlyMap<string, Uint8Array>;
