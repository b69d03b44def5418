import { type FaultGroup, OFTEN, type Stage } from './fault';

/** The server goes down and comes up again with all that it had confirmed. */
export function server({ session }: Stage): FaultGroup {
  return {
    faults: [{ name: 'the server restarts', odds: OFTEN, strike: () => session.restartServer() }],
  };
}
