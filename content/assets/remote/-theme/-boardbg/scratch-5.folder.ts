import { partyHall } from '../../../../art/scratch';
import { boardTheme } from '../../../../kit';

export const scratchTheme = boardTheme('scratch', ...partyHall);
