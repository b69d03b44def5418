import { endGame } from '../../tests/game/end-game';

/**
 * Ends the game after its app was killed. Whatever still waited for the game then fails. In a
 * killed process, that code would never run, so its errors are ignored.
 */
export async function endKilledGame(): Promise<void> {
  const event = 'unhandledRejection';
  const listeners = process.listeners(event);
  const others: unknown[] = [];
  process.removeAllListeners(event).on(event, (error) => {
    if (!String(error).includes('is not running')) others.push(error);
  });
  try {
    await endGame();
  } finally {
    process.removeAllListeners(event);
    for (const listener of listeners) process.on(event, listener);
  }
  if (others.length > 0) throw others[0];
}
