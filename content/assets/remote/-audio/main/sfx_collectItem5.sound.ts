import { mergeSound } from '../../../../sounds/phrases';

export const mergeLevel5Sound = mergeSound(5);
