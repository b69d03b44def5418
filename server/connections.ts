import type { IncomingMessage } from 'node:http';
import type { Socket } from 'node:net';
import type { Limits } from './limits';
import { peerAddress } from './sender-address';

/** What Node takes for an open connection, and for each request that has arrived on it. */
const CONNECTION_BYTES = 16 * 1024;
const TLS_CONNECTION_BYTES = 64 * 1024;
const REQUEST_BYTES = 4 * 1024;

type Bounds = Pick<
  Limits,
  'addressBytes' | 'addressConnections' | 'connectionBytes' | 'connections'
>;

/**
 * Bounds the memory and the files that peers take up while the server waits for them. Many phones share one
 * address, so nobody is refused for what others do there: when an address takes up too much, the
 * connection that has kept the server waiting longest is cut.
 */
export class Connections {
  private readonly all: Account;
  private readonly byAddress = new Map<string, Account>();
  private readonly byKey = new Map<string, Connection>();
  private readonly addressNotice = new Notice();

  constructor(
    private readonly bounds: Bounds,
    private readonly behindProxy: boolean,
  ) {
    const notice = new Notice();
    this.all = new Account(bounds.connectionBytes, bounds.connections, () =>
      notice.warnHourly(
        `${TOO_MANY_CONNECTIONS} Let the server open more files (ulimit -n), or give it more memory.`,
      ),
    );
  }

  /** Also before its TLS handshake, which a peer may never finish. */
  add(socket: Socket, isForTls: boolean): void {
    const bytes = isForTls ? TLS_CONNECTION_BYTES : CONNECTION_BYTES;
    const connection = new Connection(socket, bytes, (address) => this.accountsOf(address));
    const ends = connectionKey(socket);
    connections.set(socket, connection);
    this.byKey.set(ends, connection);
    // A proxy's first request tells whom it serves.
    connection.setAddress(this.behindProxy ? null : peerAddress(socket));
    socket.once('close', () => {
      this.byKey.delete(ends);
      connection.leaveAccounts();
    });
  }

  /** After the handshake, requests come from a socket around the one that was added. */
  addSecureSocket(socket: Socket): void {
    const connection = this.byKey.get(connectionKey(socket));
    if (connection) connections.set(socket, connection);
    else socket.destroy();
  }

  private accountsOf(address: string | null): readonly Account[] {
    if (address === null) return [this.all];
    let own = this.byAddress.get(address);
    if (!own) {
      const { addressBytes, addressConnections } = this.bounds;
      const advice = this.behindProxy ? '' : ' If that is your proxy, set BEHIND_PROXY=1.';
      const text = `${TOO_MANY_CONNECTIONS} They come from ${address}.${advice}`;
      const tell = () => this.addressNotice.warnHourly(text);
      const forget = () => this.byAddress.delete(address);
      own = new Account(addressBytes, addressConnections, tell, forget);
      this.byAddress.set(address, own);
    }
    return [own, this.all];
  }
}

const TOO_MANY_CONNECTIONS =
  'Too many connections are open, and those that have waited longest are cut.';

const connectionKey = ({ remoteAddress, remotePort, localAddress }: Socket): string =>
  [remoteAddress, remotePort, localAddress].join();

const connections = new WeakMap<Socket, Connection>();

export const connectionOf = ({ socket }: IncomingMessage): Connection =>
  connections.get(socket) as Connection;

/** One peer's connection. Its requests take turns, and what they take up is charged to its address. */
export class Connection {
  /** When the server began to wait for the peer to send or read; infinite while it is at work. */
  awaitedSince = performance.now();
  private address: string | null | undefined;
  private accounts: readonly Account[] = [];
  /** For the request whose turn it is. */
  private heldBytes = 0;
  private turn = Promise.resolve();

  constructor(
    private readonly socket: Socket,
    private bytes: number,
    private readonly accountsOf: (address: string | null) => readonly Account[],
  ) {}

  /** A proxy's connection carries the requests of many addresses. */
  setAddress(address: string | null): void {
    if (address === this.address) return;
    this.leaveAccounts();
    this.address = address;
    this.accounts = this.accountsOf(address);
    for (const account of this.accounts) account.add(this, this.bytes);
    this.enforceLimits();
  }

  leaveAccounts(): void {
    for (const account of this.accounts) account.remove(this, this.bytes);
    this.accounts = [];
  }

  cut(): void {
    this.leaveAccounts();
    this.socket.destroy();
  }

  /** Requests that were sent ahead wait: their replies would pile up before a peer who reads none. */
  enqueue(exchange: () => Promise<unknown>): void {
    this.charge(REQUEST_BYTES);
    this.turn = this.turn.then(async () => {
      this.stopWaiting();
      if (!this.socket.destroyed) await exchange();
      this.stopWaiting();
      this.charge(-REQUEST_BYTES);
      this.startWaiting();
    });
  }

  startWaiting(): void {
    this.awaitedSince = performance.now();
  }

  /** Until `release`. */
  addHeldBytes(bytes: number): void {
    this.heldBytes += bytes;
    this.charge(bytes);
  }

  /** The server has all that it waited for. */
  stopWaiting(): void {
    this.charge(-this.heldBytes);
    this.heldBytes = 0;
    this.awaitedSince = Number.POSITIVE_INFINITY;
  }

  private charge(bytes: number): void {
    this.bytes += bytes;
    for (const account of this.accounts) account.bytes += bytes;
    this.enforceLimits();
  }

  private enforceLimits(): void {
    for (const account of this.accounts) account.enforceLimits();
  }
}

/** Connections that share one limit of memory and of files. */
class Account {
  bytes = 0;
  private readonly members = new Set<Connection>();

  constructor(
    private readonly maxBytes: number,
    private readonly maxConnections: number,
    private readonly onCrowded: () => void,
    private readonly onEmpty = () => {},
  ) {}

  add(connection: Connection, bytes: number): void {
    this.members.add(connection);
    this.bytes += bytes;
  }

  remove(connection: Connection, bytes: number): void {
    this.members.delete(connection);
    this.bytes -= bytes;
    if (this.members.size === 0) this.onEmpty();
  }

  enforceLimits(): void {
    while (this.bytes > this.maxBytes || this.members.size > this.maxConnections) {
      const slowest = this.longestWaitedFor();
      if (!slowest) return;
      slowest.cut();
      this.onCrowded();
    }
  }

  private longestWaitedFor(): Connection | null {
    let found: Connection | null = null;
    for (const one of this.members) {
      if (one.awaitedSince < (found?.awaitedSince ?? Number.POSITIVE_INFINITY)) found = one;
    }
    return found;
  }
}

const HOUR = 3_600_000;

/** For the operator's log, which others could fill. */
class Notice {
  private givenAt = Number.NEGATIVE_INFINITY;

  /** At most once in an hour. */
  warnHourly(text: string): void {
    const now = performance.now();
    if (now - this.givenAt < HOUR) return;
    this.givenAt = now;
    console.warn(text);
  }
}
