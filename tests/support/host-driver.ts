import { expect, onTestFinished, vi } from 'vitest';
import type { Feature } from '../../src/core/define-feature';
import { stubSlot } from '../../src/core/stub-port';
import { loadingScreen } from '../../src/platform/ports';
import { SDKManager } from '../../src/platform/sdk-manager';
import { type HostName, installStandIn, removeStandIn } from '../../stand-ins';
import { standInSettings } from '../../stand-ins/settings';
import type { StandIn } from '../../stand-ins/stand-in';
import { RulesDriver } from '../../tools/bot/rules-driver';
import { Session } from '../../tools/bot/session';
import type { Target } from '../../tools/platforms/targets';
import { useBuild } from '../../tools/platforms/use-build';

/** The rules of one platform's build, in the stand-in of its host. The player agrees to everything. */
class HostDriver extends RulesDriver {
  constructor(
    session: Session,
    private readonly target: Target,
    private readonly standIn: () => StandIn | null,
  ) {
    super(session);
  }

  override get isBusy(): boolean {
    return super.isBusy || (this.standIn()?.till.isBusy ?? false);
  }

  protected override featuresOfBuild(): readonly Feature[] {
    this.standIn()?.beginApp();
    return useBuild(this.target);
  }
}

export interface HostSession {
  readonly session: Session;
  /** None for the browser, which has no host. */
  readonly standIn: StandIn | null;
}

/** It ends with its test, which fails if the game has asked its host for something that makes no sense. */
export async function playOn(target: Target): Promise<HostSession> {
  for (const [name, value] of Object.entries(standInSettings)) vi.stubEnv(name, value);
  stubSlot(loadingScreen, {
    async showLoginButtons() {
      const agent = SDKManager.Login.anyAgent()!;
      return agent.serverLoginRequest(await agent.login());
    },
  });
  let standIn: StandIn | null = null;
  class Driver extends HostDriver {
    constructor(session: Session) {
      super(session, target, () => standIn);
    }
  }
  const session = new Session({ seed: 1, events: [], keepsBooks: false, driver: Driver });
  onTestFinished(async () => {
    await session.end();
    removeStandIn();
    useBuild('web');
    vi.unstubAllEnvs();
    expect(standIn?.complaints ?? []).toEqual([]);
  });
  await session.restartServer();
  if (target !== 'web') {
    standIn = installStandIn(target as HostName, { server: session.phone.server.address });
  }
  await session.begin();
  return { session, standIn };
}
