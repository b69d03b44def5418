import type { IncomingMessage } from 'node:http';
import type { Socket } from 'node:net';
import type { Limits } from './limits';
import { peerAddress } from './sender-address';

/** What Node takes for an open connection, and for each request that has arrived on it. */
const CONNECTION_BYTES = 16 * 1024;
const TLS_CONNECTION_BYTES = 64 * 1024;
const REQUEST_BYTES = 4 * 1024;

/**
 * Bounds the memory that peers take up while the server waits for them. Many phones share one
 * address, so nobody is refused for what others do there: when an address takes up too much, the
 * connection that has kept the server waiting longest is cut.
 */
export class Connections {
  private readonly all: Account;
  private readonly byAddress = new Map<string, Account>();
  private readonly byEnds = new Map<string, Connection>();

  constructor(private readonly bounds: Pick<Limits, 'addressBytes' | 'connectionBytes'>) {
    this.all = new Account(bounds.connectionBytes);
  }

  /** Also before its TLS handshake, which a peer may never finish. */
  add(socket: Socket, isForTls: boolean): void {
    const bytes = isForTls ? TLS_CONNECTION_BYTES : CONNECTION_BYTES;
    const connection = new Connection(socket, bytes, (address) => this.accountsOf(address));
    const ends = endsOf(socket);
    connections.set(socket, connection);
    this.byEnds.set(ends, connection);
    connection.belongTo(peerAddress(socket));
    socket.once('close', () => {
      this.byEnds.delete(ends);
      connection.leave();
    });
  }

  /** After the handshake, requests come from a socket around the one that was added. */
  secure(socket: Socket): void {
    const connection = this.byEnds.get(endsOf(socket));
    if (connection) connections.set(socket, connection);
    else socket.destroy();
  }

  private accountsOf(address: string): readonly Account[] {
    let own = this.byAddress.get(address);
    if (!own) {
      own = new Account(this.bounds.addressBytes, () => this.byAddress.delete(address));
      this.byAddress.set(address, own);
    }
    return [own, this.all];
  }
}

const endsOf = ({ remoteAddress, remotePort, localAddress }: Socket): string =>
  [remoteAddress, remotePort, localAddress].join();

const connections = new WeakMap<Socket, Connection>();

export const connectionOf = ({ socket }: IncomingMessage): Connection =>
  connections.get(socket) as Connection;

/** One peer's connection. Its requests take turns, and what they take up is charged to its address. */
export class Connection {
  /** When the server began to wait for the peer to send or read; infinite while it is at work. */
  awaitedSince = performance.now();
  private address: string | null = null;
  private accounts: readonly Account[] = [];
  /** For the request whose turn it is. */
  private held = 0;
  private turn = Promise.resolve();

  constructor(
    private readonly socket: Socket,
    private bytes: number,
    private readonly accountsOf: (address: string) => readonly Account[],
  ) {}

  /** A proxy's connection carries the requests of many addresses. */
  belongTo(address: string): void {
    if (address === this.address) return;
    this.leave();
    this.address = address;
    this.accounts = this.accountsOf(address);
    for (const account of this.accounts) account.enter(this, this.bytes);
    this.makeRoom();
  }

  leave(): void {
    for (const account of this.accounts) account.leave(this, this.bytes);
    this.accounts = [];
  }

  cut(): void {
    this.leave();
    this.socket.destroy();
  }

  /** Requests that were sent ahead wait: their replies would pile up before a peer who reads none. */
  enqueue(exchange: () => Promise<unknown>): void {
    this.charge(REQUEST_BYTES);
    this.turn = this.turn.then(async () => {
      this.release();
      if (!this.socket.destroyed) await exchange();
      this.release();
      this.charge(-REQUEST_BYTES);
      this.awaitPeer();
    });
  }

  awaitPeer(): void {
    this.awaitedSince = performance.now();
  }

  /** Until `release`. */
  hold(bytes: number): void {
    this.held += bytes;
    this.charge(bytes);
  }

  /** The server has all that it waited for. */
  release(): void {
    this.charge(-this.held);
    this.held = 0;
    this.awaitedSince = Number.POSITIVE_INFINITY;
  }

  private charge(bytes: number): void {
    this.bytes += bytes;
    for (const account of this.accounts) account.bytes += bytes;
    this.makeRoom();
  }

  private makeRoom(): void {
    for (const account of this.accounts) account.makeRoom();
  }
}

/** Connections that share one limit. */
class Account {
  bytes = 0;
  private readonly members = new Set<Connection>();

  constructor(
    private readonly limit: number,
    private readonly whenEmpty = () => {},
  ) {}

  enter(connection: Connection, bytes: number): void {
    this.members.add(connection);
    this.bytes += bytes;
  }

  leave(connection: Connection, bytes: number): void {
    this.members.delete(connection);
    this.bytes -= bytes;
    if (this.members.size === 0) this.whenEmpty();
  }

  makeRoom(): void {
    while (this.bytes > this.limit) {
      const slowest = this.longestAwaited();
      if (!slowest) return;
      slowest.cut();
    }
  }

  private longestAwaited(): Connection | null {
    let found: Connection | null = null;
    for (const one of this.members) {
      if (one.awaitedSince < (found?.awaitedSince ?? Number.POSITIVE_INFINITY)) found = one;
    }
    return found;
  }
}
