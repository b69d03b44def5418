import { replyStatus } from '../../engine';
import { slot } from '../port';
import { tip } from '../tips-manager';

/**
 * Lets players switch to the newest version of the game, because a page can stay open for longer
 * than the server keeps its files.
 */
export const newerGame = slot('newerGame', {
  /** Whether the server now has another version of the game than this page. */
  isAvailable: async (): Promise<boolean> => false,
  /**
   * If the server has another version of the game, tells the player, and loads that version if they
   * agree. Returns whether there is another version.
   */
  offer: async (): Promise<boolean> => false,
});

export const isMissingOnServer = (error: unknown): boolean => replyStatus(error) === 404;

/**
 * Tells the player that a load has failed. If the server no longer has the file, this offers a
 * newer version of the game. Otherwise the network is probably to blame, and `text` says so.
 */
export function offerNewerGameOrTip(error: unknown, text: string): void {
  if (!isMissingOnServer(error)) tip(text);
  else void newerGame.offer().then((isThere) => !isThere && tip(text));
}
