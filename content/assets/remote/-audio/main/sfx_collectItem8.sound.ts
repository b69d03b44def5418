import { mergeSound } from '../../../../sounds/phrases';

export const mergeLevel8Sound = mergeSound(8);
