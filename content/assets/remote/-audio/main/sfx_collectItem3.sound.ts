import { mergeSound } from '../../../../sounds/phrases';

export const mergeLevel3Sound = mergeSound(3);
