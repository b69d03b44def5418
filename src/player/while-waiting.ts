import { playerPorts } from './ports';

/** Keeps touches away until `work` has settled. */
export async function withWaitingScreen<T>(work: Promise<T>): Promise<T> {
  return work.finally(playerPorts.showWaiting());
}
