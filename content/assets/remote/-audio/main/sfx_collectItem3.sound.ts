/*
 * The merge sound that the shared mergeSound builds for level 3.
 */
import { mergeSound } from '../../../../sounds/phrases';

export const level3ItemMergeSound = mergeSound(3);
