import { setImmediate } from 'node:timers/promises';
import type { ScheduleName } from '../../content/calendar';
import { Calendar } from '../../server/calendar';
import { type GameOptions, type GameServer, startServerWithStore } from '../../server/start-server';
import { Store } from '../../server/store/store';
import { features } from '../../src/app/features';
import type { Game } from '../../src/app/game';
import { launch } from '../../src/app/launch';
import type { Feature } from '../../src/core/define-feature';
import { loadViewModules } from '../../src/core/define-feature';
import { Entry } from '../../src/core/entry';
import { Logger } from '../../src/core/logger';
import { PrefUtils } from '../../src/core/pref-utils';
import { clock, type Node, setHost, stage } from '../../src/engine';
import { Finger, findVisibleNode } from '../../src/engine/host/node/finger';
import { Screen } from '../../src/engine/host/node/open-screen';
import { MemoryFiles, MemoryTexts } from '../../src/engine/storage/memory';
import { PrivacyAgreedKey } from '../../src/platform/consent';
import { type AnyViewController, BaseViewController } from '../../src/ui';
import { MemoryDatabase } from '../../tools/bot/memory-database';
import { createPlayerPastGuides } from '../support/guided-player';
import { restartAtAddress } from '../support/restart-at-address';
import { endGame } from './end-game';
import { GameHost } from './game-host';

/**
 * Seconds of the game's clock after which `runUntil` gives up. A busy machine only makes this clock
 * slower.
 */
const LONGEST_WAIT = 3600;
/** Milliseconds of real time for which the game may wait for files or for the server. */
const LONGEST_HALT = 60_000;

/**
 * Returns the condition's source code, without the prefixes that the test runner adds to imported
 * names.
 */
const sourceOf = (condition: () => unknown): string =>
  String(condition)
    .replace(/^\(\) => /, '')
    .replace(/\(0, (__vi_import_\d+__\.\w+)\)/g, '$1')
    .replace(/__vi_import_\d+__\./g, '');

const storeOf = (stored: Map<string, Uint8Array>): Store => new Store(new MemoryDatabase(stored));

/**
 * The whole game on a screen without a browser, connected to a real server. The game's clock only
 * runs while the test lets it.
 */
export class GameRun {
  /** Warnings and errors in the game's log. */
  readonly logged: string[] = [];
  readonly screen: Screen;
  readonly finger: Finger;
  private opened: Game | null = null;
  private device = 'phone';
  /** The storage of each device that isn't in use at the moment. */
  private readonly devices = new Map<string, Pick<GameHost, 'preferences' | 'files'>>();
  private calendar = Calendar.empty;

  private constructor(
    public server: GameServer,
    /** The server's storage, which outlives the server. */
    private readonly stored: Map<string, Uint8Array>,
    private readonly host: GameHost,
    /** The features with which the game will start next. */
    public features: readonly Feature[],
  ) {
    this.screen = new Screen(host);
    this.finger = new Finger(this.screen);
    Logger.divert((line, parts) => {
      if (line === 'warn' || line === 'error') this.logged.push(parts.map(String).join(' '));
    });
  }

  /**
   * Creates a device and a server without players. The game isn't open yet. `added` are further
   * features that the test needs.
   */
  static async prepare(...added: readonly Feature[]): Promise<GameRun> {
    // Loads all code first, because the game's clock would continue to run while a module loads.
    await loadViewModules(features);
    const stored = new Map<string, Uint8Array>();
    const server = await startServerWithStore(storeOf(stored), {
      port: 0,
      testing: true,
      standIns: true,
    });
    const host = new GameHost(server.address);
    setHost(host);
    return new GameRun(server, stored, host, [...features, ...added]);
  }

  /** Starts the main game for a player who has seen the terms, the story and the guides. */
  static async start(...added: readonly Feature[]): Promise<GameRun> {
    const run = await GameRun.prepare(...added);
    const preferences = await createPlayerPastGuides(run.server.address);
    for (const [key, value] of Object.entries(preferences)) PrefUtils.setString(key, value);
    return run.openAndSkipStory();
  }

  /**
   * Opens the game, and skips the terms and the story. For a new player, the first guide begins
   * next.
   */
  async openAndSkipStory(): Promise<this> {
    PrefUtils.setBool(PrivacyAgreedKey, true);
    await this.open();
    // Buttons ignore taps in the first moment after they have appeared.
    this.screen.wait(0.3);
    this.finger.tap('skip_btn');
    await this.runUntil(() => this.game.showStory === false && !this.find('story_view'));
    return this;
  }

  /**
   * Opens the game, and runs it until the loading screen is gone. Can be called again to reopen the
   * game on the same device.
   */
  async open(): Promise<this> {
    await this.launch();
    await this.runUntil(() => this.game !== null);
    await this.runPastFirstFrames();
    return this;
  }

  /** Runs a few more frames, in which the game does the rest of its start. */
  async runPastFirstFrames(): Promise<void> {
    const first = clock.frame;
    await this.runUntil(() => clock.frame > first + 3);
  }

  /** Like `open`, but returns at once, for tests that watch the start. */
  async launch(): Promise<void> {
    await endGame();
    this.opened = null;
    launch(this.host, this.features).then(
      (game) => {
        this.opened = game;
      },
      (error) => this.logged.push(String(error)),
    );
  }

  /**
   * Runs the game until the condition is true. The game's clock stops while the game waits for
   * files or the server, so a busy machine produces the same frames as an idle one.
   *
   * `awaited` describes the condition in the error message. Set it where the condition's source
   * code would say too little.
   */
  async runUntil(condition: () => unknown, awaited = sourceOf(condition)): Promise<void> {
    const end = clock.time + LONGEST_WAIT;
    let lastFrame = performance.now();
    while (clock.time < end && performance.now() < lastFrame + LONGEST_HALT) {
      await setImmediate();
      if (this.host.isBusy) continue;
      if (condition()) return;
      clock.runFrame(1 / 60);
      lastFrame = performance.now();
    }
    const open = Entry.instance?.controllersDerivedFrom(BaseViewController) ?? [];
    const views = open.filter(({ view }) => view?.isActive()).map(({ viewName }) => viewName);
    const log = this.logged.map((line) => `\n  ${line}`).join('') || ' nothing';
    throw new Error(
      `Timed out while waiting for ${awaited}.\nOpen views: ${views.join(', ') || 'none'}\nWarnings and errors:${log}`,
    );
  }

  /** The running game. Null, despite the type, until the game is open. */
  get game(): Game {
    return this.opened as Game;
  }

  controller<T extends AnyViewController>(type: new () => T): T {
    return Entry.require(type);
  }

  /** Returns the first visible node with this name or path. */
  find(path: string): Node | null {
    return findVisibleNode(path);
  }

  /**
   * Runs the game until a node with this name is visible, and then for another second, so that it
   * has stopped moving.
   */
  async runUntilShown(name: string): Promise<void> {
    await this.runUntil(() => this.find(name), `the node "${name}"`);
    this.screen.wait(1);
  }

  /** Taps twice at the same point, even if the first tap changes what is there. */
  tapTwice(path: string): void {
    const point = this.find(path)?.worldPosition;
    if (!point) throw new Error(`There is no "${path}" to tap.`);
    const { x, y } = point;
    this.finger.tap({ x, y }).tap({ x, y });
  }

  /** Waits for the reward window, and taps until it is closed. */
  async tapThroughRewards(): Promise<void> {
    await this.runUntilShown('reward_view');
    await this.runUntil(() => {
      const button = [...(this.find('reward_view')?.walk() ?? [])].find(
        ({ name, activeInHierarchy }) => name === 'click_btn' && activeInHierarchy,
      );
      if (button) this.finger.tap(button);
      return !this.find('reward_view');
    });
    this.screen.wait(1.2);
  }

  /** Saves the current screen as build/pictures/NAME.png. */
  async savePicture(name: string): Promise<void> {
    this.host.isWatched = true;
    stage.updateSize();
    await this.screen.savePicture(`build/pictures/${name}.png`);
    this.host.isWatched = false;
  }

  /**
   * Closes the game and switches to the device with this name, which is empty the first time. The
   * game isn't opened there yet.
   */
  async closeAndSwitchDevice(device: string): Promise<void> {
    await this.runUntil(() => !this.host.isBusy);
    await endGame();
    const { preferences, files } = this.host;
    this.devices.set(this.device, { preferences, files });
    const empty = { preferences: new MemoryTexts(), files: new MemoryFiles() };
    Object.assign(this.host, this.devices.get(device) ?? empty);
    this.device = device;
  }

  /**
   * Restarts the server with a calendar on which these live events are running, and opens the game
   * again.
   */
  async restartWithEvents(...names: readonly ScheduleName[]): Promise<void> {
    this.calendar = Calendar.openingToday(names, Date.now() / 1000);
    // Waits for pending replies first, so that no request meets a server that is gone.
    await this.runUntil(() => !this.host.isBusy);
    await endGame();
    await this.stopServer();
    await this.startServer();
    await this.open();
  }

  async stopServer(): Promise<void> {
    await this.server.close();
    // Gives all clients time to notice that their connections are closed, so that they open new
    // ones.
    for (let turn = 0; turn < 3; turn++) await setImmediate();
  }

  async startServer(options: GameOptions = {}): Promise<void> {
    const all = { calendar: this.calendar, testing: true, standIns: true, ...options };
    this.server = await restartAtAddress(this.server.address, (port) =>
      startServerWithStore(storeOf(this.stored), { port, ...all }),
    );
  }

  /**
   * Backs the server's data up. Returns a function that restores them, so that the server forgets
   * everything that has happened since.
   */
  async backUpServer(): Promise<() => Promise<void>> {
    await this.runUntil(() => !this.host.isBusy);
    const backup = new MemoryDatabase(this.stored).snapshot();
    return async () => {
      await this.runUntil(() => !this.host.isBusy);
      await this.stopServer();
      new MemoryDatabase(this.stored).restore(backup);
      await this.startServer();
    };
  }

  async close(): Promise<void> {
    await endGame();
    await this.server.close();
  }
}
