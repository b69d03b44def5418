import { expect, onTestFinished, vi } from 'vitest';
import type { Feature } from '../../src/core/define-feature';
import { type HostName, removeStandIn } from '../../stand-ins';
import { standInSettings } from '../../stand-ins/settings';
import type { StandIn } from '../../stand-ins/stand-in';
import { HostDriver } from '../../tools/bot/host-driver';
import { Session } from '../../tools/bot/session';
import type { Target } from '../../tools/platforms/targets';
import { usePlatform } from '../../tools/platforms/use-build';

export interface HostSession {
  readonly session: Session;
  /**
   * Replaces the platform that the game runs on. Null for the browser build, which needs no
   * stand-in.
   */
  readonly standIn: StandIn | null;
}

/**
 * Starts a bot session with the build for `target`. The session ends with the test, which fails if
 * the game has sent an invalid request to its host.
 */
export async function startSessionOn(target: Target): Promise<HostSession> {
  for (const [name, value] of Object.entries(standInSettings)) vi.stubEnv(name, value);
  /** Switches the build when the game starts, because tests run all builds in one process. */
  class Driver extends HostDriver {
    protected readonly hostName = target as HostName;
    protected override selectBuild(): readonly Feature[] {
      return usePlatform(target);
    }
  }
  const options = { seed: 1, events: [], keepsBooks: false } as const;
  const session = new Session(target === 'web' ? options : { ...options, driver: Driver });
  const { driver } = session;
  const standIn = () => (driver instanceof HostDriver ? driver.standIn : null);
  onTestFinished(async () => {
    const complaints = standIn()?.complaints ?? [];
    await session.end();
    removeStandIn();
    usePlatform('web');
    vi.unstubAllEnvs();
    expect(complaints).toEqual([]);
  });
  await session.begin();
  return { session, standIn: standIn() };
}
