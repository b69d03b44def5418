/*
 * The merge sound that the shared mergeSound builds for level 7.
 */
import { mergeSound } from '../../../../sounds/phrases';

export const level7ItemMergeSound = mergeSound(7);
