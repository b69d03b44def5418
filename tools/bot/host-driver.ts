import { features } from '../../src/app/features';
import { defineFeature, type Feature } from '../../src/core/define-feature';
import { Logger } from '../../src/core/logger';
import { timers } from '../../src/engine';
import { PlatformManager } from '../../src/platform/platform-manager';
import { loadingScreen } from '../../src/platform/ports';
import { SDKManager } from '../../src/platform/sdk-manager';
import { type HostName, installStandIn } from '../../stand-ins';
import { type Answer, createMemory, type Matter, type StandIn } from '../../stand-ins/stand-in';
import type { Account } from './account';
import type { Driver } from './driver';
import type { Move } from './feature';
import { RulesDriver } from './rules-driver';
import type { Session } from './session';

/** Seconds after which a player taps again if nothing has happened. */
const LOGIN_RETRY = 10;

/** If players can choose how to log in, the bot uses the host's own login. */
const hostLogin = defineFeature({
  install: (scope) =>
    scope.provide(loadingScreen, {
      async showLoginButtons() {
        const agent = SDKManager.Login.anyAgent()!;
        const tap = async () => agent.serverLoginRequest(await agent.login());
        for (;;) {
          const patience = timers.sleep(LOGIN_RETRY);
          const request = await Promise.race([tap().catch(() => null), patience]);
          if (request) return request;
          await patience;
        }
      },
    }),
});

/** Runs the rules of one host's build inside a stand-in of that host. */
export abstract class HostDriver extends RulesDriver {
  protected abstract readonly hostName: HostName;
  /**
   * One stand-in for each of the player's game accounts, because each of them belongs to a
   * different account at the host.
   */
  private readonly standIns = new Map<Account, StandIn>();

  /** The host's next answer to each kind of request. Without an entry, it agrees. */
  readonly oddAnswers = new Map<Matter, Answer>();
  private missedVideos = 0;

  get standIn(): StandIn {
    const { account, phone, accounts } = this.session;
    const known = this.standIns.get(account);
    if (known) return known;
    const standIn = installStandIn(this.hostName, {
      server: phone.server.address,
      account: `player-${accounts.indexOf(account) + 1}`,
      memory: createMemory(new Map()),
      restart: () => this.endApp(),
      decide: async (matter) => this.nextAnswer(matter),
      onComplaint: (reason) => Logger.error(`The host can't take this: ${reason}`),
    });
    this.standIns.set(account, standIn);
    return standIn;
  }

  override get hasPendingRequests(): boolean {
    return (
      super.hasPendingRequests || [...this.standIns.values()].some((standIn) => standIn.isBusy)
    );
  }

  override async kill(): Promise<void> {
    for (const standIn of this.standIns.values()) standIn.endApp();
    await super.kill();
  }

  // With this driver, the host tells the game when it goes to the background and when it returns.
  override hide(): void {
    this.standIn.hideApp();
  }
  override show(): void {
    this.standIn.showApp();
  }

  /** Returns false if the move needed a video, but the host has refused or cancelled it. */
  override async perform(move: Move): Promise<boolean> {
    const { missedVideos } = this;
    await move.byRules();
    return this.missedVideos === missedVideos;
  }

  protected override featuresOfBuild(): readonly Feature[] {
    this.standIn.startApp();
    return [...this.selectBuild(), hostLogin];
  }

  /**
   * Selects the host's build and returns its features. A script that was bundled for the host
   * contains no other build.
   */
  protected selectBuild(): readonly Feature[] {
    PlatformManager.instance.useAdapter();
    return features;
  }

  private nextAnswer(matter: Matter): Answer {
    const odd = this.oddAnswers.get(matter);
    this.oddAnswers.delete(matter);
    if (odd && matter === 'video') this.missedVideos++;
    return odd ?? 'agree';
  }
}

export const hostDriver = (hostName: HostName): (new (session: Session) => Driver) =>
  class extends HostDriver {
    protected readonly hostName = hostName;
  };
