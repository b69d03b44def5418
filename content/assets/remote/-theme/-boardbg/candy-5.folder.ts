import { candyBackdrop } from '../../../../art/candy';
import { boardTheme } from '../../../../kit';

export const candyTheme = boardTheme('candy', ...candyBackdrop);
