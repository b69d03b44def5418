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
import { Finger, findShown } from '../../src/engine/host/node/finger';
import { Screen } from '../../src/engine/host/node/open-screen';
import { MemoryFiles, MemoryTexts } from '../../src/engine/storage/memory';
import { PrivacyAgreedKey } from '../../src/platform/consent';
import { type AnyViewController, BaseViewController } from '../../src/ui';
import { MemoryDatabase } from '../../tools/bot/memory-database';
import { createGuidedPlayer } from '../support/guided-player';
import { restartAtAddress } from '../support/start-again';
import { endGame } from './end-game';
import { GameHost } from './game-host';

/** Seconds of the game's time, which a busy machine only runs more slowly. */
const LONGEST_WAIT = 3600;
/** Milliseconds for which the game may wait for files or the server. */
const LONGEST_HALT = 60_000;

/** Without the prefixes that the test runner puts before imported names. */
const sourceOf = (condition: () => unknown): string =>
  String(condition)
    .replace(/^\(\) => /, '')
    .replace(/\(0, (__vi_import_\d+__\.\w+)\)/g, '$1')
    .replace(/__vi_import_\d+__\./g, '');

const storeOf = (stored: Map<string, Uint8Array>): Store => new Store(new MemoryDatabase(stored));

/**
 * The whole game on a screen without a browser, against the real server on its own port. Time stands
 * still until the test lets it pass.
 */
export class GameRun {
  /** What the game wrote into its log as warnings and errors. */
  readonly logged: string[] = [];
  readonly screen: Screen;
  readonly finger: Finger;
  private opened: Game | null = null;
  private device = 'phone';
  /** What the devices keep that nobody has in hand. */
  private readonly devices = new Map<string, Pick<GameHost, 'preferences' | 'files'>>();
  private calendar = Calendar.empty;

  private constructor(
    public server: GameServer,
    /** What the server has stored, which outlives it. */
    private readonly stored: Map<string, Uint8Array>,
    private readonly host: GameHost,
    /** Of the next start. */
    public features: readonly Feature[],
  ) {
    this.screen = new Screen(host);
    this.finger = new Finger(this.screen);
    Logger.divert((line, parts) => {
      if (line === 'warn' || line === 'error') this.logged.push(parts.map(String).join(' '));
    });
  }

  /** A device on which nobody has played yet, before the game is opened. `added`: a test's own features. */
  static async prepare(...added: readonly Feature[]): Promise<GameRun> {
    // The game's clock would race ahead of a module that loads.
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

  /** A player who knows the terms, the story and the guides already, in the lane. */
  static async start(...added: readonly Feature[]): Promise<GameRun> {
    const run = await GameRun.prepare(...added);
    const preferences = await createGuidedPlayer(run.server.address);
    for (const [key, value] of Object.entries(preferences)) PrefUtils.setString(key, value);
    return run.enterLane();
  }

  /** Past the terms and the story. A new player then stands before the rookie guide. */
  async enterLane(): Promise<this> {
    PrefUtils.setBool(PrivacyAgreedKey, true);
    await this.open();
    // No button takes a tap over which it has only just come up.
    this.screen.wait(0.3);
    this.finger.tap('skip_btn');
    await this.runUntil(() => this.game.showStory === false && !this.find('story_view'));
    return this;
  }

  /** Opens the game, also again on the same device, until the player sees more than the loading screen. */
  async open(): Promise<this> {
    await this.launch();
    await this.runUntil(() => this.game !== null);
    await this.runPastFirstFrames();
    return this;
  }

  /** What the start leaves for the frames after the first comes, too. */
  async runPastFirstFrames(): Promise<void> {
    const first = clock.frame;
    await this.runUntil(() => clock.frame > first + 3);
  }

  /** As `open`, for starts that need the player before they are over. */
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
   * Lets the game run until something is the case. Its time stands still while it waits for files or
   * the server, so a busy machine sees the same frames as a quiet one. `awaited` names the condition in the
   * error message, where its source code would say too little.
   */
  async runUntil(condition: () => unknown, awaited = sourceOf(condition)): Promise<void> {
    const end = clock.time + LONGEST_WAIT;
    let lastFrame = performance.now();
    while (clock.time < end && performance.now() < lastFrame + LONGEST_HALT) {
      await setImmediate();
      if (this.host.isBusy) continue;
      if (condition()) return;
      clock.step(1 / 60);
      lastFrame = performance.now();
    }
    const open = Entry.instance?.controllersDerivedFrom(BaseViewController) ?? [];
    const views = open.filter(({ view }) => view?.isActive()).map(({ viewName }) => viewName);
    const log = this.logged.map((line) => `\n  ${line}`).join('') || ' nothing';
    throw new Error(
      `Waited in vain for ${awaited}.\nOpen views: ${views.join(', ') || 'none'}\nWarnings and errors:${log}`,
    );
  }

  /** Once the game is open. */
  get game(): Game {
    return this.opened as Game;
  }

  controller<T extends AnyViewController>(type: new () => T): T {
    return Entry.require(type);
  }

  /** The first node of that name, or path, that can be seen. */
  find(path: string): Node | null {
    return findShown(path);
  }

  /** Until a node of that name is seen, and has come to rest. */
  async runUntilShown(name: string): Promise<void> {
    await this.runUntil(() => this.find(name), `the node "${name}"`);
    this.screen.wait(1);
  }

  /** On the same point, whatever is there the second time. */
  tapTwice(path: string): void {
    const point = this.find(path)?.worldPosition;
    if (!point) throw new Error(`There is no "${path}" to tap.`);
    const { x, y } = point;
    this.finger.tap({ x, y }).tap({ x, y });
  }

  /** Waits for the reward window, and sees it through. */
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

  /** Writes what the player sees now to build/pictures/NAME.png. */
  async savePicture(name: string): Promise<void> {
    this.host.isWatched = true;
    stage.updateSize();
    await this.screen.savePicture(`build/pictures/${name}.png`);
    this.host.isWatched = false;
  }

  /** The player goes on with another device, which is new at first. The game is not open there yet. */
  async switchDevice(device: string): Promise<void> {
    await this.runUntil(() => !this.host.isBusy);
    await endGame();
    const { preferences, files } = this.host;
    this.devices.set(this.device, { preferences, files });
    const empty = { preferences: new MemoryTexts(), files: new MemoryFiles() };
    Object.assign(this.host, this.devices.get(device) ?? empty);
    this.device = device;
  }

  /** The server runs these activities from now on, and the game is opened again to learn of them. */
  async restartWithEvents(...names: readonly ScheduleName[]): Promise<void> {
    this.calendar = Calendar.openingToday(names, Date.now() / 1000);
    // What is on its way arrives, and nothing new is asked of a server that is gone.
    await this.runUntil(() => !this.host.isBusy);
    await endGame();
    await this.stopServer();
    await this.startServer();
    await this.open();
  }

  async stopServer(): Promise<void> {
    await this.server.close();
    // All who have spoken to it find their connections closed, and make new ones.
    for (let turn = 0; turn < 3; turn++) await setImmediate();
  }

  async startServer(options: GameOptions = {}): Promise<void> {
    const all = { calendar: this.calendar, testing: true, standIns: true, ...options };
    this.server = await restartAtAddress(this.server.address, (port) =>
      startServerWithStore(storeOf(this.stored), { port, ...all }),
    );
  }

  /** Returns what makes the server forget all that has happened since. */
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
