/*
 * The merge sound that the shared mergeSound builds for level 2.
 */
import { mergeSound } from '../../../../sounds/phrases';

export const level2ItemMergeSound = mergeSound(2);
