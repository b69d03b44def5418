/*
 * The merge sound that the shared mergeSound builds for level 5.
 */
import { mergeSound } from '../../../../sounds/phrases';

export const level5ItemMergeSound = mergeSound(5);
