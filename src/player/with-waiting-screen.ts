import { playerPorts } from './ports';

/** Blocks touches and shows that the game is waiting until `work` has settled. */
export async function withWaitingScreen<T>(work: Promise<T>): Promise<T> {
  return work.finally(playerPorts.showWaiting());
}
