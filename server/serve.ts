/*
 * Starts the game server with the environment's settings, prints where it can be reached, and
 * closes it on a stop request. The caller supplies `servePage`, which gets the HTTP server and the
 * settings, so the same start works with different ways to serve the page. A `SetupError` on the
 * way ends up as a printed message and a failing exit code.
 */
import { existsSync } from 'node:fs';
import type { Server } from 'node:http';
import { networkInterfaces } from 'node:os';
import { join } from 'node:path';
import type { PageHandler } from './page';
import {
  isLoopback,
  requireUnexpiredCertificate,
  runWithEnvSettings,
  type Settings,
} from './settings';
import { startServer } from './start-server';
import { onStopRequest } from './stop-request';
import { readBuiltTables } from './tables';

/** Runs the server with the settings from the environment until the process is told to stop. */
export const runGameServer = (
  servePage: (server: Server, settings: Settings) => Promise<PageHandler>,
): Promise<void> =>
  runWithEnvSettings(async (settings) => {
    const { dataDir, tls } = settings;
    if (tls) requireUnexpiredCertificate(tls);
    // Looked up before the start, so that files which the start itself may create don't count as
    // earlier players.
    const isNew = !existsSync(join(dataDir, 'players/data.mdb'));
    const server = await startServer({
      ...settings,
      tables: readBuiltTables(),
      servePage: (http) => servePage(http, settings),
    });
    console.log(`The game is open at ${server.address}`);
    if (isNew)
      console.log(
        `There were no players in ${dataDir}, so the server has started without any. If they are in another folder, set DATA_DIR.`,
      );
    printNetworkAdvice(settings, new URL(server.address).port);
    onStopRequest(() => void server.close());
  });

function printNetworkAdvice({ host, tls, behindProxy, standIns }: Settings, port: string): void {
  // Without a host, `isLoopback` assumes localhost, so the default setup prints no advice.
  if (isLoopback(host) && !behindProxy) return;
  if (!tls && !behindProxy) {
    console.warn(
      'Other devices can only play over https. Set TLS_CERT and TLS_KEY, or run a proxy with https and set BEHIND_PROXY=1.',
    );
  } else if (tls && (host === '0.0.0.0' || host === '::')) {
    const addresses = Object.values(networkInterfaces()).flatMap((list) => list ?? []);
    for (const { address, family, internal } of addresses) {
      // A URL leaves out its scheme's default port, so an empty `port` means 443 here, where TLS
      // is on.
      if (family === 'IPv4' && !internal) console.log(`  and at https://${address}:${port || 443}`);
    }
  }
  // A loopback host behind a proxy gets here too, because the proxy can let others in.
  if (standIns) {
    console.warn(
      'STAND_INS is on: everybody who can reach this server can buy without paying, and log in as any player of a channel. Never use it for real players.',
    );
  }
}
