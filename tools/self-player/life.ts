import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type GameServer, startServer } from '../../server/start-server';
import { Logger } from '../../src/core/logger';
import { RandomGenerator } from '../../src/core/random-generator';
import { random } from '../../src/engine';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { RoomInfoProvider } from '../../src/rooms/model/room-info-provider';
import { Books, type Ledger, tell } from './books';
import { Mind } from './mind';
import type { Move, MoveKind } from './moves';
import { Phone } from './phone';
import type { PlayedGame } from './played-game';
import { RulesGame } from './rules-game';
import { Sight } from './sight';
import { Troubles } from './troubles';
import { World } from './world';

/** Seconds that a person takes for a tap or a drag. */
const PACE = 1.2;
/** What is watched besides, in seconds. */
const watching: Partial<Record<MoveKind, number>> = { build: 4, nextRoom: 20, deliver: 1 };
/** The game gives no point of energy sooner; a player who has none comes back after some. */
const HOURS_AWAY = [1.5, 4.5] as const;
const [MORNING, HOUR] = [8, 3600];
/** Looks at a game that has nothing to offer, before a player goes away again. */
const PATIENCE = 10;

export interface LifeOptions {
  readonly seed: number;
  readonly faults?: boolean;
  readonly makeGame?: (phone: Phone) => PlayedGame;
  readonly onMove?: (move: Move) => void;
  /** There was nothing to do but to come back later. */
  readonly onRest?: (why: 'energy' | 'producers') => void;
  readonly onTrouble?: (what: string) => void;
}

/** One player's life with the game, against a server of its own. Any fault of the game ends it. */
export class Life {
  /** Seconds that the player looked at the game. */
  played = 0;
  readonly world = new World();
  readonly phone = new Phone(() => this.server.address);
  readonly game: PlayedGame;
  readonly errors: string[] = [];
  private readonly chance: RandomGenerator;
  private readonly mind = new Mind();
  private readonly troubles: Troubles | null;
  /** The thing on the board that a tap would use. */
  private chosen: object | null = null;
  private server!: GameServer;
  private folder = '';
  private books!: Books;

  constructor(private readonly options: LifeOptions) {
    const { seed, faults, makeGame = (phone) => new RulesGame(phone) } = options;
    this.game = makeGame(this.phone);
    this.chance = new RandomGenerator(seed);
    this.troubles = faults ? new Troubles(this, new RandomGenerator(seed + 3_000_000)) : null;
    const luck = new RandomGenerator(seed + 1_000_000);
    random.next = () => luck.random();
    Logger.divert((line, parts) => {
      const text = parts.map(String).join(' ');
      const isHeard = line === 'error' && !this.game.isDead;
      if (isHeard && !this.troubles?.explain(text)) this.errors.push(text);
    });
  }

  async begin(): Promise<void> {
    this.folder = await mkdtemp(join(tmpdir(), 'self-player-'));
    await this.startServer();
    await this.open();
    this.books = new Books(this.world);
    this.listen();
  }

  async end(): Promise<void> {
    this.game.kill();
    this.world.end();
    await this.server.close();
    await rm(this.folder, { recursive: true, force: true });
  }

  async playUntil(isOver: () => boolean): Promise<void> {
    while (!isOver()) {
      await this.troubles?.strike();
      await this.game.ready();
      this.demand(this.books.close(), 'what came up');
      const move = this.mind.decide();
      if (move) await this.act(move);
      else await this.rest();
    }
  }

  // ---- what the player does ----

  private async act(move: Move): Promise<void> {
    const check = this.books.expect(move);
    const touches = this.touchesFor(move);
    const isDone = await this.game.perform(move);
    if (this.game.isDead) return this.reopen();
    if (!isDone) return;
    this.demand(check(), `the move "${move.kind}"`);
    await this.pass(PACE * touches + (watching[move.kind] ?? 0));
    this.options.onMove?.(move);
  }

  /** A tap uses what is chosen already; anything else has to be tapped twice. */
  private touchesFor(move: Move): number {
    const { chosen } = this;
    const grid = 'grid' in move ? move.grid : null;
    this.chosen = move.kind === 'drag' ? move.to : grid;
    return move.kind === 'drag' || !grid || grid === chosen ? 1 : 2;
  }

  /** The player puts the phone away until there is energy again, and sleeps at night. */
  private async rest(): Promise<void> {
    this.options.onRest?.(this.reasonToRest());
    const [least, most] = HOURS_AWAY;
    let seconds = (least + (most - least) * this.chance.random()) * HOUR;
    const hour = (this.world.hour + seconds / HOUR) % 24;
    if (hour < MORNING) seconds += (MORNING - hour) * HOUR;
    this.game.sleep();
    await this.settle();
    this.world.skip(seconds);
    this.game.wake();
    await this.pass(PACE);
    // The server has to say how late it is first.
    for (let looks = 0; looks < PATIENCE && isEmpty(); looks++) await this.pass(PACE);
    if (isEmpty() && !this.troubles) throw new Error('Hours brought no energy.');
  }

  /** Waiting must help, or the player is lost for ever. */
  private reasonToRest(): 'energy' | 'producers' {
    if (isEmpty()) return 'energy';
    const { free, orders, room } = new Sight();
    if (free.some(({ item }) => item.secondsLeft > 0)) return 'producers';
    const wanted = orders.map(({ taskId }) => taskId);
    throw new Error(`A dead end: ${room} free cells, orders ${wanted}.`);
  }

  // ---- time and the world ----

  /** Lets time pass before the player's eyes. */
  async pass(seconds: number): Promise<void> {
    this.played += seconds;
    await this.settle();
    this.world.pass(seconds, this.game.frame);
    await this.settle();
    if (this.game.isDead) await this.reopen();
    else this.demand(this.books.close(), 'a while');
  }

  /** Lets the real world catch up with what the game asked of it. */
  async settle(): Promise<void> {
    do await new Promise((resolve) => setImmediate(resolve));
    while (this.game.isWaiting);
  }

  /** The app was killed: all is as it was when it was saved last, and nothing in between. */
  async reopen(): Promise<void> {
    const { books } = this;
    // What the start itself saves is no measure for what it found.
    this.phone.onWrite = () => {};
    await this.open();
    this.demand(books.reopen(), 'a new start');
    this.listen();
  }

  /** The server gives a new phone all that the old one had. */
  async moveToNewPhone(): Promise<void> {
    this.troubles?.end();
    const { userData } = PlayerManager.instance;
    PlayerManager.forceSync();
    while (userData.store.facts.base !== userData.version) await this.pass(1);
    this.game.kill();
    this.phone.renew();
    await this.reopen();
  }

  private listen(): void {
    this.phone.onWrite = (key) => {
      if (key.includes('contents')) this.books.save();
    };
    this.books.save();
  }

  private async open(): Promise<void> {
    let isOpen = false;
    while (!isOpen) {
      // The app can also be killed on its way.
      const opening = this.game.open().then(() => {
        isOpen = !this.game.isDead;
      });
      await this.settle();
      while (!isOpen && !this.game.isDead) {
        this.world.pass(0.1);
        await this.settle();
      }
      if (isOpen) await opening;
    }
  }

  async startServer(): Promise<void> {
    const luck = new RandomGenerator(this.options.seed + 2_000_000);
    this.server = await startServer({
      port: this.server ? Number(new URL(this.server.address).port) : 0,
      dataDir: this.folder,
      clock: () => this.world.now,
      random: () => luck.random(),
    });
  }

  async restartServer(): Promise<void> {
    await this.server.close();
    await this.startServer();
  }

  tellTrouble(what: string): void {
    this.options.onTrouble?.(what);
  }

  private demand(open: Ledger, cause: string): void {
    if (open.size > 0) this.errors.push(`After ${cause}: ${tell(open)}`);
    if (this.errors.length === 0) return;
    const place = `Seed ${this.options.seed}, ${Math.round(this.played)} s played`;
    throw new Error(`${place}:\n${this.errors.join('\n')}`);
  }

  get roomsDone(): number {
    const { mainRoom: room } = RoomInfoProvider;
    const place = Number(room.roomId) % 1000;
    return place - 1 + Number(room.isRoomObjectAllBuilt);
  }
}

const isEmpty = (): boolean =>
  PlayerManager.instance.userResData.getResourceByType(ResourceType.Power) < 1;
