import { setTimeout as sleep } from 'node:timers/promises';
import { Calendar, parseEventsSetting } from '../../server/calendar';
import { createBuiltPageHandler } from '../../server/page';
import { type GameServer, startServerWithStore } from '../../server/start-server';
import { Store } from '../../server/store/store';
import { restartAtAddress } from '../../tests/support/restart-at-address';
import { MemoryDatabase } from '../bot/memory-database';
import { createStandInPage, installLatestBuild } from '../platforms/stand-in-page';
import { parseTarget } from '../platforms/targets';
import { buildTarget } from '../run/release';
import { Device, STORAGE_PREFIX, type Texts } from './device';
import type { PlayedWorld } from './played-world';

const ACCEPTED_TERMS = ['arggered_privacy', 'true'] as const;
const HOUR = 3_600_000;

interface Options {
  readonly folder: string;
  readonly screen: { readonly width: number; readonly height: number };
  readonly density: number;
  readonly world: PlayedWorld | undefined;
  readonly events?: string;
  readonly review?: string;
  readonly platform?: string;
  readonly channel?: string;
}

/** A server, the devices that play on it, and the clock that they share. */
export class Lab {
  private readonly devices: Device[] = [];
  private server!: GameServer;
  /** Milliseconds by which the lab's clock is ahead of this machine's. */
  private ahead = 0;
  private stoppedAt: number | null = null;
  private readonly stored: Map<string, Uint8Array>;

  private constructor(private readonly options: Options) {
    const { world } = options;
    if (world) this.ahead = world.time - Date.now();
    this.stored = new Map(world?.stored);
  }

  static async open(options: Options): Promise<Lab> {
    const lab = new Lab(options);
    await lab.installPlatformApp();
    await lab.startServer(options.events);
    const { texts } = options.world ?? {};
    // The bot has played without a screen, so nobody has asked it to accept the terms.
    await lab.addDevice(texts ? [...texts, ACCEPTED_TERMS] : []);
    return lab;
  }

  /** Returns everything that a script can use by its name. */
  scriptTools() {
    const [first] = this.devices as [Device];
    return {
      lab: this,
      devices: this.devices,
      sleep: (seconds: number) => sleep(seconds * 1000),
      ...first.scriptTools(),
      /** Puts all phones away for this many hours. */
      skipHours: (hours: number) => this.skipHours(hours),
      now: () => new Date(Date.now() + this.ahead).toISOString(),
      /**
       * Restarts the server, which keeps its stored data. `events` are live events that open now,
       * in place of the usual calendar.
       */
      restartServer: (events?: string) => this.restartServer(events),
      /** Opens another phone of the same player, and returns its tools. */
      secondDevice: async () => {
        const login = await first.evaluate(
          (key) => localStorage.getItem(key),
          `${STORAGE_PREFIX}login`,
        );
        return (
          await this.addDevice(login ? [['login', login], ACCEPTED_TERMS] : [])
        ).scriptTools();
      },
      /** Opens the phone of another, new player, and returns its tools. */
      otherPlayer: async () => (await this.addDevice([])).scriptTools(),
    };
  }

  /** Stops the game's time on all devices. Time passes only while a script is running. */
  async stopTime(): Promise<void> {
    this.stoppedAt = Date.now();
    await Promise.allSettled(this.devices.map((device) => device.stopTime()));
  }

  async resumeTime(): Promise<void> {
    this.ahead -= Date.now() - (this.stoppedAt ?? Date.now());
    this.stoppedAt = null;
    await Promise.allSettled(this.devices.map((device) => device.resumeTime(this.ahead)));
  }

  takeErrors(): string[] {
    return this.devices.flatMap((device) => device.game.errors.splice(0));
  }

  async close(): Promise<void> {
    await Promise.all(this.devices.map(({ game }) => game.close()));
    await this.server.close();
  }

  private async skipHours(hours: number): Promise<void> {
    const hide = (isHidden: boolean) =>
      Promise.all(this.devices.map((device) => device.setHidden(isHidden)));
    await hide(true);
    await sleep(300);
    this.ahead += hours * HOUR;
    await Promise.all(this.devices.map((device) => device.setClockAhead(this.ahead)));
    await hide(false);
  }

  private async restartServer(events?: string): Promise<void> {
    await this.server.close();
    await restartAtAddress(this.server.address, (port) => this.startServer(events, port));
  }

  private async installPlatformApp(): Promise<void> {
    const target = parseTarget(this.options.platform);
    if (target === 'web') return;
    if (!(await buildTarget(target, { isForStandIn: true })))
      throw new Error(`The app for ${target} could not be built. The reason is above.`);
    installLatestBuild(target);
  }

  private async startServer(events?: string, port = 0): Promise<void> {
    const { platform, channel, review } = this.options;
    const clock = () => Date.now() + this.ahead;
    const target = parseTarget(platform);
    this.server = await startServerWithStore(new Store(new MemoryDatabase(this.stored)), {
      port,
      clock,
      standIns: true,
      inReview: review?.split(','),
      calendar: events
        ? Calendar.openingToday(parseEventsSetting(events), clock() / 1000)
        : undefined,
      servePage: () =>
        target === 'web' ? createBuiltPageHandler() : createStandInPage(target, channel),
    });
  }

  private async addDevice(texts: Texts): Promise<Device> {
    const { folder, screen, density } = this.options;
    const number = this.devices.length + 1;
    const setup = { folder, screen, density, number, texts, ahead: this.ahead };
    const device = await Device.open(this.server.address, setup);
    this.devices.push(device);
    return device;
  }
}
