import { replyStatus } from '../../engine';
import { slot } from '../port';
import { tip } from '../tips-manager';

/** A page can stay open for longer than the server keeps the files of its build. */
export const newerGame = slot('newerGame', {
  /** Whether the server has another one by now. */
  isAvailable: async (): Promise<boolean> => false,
  /** Tells the player, if there is one, and loads it once they want that. Returns whether there is. */
  offer: async (): Promise<boolean> => false,
});

/** Whether a load failed because the server has no such file. */
export const isMissingOnServer = (error: unknown): boolean => replyStatus(error) === 404;

/** Tells the player that a load has failed; `text` does so where the line is to blame. */
export function showLoadFailure(error: unknown, text: string): void {
  if (!isMissingOnServer(error)) tip(text);
  else void newerGame.offer().then((isThere) => !isThere && tip(text));
}
