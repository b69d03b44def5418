import { once } from 'node:events';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';

export interface ConnectionSpeed {
  /** Bits per second in each direction. */
  readonly rate: number;
  /** Seconds that data takes to arrive, in each direction. */
  readonly latency: number;
}

/** A connection to a server that is slow in real time, like that of a phone on a train. */
export class SlowConnection {
  /** While true, no data arrives any more, and neither side gets an error. */
  isSilent = false;
  private readonly sockets = new Set<Socket>();

  private readonly proxy = createServer((near) => {
    const far = connect(Number(this.server.port), this.server.hostname);
    this.forward(near, far);
    this.forward(far, near);
  });

  private constructor(
    private readonly server: URL,
    private readonly speed: ConnectionSpeed,
  ) {}

  static async open(server: string, speed: ConnectionSpeed): Promise<SlowConnection> {
    const line = new SlowConnection(new URL(server), speed);
    await once(line.proxy.listen(0, '127.0.0.1'), 'listening');
    return line;
  }

  /** The address at which the server can be reached through this connection. */
  get address(): string {
    return `http://127.0.0.1:${(this.proxy.address() as AddressInfo).port}`;
  }

  close(): void {
    this.proxy.close();
    for (const socket of this.sockets) socket.destroy();
  }

  private forward(from: Socket, to: Socket): void {
    const { rate, latency } = this.speed;
    this.sockets.add(from);
    /**
     * The time at which all data sent so far will have left, in ms of `performance.now()`. Starts
     * with one round trip, which is what opening a connection takes.
     */
    let free = performance.now() + 2000 * latency;
    const arrive = (action: () => void): void => {
      setTimeout(() => this.isSilent || action(), free + 1000 * latency - performance.now());
    };
    from.on('data', (data) => {
      free = Math.max(free, performance.now()) + (data.length * 8000) / rate;
      arrive(() => to.write(data));
    });
    from.on('end', () => arrive(() => to.end()));
    from.on('error', () => to.destroy());
    from.on('close', () => this.sockets.delete(from));
  }
}
