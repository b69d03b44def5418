/*
 * The merge sound that the shared mergeSound builds for level 4.
 */
import { mergeSound } from '../../../../sounds/phrases';

export const level4ItemMergeSound = mergeSound(4);
