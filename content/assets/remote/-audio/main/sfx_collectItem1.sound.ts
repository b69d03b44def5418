import { mergeSound } from '../../../../sounds/phrases';

export const mergeLevel1Sound = mergeSound(1);
