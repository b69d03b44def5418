import { expect, onTestFinished, vi } from 'vitest';
import { loadViewModules } from '../../src/core/define-feature';
import { PrefUtils } from '../../src/core/pref-utils';
import { PlayerManager } from '../../src/player/player-manager';
import { type HostName, installStandIn, removeStandIn } from '../../stand-ins';
import type { Memory } from '../../stand-ins/payments';
import { standInSettings } from '../../stand-ins/settings';
import { createMemory, type StandIn, type StandInOptions } from '../../stand-ins/stand-in';
import { featuresOfAllBuilds } from '../../tools/platforms/all-features';
import { usePlatform } from '../../tools/platforms/use-build';
import { markGuidesSeen } from '../support/guided-player';
import { loginButtons } from '../support/login-buttons';
import { endGame } from './end-game';
import { GameRun } from './start-game';

type Options = Omit<StandInOptions, 'server' | 'memory' | 'onComplaint'>;

/**
 * Runs a platform's build of the game in a stand-in for its host. Everything ends with the test,
 * which fails if the game has sent an invalid request to the host.
 */
export class PlatformRun {
  standIn!: StandIn;
  private readonly complaints: string[] = [];
  /** What the host's servers store for each account. The player's devices share it. */
  private readonly accounts = new Map<string, Memory>();

  private constructor(
    readonly run: GameRun,
    private readonly host: HostName,
    private readonly options: Options,
  ) {}

  /** Creates a device on which the game hasn't been opened yet. */
  static async prepare(host: HostName, options: Options = {}): Promise<PlatformRun> {
    await loadViewModules(featuresOfAllBuilds);
    const run = await GameRun.prepare();
    for (const [name, value] of Object.entries(standInSettings)) {
      vi.stubEnv(name, value);
    }
    const platform = new PlatformRun(run, host, options);
    onTestFinished(async () => {
      await run.close();
      removeStandIn();
      usePlatform('web');
      vi.unstubAllEnvs();
      expect(platform.complaints).toEqual([]);
    });
    await platform.closeAndChangeDevice();
    return platform;
  }

  /**
   * Starts the main game for a player who knows the guides. The player has already changed devices
   * once.
   */
  static async start(host: HostName, options?: Options): Promise<PlatformRun> {
    const platform = await PlatformRun.prepare(host, options);
    await platform.openAndLogIn();
    await platform.skipGuidesAndReopenElsewhere();
    return platform;
  }

  /**
   * Takes a new player past the story and the guides, and opens the game again on another device.
   */
  async skipGuidesAndReopenElsewhere(): Promise<void> {
    markGuidesSeen();
    PlayerManager.instance.userData.playerData.watchedStory = true;
    await this.runUntilSettled(PlayerManager.flush());
    await this.closeAndChangeDevice();
    await this.openAndLogIn();
    markGuidesSeen();
    await this.run.runUntilShown('items/board');
  }

  /** Changes to a new phone, with the same account or another one. */
  async closeAndChangeDevice(account = this.options.account ?? 'player'): Promise<void> {
    await endGame();
    PrefUtils.clearAll();
    const memory = this.accounts.get(account) ?? createMemory(new Map());
    this.accounts.set(account, memory);
    this.standIn = installStandIn(this.host, {
      ...this.options,
      account,
      memory,
      server: this.run.server.address,
      onComplaint: (reason) => this.complaints.push(reason),
    });
  }

  /**
   * Opens the game, agrees to the terms and logs in. A game that is still running on this device is
   * killed first.
   */
  async openAndLogIn(): Promise<void> {
    await this.launch();
    await this.tapThroughLogin();
    await this.run.runPastFirstFrames();
  }

  /** Opens the game and returns at once, for tests that watch the start. */
  async launch(): Promise<void> {
    await endGame();
    this.standIn.startApp();
    this.run.features = usePlatform(this.host);
    await this.run.launch();
  }

  /**
   * Taps all buttons that the loading screen shows, until the game is open or `isThere` returns
   * true.
   */
  async tapThroughLogin(isThere: () => unknown = () => this.run.game): Promise<void> {
    const { run } = this;
    const tapped = new Set<string>();
    for (;;) {
      const next = () => loginButtons.find((name) => !tapped.has(name) && run.find(name));
      await run.runUntil(() => isThere() || next());
      const name = next();
      if (isThere() || !name) return;
      run.screen.wait(0.6);
      run.finger.tap(name);
      tapped.add(name);
    }
  }

  /** Lets the game run until `work` is done, and returns its result. */
  async runUntilSettled<T>(work: Promise<T>): Promise<T> {
    let isOver = false;
    const watched = work.finally(() => {
      isOver = true;
    });
    await Promise.allSettled([watched, this.run.runUntil(() => isOver)]);
    return watched;
  }
}
