import type { IncomingMessage } from 'node:http';
import type { Socket } from 'node:net';
import type { Limits } from './limits';
import { peerNetwork } from './sender-address';

/** Memory that Node.js uses for an open connection, and for each request that has arrived on it. */
const CONNECTION_BYTES = 16 * 1024;
const TLS_CONNECTION_BYTES = 64 * 1024;
const REQUEST_BYTES = 4 * 1024;

type Bounds = Pick<
  Limits,
  'addressBytes' | 'addressConnections' | 'connectionBytes' | 'connections'
>;

/**
 * Limits the memory and the open files that connections use while the server waits for their peers.
 * No connection is refused, because many phones can share one address. Instead, when an address
 * uses too much, the connection that has kept the server waiting longest is cut.
 */
export class Connections {
  private readonly all: ConnectionGroup;
  private readonly byAddress = new Map<string, ConnectionGroup>();
  private readonly byKey = new Map<string, Connection>();
  private readonly addressNotice = new Notice();

  constructor(
    private readonly bounds: Bounds,
    private readonly behindProxy: boolean,
  ) {
    const notice = new Notice();
    this.all = new ConnectionGroup(bounds.connectionBytes, bounds.connections, () =>
      notice.warnOncePerHour(
        `${TOO_MANY_CONNECTIONS} Let it open more files (ulimit -n), or give the machine more memory.`,
      ),
    );
  }

  /**
   * Called for each new connection. A TLS connection is added before its handshake, because it uses
   * memory even if the peer never finishes the handshake.
   */
  addAndEnforceLimits(socket: Socket, isForTls: boolean): void {
    const bytes = isForTls ? TLS_CONNECTION_BYTES : CONNECTION_BYTES;
    const connection = new Connection(socket, bytes, (address) => this.groupsOf(address));
    const ends = connectionKey(socket);
    connections.set(socket, connection);
    this.byKey.set(ends, connection);
    // Behind a proxy, the player's address is known only when a request arrives.
    connection.switchToAddressLimits(this.behindProxy ? null : peerNetwork(socket));
    socket.once('close', () => {
      this.byKey.delete(ends);
      connection.leaveGroups();
    });
  }

  /**
   * Called after the TLS handshake. Requests then arrive on a new socket, which wraps the one that
   * was passed to `addAndEnforceLimits`.
   */
  attachTlsSocket(socket: Socket): void {
    const connection = this.byKey.get(connectionKey(socket));
    if (connection) connections.set(socket, connection);
    else socket.destroy();
  }

  private groupsOf(address: string | null): readonly ConnectionGroup[] {
    if (address === null) return [this.all];
    let own = this.byAddress.get(address);
    if (!own) {
      const { addressBytes, addressConnections } = this.bounds;
      const advice = this.behindProxy ? '' : ' If that is your proxy, set BEHIND_PROXY=1.';
      const text = `${TOO_MANY_CONNECTIONS} They come from ${address}.${advice}`;
      const tell = () => this.addressNotice.warnOncePerHour(text);
      const forget = () => this.byAddress.delete(address);
      own = new ConnectionGroup(addressBytes, addressConnections, tell, forget);
      this.byAddress.set(address, own);
    }
    return [own, this.all];
  }
}

const TOO_MANY_CONNECTIONS =
  'Too many connections are open, so the server closes those that have kept it waiting longest.';

const connectionKey = ({ remoteAddress, remotePort, localAddress }: Socket): string =>
  [remoteAddress, remotePort, localAddress].join();

const connections = new WeakMap<Socket, Connection>();

export const connectionOf = ({ socket }: IncomingMessage): Connection =>
  connections.get(socket) as Connection;

/**
 * One connection from a peer. Its requests are handled one after the other, and their memory counts
 * towards the limit of the peer's address.
 */
export class Connection {
  /**
   * The time since which the server has been waiting for the peer to send or read data. Infinite
   * while the server itself is busy.
   */
  awaitedSince = performance.now();
  private address: string | null | undefined;
  private groups: readonly ConnectionGroup[] = [];
  /** Bytes of the request or reply that is being transferred. */
  private transferBytes = 0;
  private turn = Promise.resolve();

  constructor(
    private readonly socket: Socket,
    private bytes: number,
    private readonly groupsOf: (address: string | null) => readonly ConnectionGroup[],
  ) {}

  /**
   * Moves the connection from the limits of its previous address to those of this one. Called for
   * each request, because a proxy sends the requests of many addresses over the same connection.
   */
  switchToAddressLimits(address: string | null): void {
    if (address === this.address) return;
    this.leaveGroups();
    this.address = address;
    this.groups = this.groupsOf(address);
    for (const group of this.groups) group.addMember(this, this.bytes);
    this.enforceLimits();
  }

  leaveGroups(): void {
    for (const group of this.groups) group.removeMember(this, this.bytes);
    this.groups = [];
  }

  closeAndLeaveGroups(): void {
    this.leaveGroups();
    this.socket.destroy();
  }

  /**
   * Handles a request when the earlier ones on this connection are done. Otherwise a peer that
   * sends many requests and reads no replies would fill the memory with them.
   */
  enqueue(exchange: () => Promise<unknown>): void {
    this.countAndLimitBytes(REQUEST_BYTES);
    this.turn = this.turn.then(async () => {
      this.stopCountingTransfer();
      if (!this.socket.destroyed) await exchange();
      this.stopCountingTransfer();
      this.countAndLimitBytes(-REQUEST_BYTES);
      this.restartWaitingTime();
    });
  }

  /**
   * Restarts the time for which the server has waited for the peer. Called at the beginning of each
   * wait, and for each part of a reply. If memory or connections run short, the connection with the
   * longest wait is closed.
   */
  restartWaitingTime(): void {
    this.awaitedSince = performance.now();
  }

  /** The memory of the request or reply counts until `stopCountingTransfer` is called. */
  countAndLimitTransferMemory(bytes: number): void {
    this.transferBytes += bytes;
    this.countAndLimitBytes(bytes);
  }

  /**
   * Called when the server has received or sent everything, and no longer waits for the peer. From
   * then on, the bytes from `countAndLimitTransferMemory` don't count towards the memory limits,
   * and the connection can't be closed as the one with the longest wait.
   */
  stopCountingTransfer(): void {
    this.countAndLimitBytes(-this.transferBytes);
    this.transferBytes = 0;
    this.awaitedSince = Number.POSITIVE_INFINITY;
  }

  private countAndLimitBytes(bytes: number): void {
    this.bytes += bytes;
    for (const group of this.groups) group.bytes += bytes;
    this.enforceLimits();
  }

  private enforceLimits(): void {
    for (const group of this.groups) group.enforceLimits();
  }
}

/**
 * A group of connections with a common limit on memory and open files: those of one address, or
 * all.
 */
class ConnectionGroup {
  bytes = 0;
  private readonly members = new Set<Connection>();

  constructor(
    private readonly maxBytes: number,
    private readonly maxConnections: number,
    private readonly onCrowded: () => void,
    private readonly onEmpty = () => {},
  ) {}

  addMember(connection: Connection, bytes: number): void {
    this.members.add(connection);
    this.bytes += bytes;
  }

  removeMember(connection: Connection, bytes: number): void {
    this.members.delete(connection);
    this.bytes -= bytes;
    if (this.members.size === 0) this.onEmpty();
  }

  enforceLimits(): void {
    while (this.bytes > this.maxBytes || this.members.size > this.maxConnections) {
      const slowest = this.connectionOfSlowestPeer();
      if (!slowest) return;
      slowest.closeAndLeaveGroups();
      this.onCrowded();
    }
  }

  private connectionOfSlowestPeer(): Connection | null {
    let found: Connection | null = null;
    for (const one of this.members) {
      if (one.awaitedSince < (found?.awaitedSince ?? Number.POSITIVE_INFINITY)) found = one;
    }
    return found;
  }
}

const HOUR = 3_600_000;

/** Logs a warning at most once an hour, so that clients can't fill the operator's log. */
class Notice {
  private givenAt = Number.NEGATIVE_INFINITY;

  warnOncePerHour(text: string): void {
    const now = performance.now();
    if (now - this.givenAt < HOUR) return;
    this.givenAt = now;
    console.warn(text);
  }
}
