/*
 * The merge sound that the shared mergeSound builds for level 1.
 */
import { mergeSound } from '../../../../sounds/phrases';

export const level1ItemMergeSound = mergeSound(1);
