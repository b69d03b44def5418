import { mergeSound } from '../../../../sounds/phrases';

export const mergeLevel1 = mergeSound(1);
