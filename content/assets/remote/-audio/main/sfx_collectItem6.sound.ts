import { mergeSound } from '../../../../sounds/phrases';

export const mergeLevel6Sound = mergeSound(6);
