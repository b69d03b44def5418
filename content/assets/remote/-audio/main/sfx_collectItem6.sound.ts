/*
 * The merge sound that the shared mergeSound builds for level 6.
 */
import { mergeSound } from '../../../../sounds/phrases';

export const level6ItemMergeSound = mergeSound(6);
