import { type FaultContext, type FaultGroup, OFTEN } from './fault';

/** The server restarts, with everything that it had confirmed. */
export function server({ session }: FaultContext): FaultGroup {
  return {
    faults: [
      { name: 'the server restarts', odds: OFTEN, strike: () => session.operator.restart() },
    ],
  };
}
