/*
 * The merge sound that the shared mergeSound builds for level 8.
 */
import { mergeSound } from '../../../../sounds/phrases';

export const level8ItemMergeSound = mergeSound(8);
