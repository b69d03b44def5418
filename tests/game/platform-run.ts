import { expect, onTestFinished, vi } from 'vitest';
import { loadViewModules } from '../../src/core/define-feature';
import { PrefUtils } from '../../src/core/pref-utils';
import { PlayerManager } from '../../src/player/player-manager';
import { type HostName, installStandIn, removeStandIn } from '../../stand-ins';
import type { Memory } from '../../stand-ins/payments';
import { standInSettings } from '../../stand-ins/settings';
import { memoryFrom, type StandIn, type StandInOptions } from '../../stand-ins/stand-in';
import { featuresOfAllBuilds } from '../../tools/platforms/all-features';
import { usePlatform } from '../../tools/platforms/use-build';
import { markGuidesSeen } from '../support/guided-player';
import { loginButtons } from '../support/way-in';
import { endGame } from './end-game';
import { GameRun } from './start-game';

type Options = Omit<StandInOptions, 'server' | 'memory' | 'onComplaint'>;

/**
 * A platform's build inside the stand-in of its host. It ends with its test, which fails if the game
 * has asked the host for something that makes no sense.
 */
export class PlatformRun {
  standIn!: StandIn;
  private readonly complaints: string[] = [];
  /** What the host's servers know of each account, on whichever device. */
  private readonly accounts = new Map<string, Memory>();

  private constructor(
    readonly run: GameRun,
    private readonly host: HostName,
    private readonly options: Options,
  ) {}

  /** A device on which the game has not been opened yet. */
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
    await platform.changeDevice();
    return platform;
  }

  /** A player who knows the guides, in the lane, on the second device of the same account. */
  static async start(host: HostName, options?: Options): Promise<PlatformRun> {
    const platform = await PlatformRun.prepare(host, options);
    await platform.open();
    await platform.skipStoryAndGuides();
    return platform;
  }

  /** From a new player's story to the lane. */
  async skipStoryAndGuides(): Promise<void> {
    markGuidesSeen();
    PlayerManager.instance.userData.playerData.watchedStory = true;
    await this.runUntilSettled(PlayerManager.flush());
    await this.changeDevice();
    await this.open();
    markGuidesSeen();
    await this.run.runUntilShown('items/board');
  }

  /** Another phone, with the same account or with the one that is named. */
  async changeDevice(account = this.options.account ?? 'player'): Promise<void> {
    await endGame();
    PrefUtils.clearAll();
    const memory = this.accounts.get(account) ?? memoryFrom(new Map());
    this.accounts.set(account, memory);
    this.standIn = installStandIn(this.host, {
      ...this.options,
      account,
      memory,
      server: this.run.server.address,
      onComplaint: (reason) => this.complaints.push(reason),
    });
  }

  /** Opens the game, agrees to the terms and logs in. Whatever ran before on this device was killed. */
  async open(): Promise<void> {
    await this.launch();
    await this.tapThroughLogin();
    await this.run.runPastFirstFrames();
  }

  /** As `open`, for starts that need the player before they are over. */
  async launch(): Promise<void> {
    await endGame();
    this.standIn.startApp();
    this.run.features = usePlatform(this.host);
    await this.run.launch();
  }

  /** Taps what the loading screen asks for, until the game is open or `isThere`. */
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

  /** Lets the game run until the work has ended. */
  async runUntilSettled<T>(work: Promise<T>): Promise<T> {
    let isOver = false;
    const watched = work.finally(() => {
      isOver = true;
    });
    await Promise.allSettled([watched, this.run.runUntil(() => isOver)]);
    return watched;
  }
}
