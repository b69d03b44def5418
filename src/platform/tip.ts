import { Entry } from '../core/entry';
import { TipsManager } from '../core/tips-manager';

/** `text` is a key of the texts. A host may answer when the game has ended. */
export const tip = (...message: [text: string, params?: readonly (string | number)[]]): void =>
  void Entry.getManager(TipsManager)?.show(...message);
