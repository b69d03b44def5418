import { type FaultContext, type FaultGroup, OFTEN } from './fault';

/** Fault: the server restarts. It must still have everything that it had confirmed. */
export function server({ session }: FaultContext): FaultGroup {
  return {
    faults: [
      { name: 'the server restarts', odds: OFTEN, strike: () => session.operator.restart() },
    ],
  };
}
