import { mergeSound } from '../../../../sounds/phrases';

export const mergeLevel5 = mergeSound(5);
