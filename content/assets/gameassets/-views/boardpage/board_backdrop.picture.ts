/*
 * Calls the shared backdrop painter without arguments and exports its result.
 */
import { boardBackdrop } from '../../../../art/backdrop';

export const backdrop = boardBackdrop();
